// Commands that lead from one screen to another. Most of them change the session's state; the views are then opened by
// the state's event.

#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/DeviceServices.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopComponent.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/screens/world/buildings/GalleryInfoComponent.h"
#include "game/screens/world/globe/IGlobePanel.h"
#include "game/session/GameController.h"
#include "game/themes/FestiveEvening.h"

namespace {

// Every command that starts or continues a classic game calls this first, and runs again in the new scene.
bool ReturnToCountryFirst(void (UIController::*command)()) {
    return UIController::OnReturnToOwnCountry([command] {
        if (UIController* screens = UIController::Instance.Get()) (screens->*command)();
    });
}

}  // namespace

void UIController::Back() {
    RemoveViewOnTop();
    if (GameController::Instance) GameController::Instance->UpdateGemAdditional(true);
}

void UIController::Back_Simu() {
    viewController->SetSimultaneousTweeningForNextUpdate();
    RemoveViewOnTop();
}

// --- the title

void UIController::ViewToStart(bool hide) {
    constexpr const char* EARTH_TIP_KEY = "3.1.0_stage5";
    AddViewOnTop(UIView::Start, hide);
    if (!Preferences::Has(EARTH_TIP_KEY) && CanShowEarth()) {
        Tip2Map();
        auto& countries = PlayerData::Instance().countryBuildingData;
        if (countries) countries->CalculateUnlock();
    }
    Preferences::SetInt(EARTH_TIP_KEY, 1);
}

void UIController::Back_StageMap() {
    GameController::Instance->SetGameMode(GameMode::Normal);
    RemoveViewOnTop();
    RemoveAllViews();
    ViewToStart(false);
    GameController::Instance->FullResetWithLevelMode();
    VantorController::ReportOnlineTime(true);
    if (IGlobePanel::Instance) IGlobePanel::Instance->ActiveSimulator(true);
}

void UIController::Title_Start_Start() {
    GameController& session = *GameController::Instance;
    session.SetGameMode(GameMode::Normal);
    if (session.gc_save.b_hasSave() && !OnOfferContinue.IsEmpty())
        OnOfferContinue();
    else
        Title_New();
    AnalyticsController::LogEvent("game_single_mode");
}

void UIController::Title_Start_Get_Permissions() {
    AndroidPermissions::PermissionRequestCallback.Add(this, &UIController::Title_Start_Permission);
    AndroidPermissions::GrantPermission(AndroidPermissions::AndroidPermission::WRITE_EXTERNAL_STORAGE);
}

void UIController::Title_Start_Permission(bool granted) {
    AndroidPermissions::PermissionRequestCallback.Remove(this, &UIController::Title_Start_Permission);
    Preferences::SetInt("permission_write", granted ? 1 : 0);
    RemoveAllViews(UIView::Popup);
    Title_Start_Start();
}

void UIController::RunWithoutTitleAd(const std::function<void()>& step) {
    b_skipsTitleAd = true;
    step();
    b_skipsTitleAd = false;
}

void UIController::Title_New() {
    if (ReturnToCountryFirst(&UIController::Title_New)) return;
    const bool teaches = !PlayerData::Instance().b_showedTutorial;
    RunWithoutTitleAd([] { GameController::Instance->Reset(true); });
    if (GameComponent::Instance) GameComponent::Instance->Init(teaches);
    GameController::Instance->Play(teaches);
    AnalyticsController::LogEvent("game_single_mode");
}

void UIController::Title_Continue() {
    if (!ReturnToCountryFirst(&UIController::Title_Continue)) GameController::Instance->Play(false);
}

void UIController::Title_Tutorial() {
    if (ReturnToCountryFirst(&UIController::Title_Tutorial)) return;
    if (tileView) tileView->Active();
    if (GameComponent::Instance) GameComponent::Instance->Init(/*_showTutorial=*/true, /*_backAfterTutorial=*/true);
    GameController::Instance->PlayTutorial();
}

void UIController::Title_Level() {
    if (GameComponent::Instance) GameComponent::Instance->Init();
    if (UfoController::Instance) UfoController::Instance->ResetWhenChooseLevel();
    GameController::Instance->Play_Level();
    if (ViewController::Instance) ViewController::Instance->RestartView();
    if (GameComponent::Instance) GameComponent::Instance->RefreshGameUI();
    AnalyticsController::LogEvent("game_level_mode");
}

void UIController::Title_Theme() {
    OnChooseTheme("");
    if (GameComponent::Instance) GameComponent::Instance->ForcePopReward();
    AddViewOnTop(UIView::Theme, HIDE_PREVIOUS);
}

void UIController::Title_Theme(const std::string& theme) {
    OnChooseTheme(theme);
    AddViewOnTop(UIView::Theme, HIDE_PREVIOUS);
}

// The theme shown on the sale badge.
void UIController::Title_Theme_Sale() {
    const char* theme = TopComponent::FindThemeOnSale();
    Title_Theme(theme ? theme : "US");
}

void UIController::SelectDefaultFreeTheme() {
    OnChooseFreeTheme();
    AddViewOnTop(UIView::Theme, HIDE_PREVIOUS);
}

// Players who press Escape repeatedly to reach the title don't mean to end the program.
void UIController::Quit() {
    const UIController_Global* root = UIController_Global::Instance;
    if (!root || !root->b_isEscapeRepeated) PopupManager::Instance->NewAskForQuitPopup();
}

// --- in the game

void UIController::Game_Home() {
    GameController& session = *GameController::Instance;
    if (session.m_state == GameState::AskForContinue || session.MaskAllUIEvent()) return;
    if (session.IsLevelMode()) return OnLeaveStage();
    Game_SaveAndHome();
    if (IGlobePanel::Instance) IGlobePanel::Instance->ActiveSimulator(true);
    GameUtils::SaveAndReportG();
}

void UIController::Game_SaveAndHome() {
    VantorController::ReportOnlineTime(true);
    GameController::Instance->SaveAndQuitSolo();
}

void UIController::Game_SaveAndStage() { GameController::Instance->SaveAndQuitSolo(); }

void UIController::Game_ReturnTitle() {
    RemoveAllViews();
    if (tileView) tileView->Leave();
    ViewToStart(true);
}

void UIController::GameMP_Home() { PopupManager::Instance->NewAskForGameQuitPopup(); }

bool UIController::CheckUnlockAllMapExpand() const { return PlayerData::Instance().b_iap_expand_all; }

void UIController::Game_ReturnAfterTutorial() { GameController::Instance->QuitTutorial(); }

void UIController::Game_BuyBuild() {
    if (!GameController::Instance->AllowInput()) return;
    if (GameController::Instance->IsTutorialRunning()) return PopupManager::Instance->NewCannotUsePopup();
    AudioSet::playGenericSFX();
    AddViewOnTop(UIView::Kesh_BuyBuilding);
}

// Above the tallest building, tiles look the same at each level.
void UIController::Game_New_Building_Notif() {
    if (PlayerData::Instance().GetCurrentHighestLevel(ThemeController::s_theme) > GameSettings::Instance().i_levels)
        return;
    if (GameComponent::Instance && GameComponent::Instance->HasNewBuildingPanel())
        GameComponent::Instance->New_Building_Notif();
    else if (TopComponent::Instance)
        TopComponent::Instance->NewHighestLevel();
}

// Opens the album first, so that "Back" leads there.
void UIController::Game_New_Building(int level) {
    AddViewOnTop(UIView::Gallery);
    if (GalleryInfoComponent::Instance) GalleryInfoComponent::Instance->Init(level);
    AddViewOnTop(UIView::Gallery_Info, HIDE_PREVIOUS);
}

// --- after the game

void UIController::Result_Home() {
    VantorController::ReportOnlineTime(true);
    CheckMapExpandTrial();
    if (!OnLeaveTrial(true)) GameController::Instance->Reset(true);
}

void UIController::Result_Retry() {
    VantorController::ReportBeginGame("1", "4");
    CheckMapExpandTrial();
    if (OnLeaveTrial(false)) return;
    const auto play = [] {
        GameController::Instance->Reset(true);
        GameController::Instance->Play(false);
    };
    if (FestiveEvening::Instance) FestiveEvening::Instance->BringDay();
    if (tileView)
        tileView->ClearTown(play);
    else
        play();
}

// Ends a trial of the larger board, unless the player has bought it meanwhile.
void UIController::CheckMapExpandTrial() {
    if (!std::exchange(EndTrail5_5, false)) return;
    const PlayerData& player = PlayerData::Instance();
    if (player.b_iap_expand_5_5 || player.b_iap_expand_6_6) return;
    if (PlayerDataController::Instance) PlayerDataController::Instance->UseExpandBoard4_4(false);
}

// --- other screens

void UIController::Settings_About() {
    RemoveAllViews(UIView::Settings);
    AddViewOnTop(UIView::Kesh_About);
}

void UIController::OpenShop(ShopTarget::EnumScroll shelf) {
    if (ShopTarget::ScrollTo(shelf)) return;
    ShopTarget::TargetScroll = shelf;
    AddViewOnTop(UIView::IAP);
}

void UIController::Achievement() { AddViewOnTop(UIView::Achievement); }

void UIController::ShowNewAchievementDialog() { AddViewOnTop(UIView::Kesh_NewAchiDialog); }
