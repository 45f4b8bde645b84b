/*
 * Keeps a rewarded video and an interstitial preloaded, runs requests for rewarded videos and
 * looks after the banner. A request waits in m_request until the mediation's events settle it:
 * completion only marks it as earned, closing pays it or calls it off, and a break calls it off
 * unless it is earned. Whoever settles it takes it out of m_request first, so its callbacks run at
 * most once. Failed loads are repeated by timers that OnFrame advances. The public functions are
 * static and tolerate a missing mediation; OnCreate must have run before events arrive.
 */
#include "game/model/ads/AdsController.h"

#include "engine/base/Build.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/ads/adapters/AdUnits.h"
#include "game/model/economy/IAPController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/SessionController.h"
#include "game/model/shell/Callback.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/stages/AchievementController.h"

REGISTER_COMPONENT(AdsController);

using Mediation = AdMediationController;

namespace {
// SESSION_KEY is also the name of the analytics event in _OnSessionEnd, so changing it affects
// both the stored count and the reports.
constexpr const char *SESSION_KEY = "session_ads", *EARNED_KEY = "earnedVideo";
// Has to agree with the initial value of interstitialTrialLeft in the header, which applies until
// the first rewarded video closes.
constexpr int INTERSTITIAL_ATTEMPTS = 3;
}  // namespace

void AdsController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(f_retryAdsInterval);
    FIELD(f_retryBannerInterval);
    FIELD(i_games);
    binder.Field("b_showingAds_inc", b_showingAds_inc, {.readOnly = true});
    binder.Field("b_showingAds_int", b_showingAds_int, {.readOnly = true});
    if (Build::IsDevelopment()) FIELD(d_disable);
}

void AdsController::OnCreate() {
    Instance = this;
    // These are static and outlive the component, so a new instance would otherwise start with the
    // flags of the last one.
    b_showingAds_inc = b_showingAds_int = incentiveAdClose = hasReward = false;
    // The count continues after a restart of the game; only the end of the session sets it to 0.
    i_incentiveAdsCurrentSession = Preferences::Int(SESSION_KEY);
    b_isRewardPending = Preferences::Has(EARNED_KEY);
    Mediation::OnInited.Add(this, &AdsController::_OnInited);
    Mediation::OnIncentivizedAdCompleted.Add(this, &AdsController::_OnIncentivizedAdCompleted);
    Mediation::OnIncentivizedAdClosed.Add(this, &AdsController::_OnIncentivizedAdClosed);
    Mediation::OnIncentivizedAdBreaked.Add(this, &AdsController::_OnIncentivizedBreak);
    Mediation::OnIncentivizedAdFailedShowing.Add(this, &AdsController::_OnIncentivizedAdFailedShowing);
    Mediation::OnIncentivizedAdIncompleted.Add(this, &AdsController::_OnIncentivizedAdIncompleted);
    Mediation::OnIncentivizedAdFailedLoading.Add(this, &AdsController::RetryIncentivizedAfter);
    Mediation::OnPullAds.Add(this, &AdsController::LoadIncentivized);
    Mediation::OnIncentivizedAdLoaded.Add(this, &AdsController::NoticeVideos);
    Mediation::OnInterstitialShowed.Add(this, &AdsController::_OnInterstitialShowed);
    // Success and failure share a handler: in both cases the request is over and the next
    // interstitial has to be loaded.
    Mediation::OnInterstitialFailedShowing.Add(this, &AdsController::_OnInterstitialShowed);
    Mediation::OnInterstitialFailedLoading.Add(this, &AdsController::OnInterstitialFailedLoading);
    SessionController::OnSessionEnd.Add(this, &AdsController::_OnSessionEnd);
    Mediation::OnInterstitialAudioStarted.Add(this, &AdsController::onInterstitialAudioStarted);
    for (Event<>* event : {&Mediation::OnIncentivizedAdAudioStarted, &Mediation::OnVideoAudioStarted}) {
        event->Add(this, &AdsController::Mute);
    }
    for (Event<>* event : {&Mediation::OnInterstitialAudioFinished, &Mediation::OnIncentivizedAdAudioFinished,
                           &Mediation::OnVideoAudioFinished}) {
        event->Add(this, &AdsController::Unmute);
    }
    Mediation::OnBannerFailed.Add(this, &AdsController::onBannerFaildLoaded);
    IAPController::OnPurchaseSuccess.Add(this, &AdsController::_onPurchaseSuccess);
}

void AdsController::OnDestroy() { b_showingAds_inc = b_showingAds_int = false; }

// Only development builds can pay rewards without a video.
bool AdsController::AreAdsDisabled() { return Build::IsDevelopment() && d_disable; }

// Concerns interstitials and banners. The functions for rewarded videos here don't ask it, so
// those stay available after the purchase.
bool AdsController::AreAdsRemoved() {
    const bool isRemoved = PlayerData::Instance().b_remove_ads;
    if (isRemoved) Log::Info("AdsController: advertisements are removed");
    return isRemoved;
}

void AdsController::_OnInited() {
    LoadIncentivized();
    LoadInterstitial();
    // Starts the intervals at initialization, as if an advertisement had just been shown.
    f_lastAdsShownTime = f_lastStageAdsShownTime = Clock::GameTime();
    b_showBanner = true;  // the mediation requests the banner itself
}

// --- rewarded videos

bool AdsController::CanShowIncentivizedAd() {
    // In both cases ShowIncentivizedAd pays without a video, so a request can be met even without
    // a mediation or a loaded video.
    if (AreAdsDisabled() || b_isRewardPending) return true;
    return Mediation::Instance && Mediation::Instance->canShowFullScreenAd() &&
           Mediation::isIncentivizedAdAvailable("");
}

bool AdsController::IsLoadingIncentivizedAd() {
    return !AreAdsDisabled() && Mediation::Instance && Mediation::Instance->isIncentivizedAdBeingLoaded();
}

void AdsController::NoticeVideos() {
    const bool isShowing = b_showingAds_inc || b_showingAds_int;
    if (isShowing || b_hasVideo == CanShowIncentivizedAd()) return;
    // The two values differ here, so flipping is the same as assigning. It happens before the
    // event, so listeners that ask HasVideo get the new value.
    b_hasVideo = !b_hasVideo;
    OnVideosChanged();
}

// Tries three ways in turn: pay at once if advertisements are disabled, pay for a video of an
// earlier run, or show one. The first two never use the break callback. The second clears
// b_isRewardPending immediately, so a quick second request can't be paid from the same claim.
void AdsController::ShowIncentivizedAd(std::function<void()> _callback, std::function<void()> _a_breakCall) {
    if (AreAdsDisabled()) return _callback ? _callback() : void();
    if (std::exchange(b_isRewardPending, false))
        return MainThreadCall::AddCall([reward = std::move(_callback)] { GiveReward(reward); });
    if (Instance) Instance->Show({std::move(_callback), std::move(_a_breakCall)});
}

// Doesn't set b_isRewardPending: that is read from the key in OnCreate, so the claim has no effect
// on requests until then.
void AdsController::SaveEarnedReward() {
    Preferences::SetInt(EARNED_KEY, 1);
    Preferences::FlushAsync();
}

// Deletes the claim first, so that the deletion is saved together with the reward.
void AdsController::GiveReward(const std::function<void()>& reward) {
    // Needed after an ordinary video too. A key left behind by SaveEarnedReward would pay the same
    // video again in the next run.
    Preferences::Delete(EARNED_KEY);
    Tarvik::Utils::Callback(reward);
}

// Counts requests even if nothing can be shown. A request during another one doesn't cancel it.
void AdsController::Show(Request request) {
    // ShowIncentivizedAd has already ruled out disabled advertisements and a pending reward, so
    // true means here that Mediation::Instance exists and can be used below.
    if (CanShowIncentivizedAd()) {
        const bool wasClosed = std::exchange(incentiveAdClose, false), hadReward = std::exchange(hasReward, false);
        // Stored before the call, so that events raised while it runs find the request.
        m_request = std::make_unique<Request>(std::move(request));
        b_showingAds_inc = true;
        if (Mediation::Instance->showIncentivizedAd(Mediation::MANAGED_ADTAG_INCENTIVIZEDAD)) {
            NoteShown();
        } else {
            // Nothing was shown, so the code that handles the return from a video gets back the
            // flags of the previous one. The break then calls the request off; if a failure event
            // already did that, m_request is empty and the callback isn't repeated.
            incentiveAdClose = wasClosed;
            hasReward = hadReward;
            _OnIncentivizedBreak();
        }
    }
    Preferences::SetInt(SESSION_KEY, ++i_incentiveAdsCurrentSession);
    ++PlayerData::Instance().i_watchedAds;
    PlayerData::Save();
}

void AdsController::NoteShown() {
    i_games = 0;
    f_lastAdsShownTime = f_lastStageAdsShownTime = Clock::GameTime();
    PlayerDataController::Instance->ClearSkipAdTimes(0);
}

void AdsController::_OnIncentivizedAdCompleted() {
    hasReward = true;
    // The reward isn't paid yet. The mark makes a following break leave the request alone, so that
    // closing can pay it.
    if (m_request) m_request->b_isEarned = true;
    AchievementController::AddWatchedAdCounts();
    if (AchievementController::Instance) {
        AchievementController::Instance->Add(AchievementController::s_ad_num, 1, true);
    }
}

void AdsController::_OnIncentivizedAdClosed() {
    incentiveAdClose = true;
    interstitialTrialLeft = INTERSTITIAL_ATTEMPTS;
    LoadIncentivized();
    b_showingAds_inc = false;
    if (!m_request) return;
    // Taken out before the callback, which may request another video; that one then gets its own
    // m_request. For the same reason b_showingAds_inc is cleared above. Example: completed, then
    // closed pays the reward; closed alone calls the break callback; closed after a break finds no
    // request and returns.
    const std::unique_ptr<Request> request = std::move(m_request);
    if (request->b_isEarned) return GiveReward(request->a_incentivizedAdCompleted);
    Tarvik::Utils::Callback(request->a_BreakCallBack);
}

// The close event may come before this one, or later together with the reward.
void AdsController::_OnIncentivizedBreak() {
    b_showingAds_inc = b_showingAds_int = false;
    // An earned request stays in m_request for the close event, which pays it.
    if (!m_request || m_request->b_isEarned) return;
    const std::unique_ptr<Request> request = std::move(m_request);
    Tarvik::Utils::Callback(request->a_BreakCallBack);
}

// A failed video counts as cancelled: the screen that asked for it ignores presses until it is called back.
void AdsController::_OnIncentivizedAdFailedShowing() {
    Log::Warning("AdsController: the video could not be shown");
    LoadIncentivized();
    _OnIncentivizedBreak();
}

void AdsController::_OnIncentivizedAdIncompleted() {
    Log::Warning("_OnIncentivizedAdIncompleted");
    LoadIncentivized();
    _OnIncentivizedBreak();
}

// Reports before clearing. The stored count is cleared as well, or the next start would add this
// session's videos to the new one.
void AdsController::_OnSessionEnd() {
    AnalyticsController::LogEvent(SESSION_KEY, "times", i_incentiveAdsCurrentSession);
    i_incentiveAdsCurrentSession = 0;
    Preferences::SetInt(SESSION_KEY, 0);
}

// --- sound, for networks that don't pause the game

void AdsController::onInterstitialAudioStarted() {
    AnalyticsController::LogEvent("Level_show_interstitial");
    AudioSet::MuteAudioSetting();
}
void AdsController::Mute() { AudioSet::MuteAudioSetting(); }
void AdsController::Unmute() { AudioSet::ReturnAudioSetting(); }

// --- preloading

void AdsController::LoadIncentivized() {
    if (AreAdsDisabled()) return;
    // Ends the waiting retry, whoever asked for the load. If loading isn't possible now, the last
    // line starts a new wait from 0.
    m_retryIncentive.b_isPending = false;
    if (Mediation::Instance && Mediation::Instance->canLoadIncentivizedAd()) {
        return Mediation::Instance->loadIncentivizedAd(0, true);
    }
    RetryIncentivizedAfter();
}

// Without an ad unit in the settings, every further load would fail too.
void AdsController::RetryIncentivizedAfter() {
    if (!AreAdsDisabled() && !AdUnits::Rewarded().empty()) m_retryIncentive.Start();
}

void AdsController::LoadInterstitial() {
    // Also stops the chain of preloads after the purchase, because each display or failure leads
    // back here.
    if (AreAdsRemoved()) return;
    m_retryInterstitial.b_isPending = false;
    if (Mediation::Instance && Mediation::Instance->canLoadInterstitial()) {
        return Mediation::Instance->loadInterstitial(0, false);
    }
    RetryInterstitialAfter();
}

void AdsController::RetryInterstitialAfter() {
    if (!AreAdsRemoved()) m_retryInterstitial.Start();
}

void AdsController::OnInterstitialFailedLoading() {
    // Starting from 3, the first and second failures load again at once and the third doesn't.
    // Closing a rewarded video refills the count.
    if (--interstitialTrialLeft > 0) LoadInterstitial();
}

void AdsController::_OnInterstitialShowed() {
    b_showingAds_int = false;
    LoadInterstitial();
}

bool AdsController::Retry::IsDue(float step, float interval) {
    if (!b_isPending) return false;
    f_timer += step;
    return f_timer > interval;
}

void AdsController::OnFrame() {
    constexpr int FRAMES_PER_CHECK = 30;
    if (Clock::FrameCount() % FRAMES_PER_CHECK == 0) NoticeVideos();
    const float step = Clock::FrameTime();
    if (m_retryIncentive.IsDue(step, f_retryAdsInterval)) LoadIncentivized();
    if (m_retryInterstitial.IsDue(step, f_retryAdsInterval)) LoadInterstitial();
    // Returns if no banner is due, so anything added below would run only together with a banner
    // retry.
    if (!m_retryBanner.IsDue(step, f_retryBannerInterval)) return;
    // Sets the time back to 0 as well, because RetryBannerLater only sets the flag and would
    // otherwise go on from the old time.
    m_retryBanner = {};
    // ShowBanner does nothing while this is set, and a failed load leaves it set.
    b_showBanner = false;
    ShowBanner();
}

// --- the banner

void AdsController::ShowBanner() {
    // b_showBanner means that a banner was requested, not that one is visible. It makes repeated
    // calls harmless: neither the request nor the event is repeated until HideBanner or a retry
    // clears it.
    if (!Instance || AdUnits::Banner().empty() || AreAdsRemoved() || AreAdsDisabled() || Instance->b_showBanner) return;
    Instance->b_showBanner = true;
    Instance->m_retryBanner.b_isPending = false;
    if (Mediation::Instance) {
        Mediation::Instance->showBannerAd(AdNetworkController::BannerPosition::Top, Mediation::MANAGED_ADTAG_BANNERAD);
    }
    Tarvik::Utils::Callback(OnShowBanner);
}

void AdsController::HideBanner() {
    if (!Instance) return;
    Instance->b_showBanner = false;
    if (Mediation::Instance) Mediation::Instance->hideBannerAd(Mediation::MANAGED_ADTAG_BANNERAD);
    Tarvik::Utils::Callback(OnHideBanner);
}

bool AdsController::CanShowBannerAd() { return Mediation::Instance && Mediation::Instance->isBannerAvailable(); }

// Leaves b_showBanner unchanged, so a banner hidden this way still counts as requested and
// ShowBanner won't request another.
void AdsController::SetBannerVisible(bool visible) {
    Log::Info("AdsController: banner {}", visible ? "shown" : "hidden");
    if (Mediation::Instance) Mediation::Instance->SetBannerVisible(visible);
}

float AdsController::GetAdBannerHeight() { return Mediation::Instance ? Mediation::Instance->GetAdBannerHeight() : 0; }

void AdsController::onBannerFaildLoaded() {
    if (AreAdsRemoved()) return;
    Log::Info("AdsController: no banner was loaded");
    // Each failure starts a full interval again, 60 seconds by default.
    m_retryBanner.Start();
}

void AdsController::_onPurchaseSuccess(const InAppPurchaseInfo& pack) {
    // AreAdsRemoved only prevents new banners; one that is already on the screen has to be taken
    // down here.
    if (pack.ID == "remove_ads") HideBanner();
}
