// Rules for interstitials: only after something has ended, and not too soon after the last advertisement.

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/Callback.h"

namespace {

// Without a readable number, the rule doesn't allow an interstitial.
std::optional<int> Read(const char* key, const char* asked) {
    // The name in asked goes into the error text, so the log tells which rule lacked its number.
    int value = 0;
    if (Ensure(DraveloData::GetInt(key, value), "AdsController {}() {} error", asked, key)) return value;
    return std::nullopt;
}

using Mediation = AdMediationController;

}  // namespace

// Also true while AreAdsDisabled(), before the mediation is even looked at. A caller that goes on
// to use Mediation::Instance must therefore rule out disabled ads first.
bool AdsController::CanShowInterstitialAd() {
    if (AreAdsDisabled()) return true;
    return Mediation::Instance && Mediation::Instance->canShowFullScreenAd() &&
           Mediation::Instance->isInterstitialAvailable("");
}

void AdsController::ShowInterstitialAd() {
    // AreAdsDisabled() has to be tested as well as CanShowInterstitialAd(), which answers true for
    // disabled ads. Once all the tests have passed, Mediation::Instance is known to be non-null
    // for the call below.
    if (!Instance || AreAdsRemoved() || AreAdsDisabled() || !CanShowInterstitialAd()) return;
    // Set before the request and taken back below if the mediation refuses. After a successful
    // request it stays set when this method returns.
    b_showingAds_int = true;
    if (Mediation::Instance->showInterstitial(AdMediationController::MANAGED_ADTAG_INTERSTITIAL))
        return Instance->NoteShown();
    Log::Info("Not ready to show inter");
    b_showingAds_int = false;
}

double AdsController::f_lastAdsInterval() const { return Clock::GameTime() - f_lastAdsShownTime; }
double AdsController::f_lastStageAdsInterval() const { return Clock::GameTime() - f_lastStageAdsShownTime; }

bool AdsController::CanPlayAdsTime() {
    if (!Instance) return false;
    const std::optional<int> interval = Read("interstitial_interval", "CanPlayAdsTime");
    if (!interval) return false;
    const double passed = Instance->f_lastAdsInterval();
    Log::Info("AdsController CanPlayAdsTime() {} {}", *interval, passed);
    // The time must be strictly longer than the interval: with an interval of 30, a passed time of
    // 30.0 still refuses and 30.1 allows.
    return *interval < passed;
}

// --- after a lost game

void AdsController::AddGameOverTimes() {
    if (Instance) Instance->ShowGameOverAdIfDue();
}

void AdsController::ShowGameOverAdIfDue() {
    constexpr int GAMES_PER_AD = 3;
    ++i_games;
    // Either condition is enough to go on: the time has run out or enough games have ended. With
    // f_adsInterval at 60 and 40 passed, games 1 and 2 return here and game 3 goes on; with 61
    // passed, even game 1 does. CanPlayAdsTime() below must still agree, with its own interval.
    if (f_lastAdsInterval() <= GameSettings::Instance().f_adsInterval && i_games < GAMES_PER_AD) return;
    // Reported before the time rule is asked, so "1" is also sent when no advertisement follows.
    // PlayAds() sends "2" once the rule has allowed it.
    VantorController::ReportInterstitial("3", "1", "");
    if (CanPlayAdsTime()) PlayAds("3", "game over", "AddGameOverTimes");
}

// --- after a stage gift

void AdsController::AddStageNormalGift(int maxStage) {
    if (Instance) Instance->ShowStageAdIfDue(maxStage);
}

void AdsController::ShowStageAdIfDue(int maxStage) {
    // The gift is counted only if the stage test passes, because || skips its right side
    // otherwise. Gifts at protected stages thus don't bring the first advertisement closer.
    if (!IsPassStageAdsProtect(maxStage) || !IsCanShowStageAds(++i_NormalGift)) return;
    VantorController::ReportInterstitial("4", "1", "");
    if (CanPlayStageAdsTime()) PlayAds("4", "stage", "AddStageNormalGift");
}

bool AdsController::IsPassStageAdsProtect(int maxStage) {
    const std::optional<int> first = Read("interstitial_start_stage", "IsPassStageAdsProtect");
    // The starting stage itself is still protected: with 5 configured, maxStage 5 fails and 6
    // passes.
    return first && maxStage > *first;
}

bool AdsController::IsCanShowStageAds(int clickNum) {
    const std::optional<int> least = Read("interstitial_show_stage", "IsCanShowStageAds");
    // Here the limit itself counts: with 3 configured, the third counted gift passes, and so does
    // each later one.
    return least && clickNum >= *least;
}

// Measures from the last stage advertisement, not from the last one of any sort as
// CanPlayAdsTime() does.
bool AdsController::CanPlayStageAdsTime() const {
    return PlayerDataController::Instance->GetConfigStageInterval() < f_lastStageAdsInterval();
}

// --- after leaving a screen

bool AdsController::CheckAndShowInterstitialAd(const std::function<void()>& onCanShow) {
    PlayerDataController& player = *PlayerDataController::Instance;
    // Recorded before the tests, so a call that shows nothing counts too.
    player.RecordSkipAD();
    if (!player.IsOverSkipAdTimes() || !CanPlayAdsTime()) return false;
    Tarvik::Utils::Callback(onCanShow);
    // Its outcome isn't known here. The result true means that the rules allowed an interstitial
    // and onCanShow was handed over, not that one appeared.
    ShowInterstitialAd();
    Log::Info("AdsController CheckAndShowInterstitialAd() PlayAds");
    return true;
}

void AdsController::PlayAds(const char* scene, const char* show, const char* method) {
    VantorController::ReportInterstitial(scene, "2", "");
    VantorController::Interstitial_Scene = scene;
    Log::Info("AdsController {}() PlayAds", method);
    const bool hasNetwork = Http::GetReachability() != Reachability::None;
    // Logged before the attempt, since it describes what was available at this moment.
    // ShowInterstitialAd() then tests again for itself.
    AnalyticsController::LogEvent("ads_5s", {{"show", CanShowInterstitialAd() ? show : "no_ads"},
                                             {"network", hasNetwork ? "has_net" : "no_net"}});
    ShowInterstitialAd();
}
