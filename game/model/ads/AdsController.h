#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/model/ads/AdMediationController.h"

#include <functional>
#include <memory>

struct InAppPurchaseInfo;

// Advertisements as the game asks for them, and the rules for those that nobody asked for:
//
//   if (AdsController::CanShowIncentivizedAd()) AdsController::ShowIncentivizedAd(reward, breakOff);
//
// Each request ends once: with the reward, when the film was watched to its end; else with the second call;
// with neither when nothing could be shown. While a film shows the game rests.
//
// Screens tell of their moments (a game over, a stage's gift, a shop that is left), and whether an interstitial
// follows is decided here (AdsController_Rules.cpp). Who owns "remove_ads" gets none, and no banner.
class AdsController : public Component {
public:
    static inline Ref<AdsController> Instance;
    static inline Event<> OnShowBanner{"AdsController.OnShowBanner"};
    static inline Event<> OnHideBanner{"AdsController.OnHideBanner"};
    static inline bool d_disable = false;  // development builds: every reward is paid without a film

    static inline bool b_showingAds_inc = false;  // a film for a reward was asked for and hasn't closed
    static inline bool b_showingAds_int = false;  // an interstitial was asked for and hasn't opened
    // For whoever handles the game's return from a film; cleared there.
    static inline bool incentiveAdClose = false;  // one has closed
    static inline bool hasReward = false;         // and was watched to its end

    // --- for a reward
    static bool CanShowIncentivizedAd();
    static bool IsLoadingIncentivizedAd();
    static void ShowIncentivizedAd(std::function<void()> _callback, std::function<void()> _a_breakCall);
    // At a film's last picture, by whoever shows it: on disk until the reward is paid. Should the game end in between,
    // the first request of the next run is paid without a film.
    static void KeepEarned();

    // --- between games
    static bool CanShowInterstitialAd();
    static void ShowInterstitialAd();
    static bool CanPlayAdsTime();
    static void AddGameOverTimes();
    static void AddStageNormalGift(int maxStage);
    // True when one may come now; what is given runs just before.
    static bool CheckAndShowInterstitialAd(const std::function<void()>& onCanShow);
    double f_lastAdsInterval() const;       // game seconds since the last film
    double f_lastStageAdsInterval() const;  // the same for stages

    // --- the banner
    static void ShowBanner();
    static void HideBanner();
    static bool CanShowBannerAd();
    static void SetBannerVisible(bool visible);
    static float GetAdBannerHeight();  // pixels; 0 without one
    void RetryBannerLater() { m_retryBanner.b_isPending = true; }

    void LoadIncentivized();
    void LoadInterstitial();

    int i_games = 0;  // lost ones since the last film

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    struct Request {  // for a reward
        std::function<void()> a_incentivizedAdCompleted, a_BreakCallBack;
        bool b_isEarned = false;
    };
    struct Retry {
        bool b_isPending = false;
        float f_timer = 0;
        void Start() { *this = {true, 0}; }
        bool IsDue(float step, float interval);
    };

    static bool IsDisabled();
    static bool IsRemoved();
    void Show(Request request);
    static void Pay(const std::function<void()>& reward);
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
    void RetryInterstitialAfter();

    void CountGameOver();
    void CountStageGift(int maxStage);
    static bool IsPassStageAdsProtect(int maxStage);
    static bool IsCanShowStageAds(int clickNum);
    bool CanPlayStageAdsTime() const;
    void PlayAds(const char* scene, const char* show, const char* method);

    static inline bool b_isOwed = false;                         // a film of an earlier run whose reward was never paid
    std::unique_ptr<Request> m_request;                          // none: settled
    double f_lastAdsShownTime = 0, f_lastStageAdsShownTime = 0;  // game time
    int i_incentiveAdsCurrentSession = 0;                        // as kept in "session_ads"
    int i_NormalGift = 0;
    int interstitialTrialLeft = 3;
    float f_retryAdsInterval = 60, f_retryBannerInterval = 60;
    Retry m_retryIncentive, m_retryInterstitial, m_retryBanner;
    bool b_showBanner = false;
};
