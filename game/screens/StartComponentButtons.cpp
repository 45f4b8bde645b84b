// Actions of the title's buttons.

#include "engine/data/Texts.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/SocialController.h"
#include "game/model/services/VantorController.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/WorldMapState.h"
#include "game/screens/GameComponent.h"
#include "game/screens/StartComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/screens/share/ShareController.h"
#include "game/session/GameController.h"

namespace {

void RefreshGame() {
    if (GameComponent::Instance) GameComponent::Instance->RefreshGameUI();
}

}  // namespace

void StartComponent::BindButtons() {
    const auto bind = [](const Ref<GenericMenuViewBtn>& button, std::function<void()> action) {
        if (!Ensure(button, "title: a button is missing")) return;
        button->SetCallback([action = std::move(action)] {
            if (!WorldMapState::IsGeoTweening()) action();
        });
    };
    bind(btn_sp, [this] { Play(); });
    bind(btn_stage, [this] { PlayStages(); });
    bind(btn_mp, [] { UIController_Global::Instance->Title_StartMP(); });
    bind(btn_Earth, [this] { EnterEarthModule(); });
    bind(btn_sp_cont, [this] { sp_cont(); });
    bind(btn_sp_new, [this] { sp_new(); });
    bind(btn_sp_back, [this] { ShowCont(false); });
    bind(btn_leaderboard, [] {
        if (SocialController::Instance) SocialController::Instance->ShowLeaderboard();
    });
    bind(btn_share, [] { ShareController::ShareText(); });
    bind(btn_tutorial, [] { UIController_Global::Instance->Tutorial_Start(); });
}

void StartComponent::Play() {
    VantorController::SetCurtGameScene("1");
    VantorController::ReportBeginGame("1", "1");
    FlurryController::LogTimedEvent("game", "game mode", "single game");
    PlayerData& player = PlayerData::Instance();
    if (!std::exchange(player.b_first_single, true)) {
        FlurryController::LogTimedEvent("game", "first time select mode", "single game");
    }
    RefreshGame();
    if (b_showingCont) return;
    if (!player.SelectedDefaultMap) return UIController::Instance->SelectDefaultFreeTheme();
    if (player.IsThemeUnlocked(ThemeController::s_theme) || player.b_isTrialTheme) return TitleStart();
    UIController::Instance->Title_Theme();
}

void StartComponent::PlayStages() {
    static const std::string ADS_SCENE_CODE = "6";
    SetPlanetActive(false);
    if (PlayerDataController::Instance) PlayerDataController::Instance->CalcHeartOnResume();
    if (!b_showingCont) OnPlayStages();
    SetNewStage();
    VantorController::CurtRewardAdsScene = ADS_SCENE_CODE;
    VantorController::SetCurtGameScene("3");
    VantorController::ReportBeginGame("3", "3");
    FlurryController::LogTimedEvent("game", "game mode", "stage");
    if (!std::exchange(PlayerData::Instance().b_first_stage, true)) {
        FlurryController::LogTimedEvent("game", "first time select mode", "stage");
    }
}

void StartComponent::TitleStart() { UIController_Global::Instance->Title_Start(); }

void StartComponent::sp_cont() {
    if (b_showingCont) ContinueGame();
}

void StartComponent::ContinueGame() {
    UIController::Instance->Title_Continue();
    VantorController::SetCurtGameScene("1");
    VantorController::ReportBeginGame("1", "2");
}

void StartComponent::sp_new() {
    constexpr int MAX_UNCONFIRMED_SCORE = 300;  // points; below that a saved game is replaced without a question
    if (!b_showingCont) return;
    const std::optional<Progress> waiting = GameController::Instance->gc_save.Load();
    const int score = waiting ? waiting->i_score : 0;
    if (score <= MAX_UNCONFIRMED_SCORE) return ReplaceGame(score);
    PopupManager::Instance->NewPopup(Texts::Get("replaceGameWarning"), Texts::Get("yes"), Texts::Get("no"),
                                     [this, score] { ReplaceGame(score); }, {});
}

void StartComponent::ReplaceGame(int score) {
    AnalyticsController::LogEvent(GameUtils::FormatScoreForReport(score));
    VantorController::ReportAchievementScore(score, "2");
    PlayerDataController* player = PlayerDataController::Instance;
    const bool wasOnTrial = player && player->data.b_isTrialTheme;
    if (player) {
        player->FinishTrialTheme();
        player->FinishTrial5_5();
    }
    if (wasOnTrial) return ThemeController::ConfirmSwitchMap(player->data.s_theme_before_trail, false);
    NewGame();
}

void StartComponent::NewGame() {
    VantorController::SetCurtGameScene("1");
    VantorController::ReportBeginGame("1", "1");
    UIController::Instance->Title_New();
}
