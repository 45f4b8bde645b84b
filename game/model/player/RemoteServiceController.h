#pragma once

#include "engine/scene/Component.h"
#include "game/model/player/AppConfigController.h"

// Turns the texts of the configuration into the typed values of AppConfigController: when it is created,
// so that they are there before start-up begins, and after each download.
class RemoteServiceController : public Component {
public:
    static inline Ref<RemoteServiceController> Instance;
    static RemoteServiceController* GetInstance() { return Instance; }

    // What start-up calls. The download begins by itself.
    void SetDefault() {}
    void GetRemoteAppConfig();
    void ForceGetRemoteAppConfigFailed();

    void onAppConfigFetched(bool succeed);
    void onRemoteConfigFetched() { onAppConfigFetched(false); }
    static WheelConfig GetWheelConfigFromRemote();

    void OnCreate() override;
    void OnEnable() override;
};
