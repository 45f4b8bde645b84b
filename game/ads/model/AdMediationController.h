#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <string_view>

// Chooses who shows an advertisement. Nobody does yet. Development builds can pretend that a video is there,
// and how it ends:
//
//   set Services.AdMediationController.hasVideo true
//   set Services.AdMediationController.isBrokenOff true
class AdMediationController : public Component {
public:
    static inline Ref<AdMediationController> Instance;
    static AdMediationController* GetInstance() { return Instance; }
    static inline Event<> OnIncentivizedAdClosed{"AdMediationController.OnIncentivizedAdClosed"};
    static inline Event<> OnIncentivizedAdLoaded{"AdMediationController.OnIncentivizedAdLoaded"};

    bool b_hasVideo = false;
    bool b_isBrokenOff = false;  // the next one isn't watched to its end

    void initMediation() {}
    static bool isIncentivizedAdAvailable(std::string_view /*tag*/) { return Instance && Instance->b_hasVideo; }
    // One of the two runs, a frame later. Neither does without a video.
    void ShowVideo(std::function<void()> reward, std::function<void()> breakCall);

    void OnCreate() override { Instance = this; }
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    Routine PlayVideo(std::function<void()> end);
};
