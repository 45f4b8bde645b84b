#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string_view>

// Chooses who shows an advertisement. Nobody does yet.
class AdMediationController : public Component {
public:
    static inline Ref<AdMediationController> Instance;
    static AdMediationController* GetInstance() { return Instance; }
    static inline Event<> OnIncentivizedAdClosed{"AdMediationController.OnIncentivizedAdClosed"};
    static inline Event<> OnIncentivizedAdLoaded{"AdMediationController.OnIncentivizedAdLoaded"};
    void initMediation() {}
    static bool isIncentivizedAdAvailable(std::string_view /*tag*/) { return false; }

    void OnCreate() override { Instance = this; }
};
