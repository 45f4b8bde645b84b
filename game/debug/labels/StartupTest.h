#pragma once

#include "engine/scene/Scenes.h"
#include "engine/widgets/Label.h"

#include <vector>

// When the steps of the start were done, in seconds since the program began. With the setting "debugPages" it is
// there early enough to see them all.
class StartupTest : public Component {
public:
    static inline Ref<StartupTest> Instance;

    Ref<Label> lbl_time_awake, lbl_time_start, lbl_time_GetAppConfig, lbl_time_FinishGetAppConfig, lbl_time_current;
    float f_time_atStartup = 0;
    float f_time_atStartup_Start = 0;  // the first frame of the first scene
    std::vector<float> f_time_atStartup_Custom;
    float f_time_atStartup_GetAppConfig = 0;        // the configuration has arrived
    float f_time_atStartup_FinishGetAppConfig = 0;  // the interface was asked for
    float f_time_atGame = 0;                        // the latest scene called "Game"

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override { Instance = nullptr; }
    void Bind(Binder& binder) override;

private:
    void OnSceneLoaded(std::string scene, LoadMode);
    void ShowNow() const;
};
