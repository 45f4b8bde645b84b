#include "game/screens/stages/milestones/MilestoneClaim.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/player/Purse.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/shell/Callback.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/shell/Utils.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(KeshAchiComponent);
REGISTER_COMPONENT(KeshAchiScoreComponent);

using Tarvik::Utils::Callback;
using Tarvik::Utils::WithNumber;

void MilestoneClaim::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_ok);
    FIELD(btn_ad);
    FIELD(adsSprite);
    FIELD(lbl_title);
    FIELD(lbl_des);
    FIELD(lbl_reward);
    FIELD(lbl_adReward);
    binder.Method("d_open", this, &MilestoneClaim::d_open);
}

void MilestoneClaim::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    btn_ok->SetCallback([this] { ClaimPlainly(); });
    btn_ad->SetCallback([this] { ClaimForVideo(); });
}

void MilestoneClaim::addListeners() {
    GenericMenuViewComponent::addListeners();
    AdsController::OnVideosChanged.Add(this, &MilestoneClaim::RefreshRewardAdsBtnStates);
    Texts::OnLanguageChanged.Add(this, &MilestoneClaim::RefreshUI);
}

// --- what shows

void MilestoneClaim::Open(int level, int rewardNum, int adRewardMut, Action ok, Action ad, const Action& onWindowShow) {
    _level = level;
    _rewardNum = rewardNum;
    _adRewardMut = adRewardMut;
    _a_ok = std::move(ok);
    _a_ad = std::move(ad);
    b_isWatching = false;
    m_keys.Refill({btn_ok, btn_ad}, KeyboardMatrix::Horizontal());
    if (onWindowShow) onWindowShow();
    RefreshUI();
    if (AdsController::CanShowIncentivizedAd()) return;
    const char* reason = AdsController::IsLoadingIncentivizedAd() ? "dl" : "no";
    AnalyticsController::LogEvent(fmt::format("sp_ach_{}_{}_Ads", ReportName(), reason));
}

void MilestoneClaim::RefreshUI() {
    lbl_title->SetText(WithNumber(Texts::Get("Level X Cleared"), _level));
    lbl_des->SetText(Describe());
    lbl_reward->SetText(Format::Number(_rewardNum, "N0"));
    lbl_adReward->SetText(WithNumber("Xx", _adRewardMut));
    RefreshRewardAdsBtnStates();
}

void MilestoneClaim::RefreshRewardAdsBtnStates() {
    constexpr float GREY_LEVEL = 150 / 255.0f;
    const bool hasVideo = AdsController::CanShowIncentivizedAd();
    adsSprite->SetSpriteName(hasVideo ? "btn_0" : "btn_2");
    adsSprite->SetColour(hasVideo ? Colour{1, 1, 1, 1} : Colour{GREY_LEVEL, GREY_LEVEL, GREY_LEVEL, 1});
}

// --- claiming

void MilestoneClaim::End(const Action& pay, const Ref<GenericMenuViewBtn>& from) {
    if (pay) pay();
    menuViewController->RemoveAllViews(menuViewComponentType);
    if (Flights::Instance) Flights::Instance->DOGemTrail(from->Object().Position());
}

void MilestoneClaim::ClaimPlainly() {
    if (b_isWatching) return;
    ReportClaim(false);
    End(_a_ok, btn_ok);
    Callback(GameController::OnAchiOkClick);
}

// If the video is cancelled, the normal amount is granted.
void MilestoneClaim::ClaimForVideo() {
    if (b_isWatching || !AdsController::CanShowIncentivizedAd()) return;
    b_isWatching = true;
    ReportClaim(true);
    const auto watched = [this] {
        FlurryController::Report_Click_Ads_success();
        End(_a_ad, btn_ad);
    };
    AdsController::ShowIncentivizedAd(watched, [this] { End(_a_ok, btn_ad); });
    Callback(GameController::OnAchiAdClick);
}

void MilestoneClaim::d_open() {
    constexpr int GEMS = 100, VIDEO_FACTOR = 3;
    OpenForTrial(
        GEMS, VIDEO_FACTOR, [] { Purse::Give({.i_gems = GEMS}, Purse::Saving::Now); },
        [] { Purse::Give({.i_gems = GEMS * VIDEO_FACTOR}, Purse::Saving::Now); });
}

// --- a building

void KeshAchiComponent::Bind(Binder& binder) {
    MilestoneClaim::Bind(binder);
    FIELD(spr_building);
}

void KeshAchiComponent::Init(int level, int buildLevel, int rewardNum, int adRewardMut, Action _ok, Action _ad,
                             const Action& _onWindowShow) {
    _buildLevel = buildLevel;
    Open(level, rewardNum, adRewardMut, std::move(_ok), std::move(_ad), _onWindowShow);
    constexpr float BUILDING_HEIGHT = 270;
    const ResourceController* pictures = ResourceController::Instance;
    if (!pictures || !spr_building) return;
    spr_building->SetSprite(pictures->GetBuildingSprite(ThemeController::s_theme, buildLevel));
    spr_building->UseNaturalSize();
    spr_building->Object().SetLocalScale(BUILDING_HEIGHT / static_cast<float>(std::max(spr_building->Height(), 1)));
}

std::string KeshAchiComponent::Describe() const {
    return WithNumber(Texts::Get("Unlock Building Lv X"), _buildLevel) + "\n" +
           ResourceController::GetBuildingName(ThemeController::s_theme, std::max(_buildLevel, 1));
}

void KeshAchiComponent::OpenForTrial(int rewardNum, int adRewardMut, Action ok, Action ad) {
    constexpr int BUILDING_LEVEL = 8;
    Init(1, BUILDING_LEVEL, rewardNum, adRewardMut, std::move(ok), std::move(ad),
         [] { UIController::Instance->AddViewOnTop(UIView::Kesh_Achi_Building); });
}

// --- a score

void KeshAchiScoreComponent::Bind(Binder& binder) {
    MilestoneClaim::Bind(binder);
    FIELD(lbl_score);
}

void KeshAchiScoreComponent::Init(int level, int score, int rewardNum, int adRewardMut, Action _ok, Action _ad,
                                  const Action& _onWindowShow) {
    _score = score;
    Open(level, rewardNum, adRewardMut, std::move(_ok), std::move(_ad), _onWindowShow);
    if (lbl_score) lbl_score->SetText(Format::Number(score, "N0"));
}

std::string KeshAchiScoreComponent::Describe() const { return WithNumber(Texts::Get("Scored X"), _score); }

void KeshAchiScoreComponent::ReportClaim(bool forVideo) const {
    AnalyticsController::LogEvent(fmt::format("Level_show_score  level : {}  score:{} show AD? : {}",
                                              forVideo ? _level + 1 : _level, _score, forVideo ? "true" : "False"));
}

void KeshAchiScoreComponent::OpenForTrial(int rewardNum, int adRewardMut, Action ok, Action ad) {
    constexpr int SCORE = 8000;
    Init(1, SCORE, rewardNum, adRewardMut, std::move(ok), std::move(ad),
         [] { UIController::Instance->AddViewOnTop(UIView::Kesh_Achi_Score); });
}
