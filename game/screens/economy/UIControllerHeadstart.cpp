// Bonuses at the start of a classic game: one building on the board is replaced with a taller one, or merges earn
// double gems for a while. Each bonus costs a video.

#include "engine/base/Random.h"
#include "engine/net/Http.h"
#include "game/model/ads/AdsController.h"
#include "game/model/ads/VideoOffer.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/economy/presents/HeadstartComponent.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

namespace {

// An offer uses the same code when it is shown and when it is clicked, so its two reports can be
// matched.
constexpr const char *DOUBLE_GEMS_CODE = "4", *BUILDING_CODE = "2", *DECLINED_CODE = "0";  // values for analytics

int HighestLevel() { return PlayerData::Instance().GetCurrentHighestLevel(ThemeController::s_theme); }

bool CanRaiseBuilding() {
    constexpr int MIN_LEVEL = 6;
    return HighestLevel() >= MIN_LEVEL;
}

// Returns the highest level reached, up to 12; above that, a random level from 12 to the highest.
int PickLevel() {
    constexpr int MIN_RANDOM_LEVEL = 12;
    const int highest = HighestLevel();
    // The upper limit is exclusive, hence the + 1: a highest level of 14 draws from 12, 13 and 14,
    // while 9 simply returns 9.
    return highest <= MIN_RANDOM_LEVEL ? highest : Random::Shared().Int(MIN_RANDOM_LEVEL, highest + 1);
}

bool CanDoubleGems() {
    constexpr int64_t ENOUGH_SECONDS = 600;
    const PlayerDataController& player = *PlayerDataController::Instance;
    // A running bonus blocks the offer while at least 600 seconds remain; with 599 left it can be
    // extended again.
    if (player.IsDoubleCoin() && player.GetDoubleCoinTimeLeft() >= ENOUGH_SECONDS) return false;
    return !player.data.b_doubleGem && player.GetConfigHeadstartGem();
}

void ReportShown(const char* offer) {
    // Set before ReportAdsReward, so the scene of this offer is in place when the reward report is
    // sent.
    VantorController::CurtRewardAdsScene = std::string("3");
    VantorController::ReportAdsReward("1");
    FlurryController::Report_AdBtn_Show();
    VantorController::ReportHeadstartShow(offer);
}

}  // namespace

// Runs in two steps. A player who owns the building bonus gets it at once without a video, even in
// the first game or with no ad available. After that, at most one offer for a video is shown, and
// none before the first completed game.
void UIController::Game_Headstart() {
    const bool ownsBuilding = PlayerData::Instance().b_headstartBuilding;
    if (CanRaiseBuilding() && ownsBuilding) Game_Headstart_Upgrade_Execute(PickLevel());
    const bool isFirstGame = PlayerData::Instance().i_completedGames == 0;
    if (isFirstGame || !AdsController::CanShowIncentivizedAd()) return;

    // Owners get their building above without a video, so only the gem offer remains for them.
    const bool canDouble = CanDoubleGems(), canRaise = CanRaiseBuilding() && !ownsBuilding;
    // Also sent if both are false, because the check for an empty list comes later.
    VantorController::ReportHeadStartReady(false, false, canDouble, canRaise);
    std::vector<void (UIController::*)()> offers;
    if (canDouble) offers.push_back(&UIController::Game_Headstart_DC);
    if (canRaise) offers.push_back(&UIController::Game_Headstart_Upgrade);
    if (offers.empty()) return;
    // The limit is exclusive, so the number is a valid index. Two offers have an equal chance; a
    // single one gets index 0.
    const int drawn = Random::Shared().Int(0, static_cast<int>(offers.size()));
    (this->*offers[static_cast<size_t>(drawn)])();
}

// --- double gems

void UIController::Game_Headstart_DC() {
    // The three callbacks split the offer: asked only logs, watched grants the bonus, and decline
    // closes the view without one.
    const auto asked = [] {
        FlurryController::LogEvent("sp_hs", "gem", "clicked");
        FlurryController::Report_Click_Ads();
        AnalyticsController::LogEvent("sp_hs_gem_clicked");
        VantorController::ReportHeadstartClick(DOUBLE_GEMS_CODE);
    };
    const auto watched = [this] {
        FlurryController::Report_Click_Ads_success();
        PlayerDataController::ExtendDoubleCoin(static_cast<float>(GameSettings::Instance().i_headstart_dc_min));
        PlayerData::SaveAndWrite();
        RemoveAllViews(UIView::Headstart_DC);
        // The game screen can be gone when the animation ends, so its instance is looked up only
        // then.
        viewController->OnTweenCompletion([] {
            if (GameComponent::Instance) GameComponent::Instance->UpdateDCoin();
        });
    };
    const auto decline = [this] {
        FlurryController::LogEvent("sp_hs", "gem", "skipped");
        RemoveAllViews(UIView::Headstart_DC);
        VantorController::ReportHeadstartClick(DECLINED_CODE);
    };
    AnalyticsController::LogEvent("sp_hs_gem_show");
    comp_headstart_dc->Init(MakeVideoCallback(asked, watched), decline);
    AddViewOnTop(UIView::Headstart_DC);
    ReportShown(DOUBLE_GEMS_CODE);
}

// --- building

void UIController::Game_Headstart_Upgrade() {
    // Drawn once and passed to both the dialog and the reward. With a highest level above 12, a
    // second draw could give a different building than the one shown.
    const int level = PickLevel();
    const auto asked = [] {
        AnalyticsController::LogEvent("sp_hs_building_clicked");
        VantorController::ReportHeadstartClick(BUILDING_CODE);
        FlurryController::Report_Click_Ads();
    };
    const auto watched = [this, level] {
        // Read when the reward is given, not when the offer opens, so the event describes the
        // network at that later moment.
        const bool hasNetwork = Http::GetReachability() != Reachability::None;
        FlurryController::Report_Click_Ads_success();
        FlurryController::LogEvent("sp_hs", "building", "clicked");
        FlurryController::LogEvent("sp_hs",
                                   {{"request_ads", AdsController::CanShowIncentivizedAd() ? "has_ads" : "no_ads"},
                                    {"network", hasNetwork ? "has_net" : "no_net"}});
        Game_Headstart_Upgrade_Execute(level);
        RemoveAllViews(UIView::Headstart_Upgrade);
    };
    const auto decline = [this] {
        FlurryController::LogEvent("sp_hs", "building", "skipped");
        VantorController::ReportHeadstartClick(DECLINED_CODE);
        RemoveAllViews(UIView::Headstart_Upgrade);
    };
    AnalyticsController::LogEvent("sp_hs_building_show");
    comp_headstart_up->Init(level, MakeVideoCallback(asked, watched), decline);
    AddViewOnTop(UIView::Headstart_Upgrade);
    ReportShown(BUILDING_CODE);
}

// Shared by the free bonus and the video reward. It needs an existing GameController, and the
// caller chooses the level, so that a dialog can show it beforehand.
void UIController::Game_Headstart_Upgrade_Execute(int _buildingLvl) {
    GameController& session = *GameController::Instance;
    std::vector<Cell> buildings;
    session.gc_tileMap.self_tileMap.GetBuildings(buildings);
    // Without a building there is nothing to replace and no index to draw, so the board stays as
    // it is and no sound is played.
    if (buildings.empty()) return;
    const int drawn = Random::Shared().Int(0, static_cast<int>(buildings.size()));
    const Cell cell = buildings[static_cast<size_t>(drawn)];
    session.Upgrade(cell.x, cell.y, _buildingLvl);
    AudioSet::playSFX("upgrade");
}
