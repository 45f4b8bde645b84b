#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/model/ads/AdMediationController.h"

#include <functional>
#include <memory>

struct InAppPurchaseInfo;

// The game's interface to advertisements, and the rules for those that appear unrequested:
//
//   if (AdsController::CanShowIncentivizedAd()) AdsController::ShowIncentivizedAd(reward, breakOff);
//
// Calls the first callback if the video was watched to its end, otherwise the second one, also if it failed; neither if
// none was available. The game is paused during a video.
//
// Screens report their events (game over, stage gift, leaving a shop); AdsController_Rules.cpp decides whether an
// interstitial follows. Players who own "remove_ads" see neither interstitials nor banners.
class AdsController : public Component {
public:
    static inline Ref<AdsController> Instance;
    static inline Event<> OnShowBanner{"AdsController.OnShowBanner"};
    static inline Event<> OnHideBanner{"AdsController.OnHideBanner"};
    static inline bool d_disable = false;  // development builds: rewards are paid without a video

    static inline bool b_showingAds_inc = false;  // a rewarded video was requested and hasn't closed
    static inline bool b_showingAds_int = false;  // an interstitial was requested and hasn't opened
    // For the code that handles the return from a video, which also resets both.
    static inline bool incentiveAdClose = false;  // a video has closed
    static inline bool hasReward = false;         // it was watched to its end

    // --- rewarded videos
    static bool CanShowIncentivizedAd();
    // The same for what is shown all the time: checked twice a second, because asking for the network is expensive, and
    // unchanged while a video is showing. The event is raised when it changes.
    static bool HasVideo() { return Instance && Instance->b_hasVideo; }
    static inline Event<> OnVideosChanged{"AdsController.OnVideosChanged"};
    static bool IsLoadingIncentivizedAd();
    static void ShowIncentivizedAd(std::function<void()> _callback, std::function<void()> _a_breakCall);
    // Called when a video ends. Saves the claim until the reward is paid: if the game exits in between, the first
    // request of the next run is paid without a video.
    static void SaveEarnedReward();

    // --- interstitials
    static bool CanShowInterstitialAd();
    static void ShowInterstitialAd();
    static bool CanPlayAdsTime();
    static void AddGameOverTimes();
    static void AddStageNormalGift(int maxStage);
    // Returns whether an interstitial may be shown now; if so, calls the callback first.
    static bool CheckAndShowInterstitialAd(const std::function<void()>& onCanShow);
    double f_lastAdsInterval() const;       // game seconds since the last advertisement
    double f_lastStageAdsInterval() const;  // the same for stages

    // --- the banner
    static void ShowBanner();
    static void HideBanner();
    static bool CanShowBannerAd();
    static void SetBannerVisible(bool visible);
    static float GetAdBannerHeight();  // pixels; 0 without a banner
    void RetryBannerLater() { m_retryBanner.b_isPending = true; }

    void LoadIncentivized();
    void LoadInterstitial();

    int i_games = 0;  // lost games since the last advertisement

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    struct Request {  // of a rewarded video
        std::function<void()> a_incentivizedAdCompleted, a_BreakCallBack;
        bool b_isEarned = false;
    };
    struct Retry {
        bool b_isPending = false;
        float f_timer = 0;
        void Start() { *this = {true, 0}; }
        bool IsDue(float step, float interval);
    };

    static bool AreAdsDisabled();
    static bool AreAdsRemoved();
    void Show(Request request);
    static void GiveReward(const std::function<void()>& reward);
    void NoteShown();

    void _OnInited();
    void _OnIncentivizedAdCompleted();
    void _OnIncentivizedAdClosed();
    void _OnIncentivizedBreak();
    void _OnIncentivizedAdFailedShowing();
    void _OnIncentivizedAdIncompleted();
    void _OnInterstitialShowed();
    void OnInterstitialFailedLoading();
    void _OnSessionEnd();
    void onInterstitialAudioStarted();
    void Mute();
    void Unmute();
    void onBannerFaildLoaded();
    void _onPurchaseSuccess(const InAppPurchaseInfo& pack);
    void RetryIncentivizedAfter();
    void NoticeVideos();
    void RetryInterstitialAfter();

    void ShowGameOverAdIfDue();
    void ShowStageAdIfDue(int maxStage);
    static bool IsPassStageAdsProtect(int maxStage);
    static bool IsCanShowStageAds(int clickNum);
    bool CanPlayStageAdsTime() const;
    void PlayAds(const char* scene, const char* show, const char* method);

    static inline bool b_isRewardPending = false;  // a video of an earlier run was watched, but its reward wasn't paid
    std::unique_ptr<Request> m_request;            // null: no request pending
    double f_lastAdsShownTime = 0, f_lastStageAdsShownTime = 0;  // game time
    int i_incentiveAdsCurrentSession = 0;                        // stored as "session_ads"
    int i_NormalGift = 0;
    int interstitialTrialLeft = 3;
    float f_retryAdsInterval = 60, f_retryBannerInterval = 60;
    Retry m_retryIncentive, m_retryInterstitial, m_retryBanner;
    bool b_showBanner = false;
    bool b_hasVideo = false;
};
