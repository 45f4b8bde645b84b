#pragma once

#include "engine/scene/Scenes.h"
#include "engine/widgets/Label.h"

#include <vector>

// Shows when the steps of the start-up were finished, in seconds since the program started. Set "debugPages" to create
// it early enough for all of them.
class StartupTest : public Component {
public:
    static inline Ref<StartupTest> Instance;

    Ref<Label> lbl_time_awake, lbl_time_start, lbl_time_GetAppConfig, lbl_time_FinishGetAppConfig, lbl_time_current;
    float f_time_atStartup = 0;
    float f_time_atStartup_Start = 0;  // first frame of the first scene
    std::vector<float> f_time_atStartup_Custom;
    float f_time_atStartup_GetAppConfig = 0;        // configuration received
    float f_time_atStartup_FinishGetAppConfig = 0;  // interface requested
    float f_time_atGame = 0;                        // the last scene named "Game"

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override { Instance = nullptr; }
    void Bind(Binder& binder) override;

private:
    void OnSceneLoaded(std::string scene, LoadMode);
    void ShowNow() const;
};
