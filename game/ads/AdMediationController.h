#pragma once

#include "engine/scene/Component.h"

// Chooses who shows an advertisement. Nobody does yet.
class AdMediationController : public Component {
public:
    static inline Ref<AdMediationController> Instance;
    static AdMediationController* GetInstance() { return Instance; }
    void initMediation() {}

    void OnCreate() override { Instance = this; }
};
