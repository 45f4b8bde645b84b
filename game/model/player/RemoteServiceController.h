#pragma once

#include "engine/scene/Component.h"
#include "game/model/player/AppConfigController.h"

// Parses the texts of the configuration into the typed values of AppConfigController: on creation, so that they are
// available before startup begins, and after each download.
class RemoteServiceController : public Component {
public:
    static inline Ref<RemoteServiceController> Instance;
    static RemoteServiceController* GetInstance() { return Instance; }

    // Called by startup; nothing to do, since the download starts automatically.
    void SetDefault() {}
    void GetRemoteAppConfig();
    void ForceGetRemoteAppConfigFailed();

    void onAppConfigFetched(bool succeed);
    void onRemoteConfigFetched() { onAppConfigFetched(false); }
    static WheelConfig GetWheelConfigFromRemote();

    void OnCreate() override;
    void OnEnable() override;
};
