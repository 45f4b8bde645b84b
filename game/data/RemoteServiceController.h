#pragma once

#include "engine/scene/Component.h"

// Turns the texts of the configuration into typed values.
class RemoteServiceController : public Component {
public:
    static inline Ref<RemoteServiceController> Instance;
    static RemoteServiceController* GetInstance() { return Instance; }

    // What start-up calls. The download begins by itself.
    void SetDefault() {}
    void GetRemoteAppConfig();

    void OnCreate() override { Instance = this; }
};
