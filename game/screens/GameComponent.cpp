#include "game/screens/GameComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/draw/Trail.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/KeshShopBuildingController.h"
#include "game/screens/DebugTestUIPowerBtn.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/world/globe/GeoCamController.h"
#include "game/session/GameController.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(GameComponent);

void GameComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(go_sp_TL);
    FIELD(go_sp_BL);
    FIELD(go_sp_B);
    FIELD(lbl_score);
    FIELD(twn_score);
    FIELD(lbl_hscore);
    FIELD(twn_hscore);
    FIELD(btn_coins);
    FIELD(btn_ufo);
    FIELD(go_double_coin);
    FIELD(go_coin_big);
    FIELD(go_coin_small);
    FIELD(lbl_double_coin);
    FIELD(ps_double_coin_start);
    FIELD(ps_double_coin_end);
    FIELD(go_gem_additional);
    FIELD(label_gem_additional);
    FIELD(btn_gem_additional);
    FIELD(go_pop_gem_additional_reward);
    FIELD(btn_showLevel);
    FIELD(trans_showLevel_mp);
    FIELD(spr_showLevelState);

    FIELD(go_tutorial);
    FIELD(lbl_tutorial);
    FIELD(go_tut1);
    FIELD(go_tut2);
    FIELD(i_tutorialStepTotal);
    FIELD(tutorialTrails);
    FIELD(btn_BuyBuild);
    FIELD(tip_BuyBuild);
    FIELD(finger_build);
    FIELD(finger_AdBox);
    FIELD(tip_levels);
    FIELD(anim_achievementbtn);
    FIELD(anim_new_building);
    FIELD(btn_new_building);
    FIELD(go_new_building);
    FIELD(spr_new_building);
    FIELD(spr_new_ground);
    FIELD(lbl_new_building);

    FIELD(go_power);
    FIELD(btn_rewind);
    FIELD(btn_remove);
    FIELD(btn_remove2);
    FIELD(btn_upgrade);
    FIELD(go_confirm);
    FIELD(btn_confirm);
    FIELD(btn_confirm_cancel);
    FIELD(go_desc_select);
    FIELD(spr_desc_select);
    FIELD(lbl_desc_select);
    FIELD(col_avail);
    FIELD(col_unavail);

    FIELD(b_showTutorial, {.readOnly = true});
    FIELD(b_swapping, {.readOnly = true});
    FIELD(isShowLevel, {.readOnly = true});
    binder.Method("UpdatePower", this, &GameComponent::UpdatePower);
    binder.Method("Remove2", this, &GameComponent::Remove2);
    binder.Method("UsePowerForFree", this, &GameComponent::UsePowerForFree);
    binder.Method("New_Building_Notif", this, &GameComponent::New_Building_Notif);
    binder.Method("ShowBuyBuilding", this, &GameComponent::ShowBuyBuilding);
    binder.Method("ActiveBuildingFinger", this, &GameComponent::ActiveBuildingFinger);
}

// --- other objects

TileViewController* GameComponent::Board() {
    return ViewController::Instance ? ViewController::Instance->tileView_self.Get() : nullptr;
}

GC::GC_Power& GameComponent::ToolRules() { return GameController::Instance->gc_power; }

void GameComponent::Show(const Ref<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}

int GameComponent::HighestLevel() { return PlayerData::Instance().GetCurrentHighestLevel(ThemeController::s_theme); }

bool GameComponent::IsInStage() { return GameController::Instance && GameController::Instance->IsLevelMode(); }

// --- lifetime

void GameComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
    if (auto* shop = btn_BuyBuild ? btn_BuyBuild->Get<GenericMenuViewBtn>() : nullptr)
        shop->SetCallback([this] { PressShop(); });
    if (go_gem_additional) defaultGemAddationalPos = go_gem_additional->LocalPosition();
    Show(go_coin_big, false);
}

void GameComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    Listen(Texts::OnLanguageChanged, &GameComponent::WriteHint);
    Listen(GameController::OnMove, &GameComponent::_OnMove);
    Listen(GameController::OnGemAdditional, &GameComponent::RefreshGameUI);
    Listen(BoardEvents::OnMerge, &GameComponent::_OnMerge);
    Listen(InputController::OnAnyInput, &GameComponent::_OnAnyInput);
    Listen(InputController::OnInput, &GameComponent::_OnSwipe);
    Listen(InputController::OnIdle, &GameComponent::_OnIdle);
    Listen(TileViewController::OnStageOpening, &GameComponent::_OnStageOpening);
    Listen(TileViewController::OnStageOpened, &GameComponent::PlayBanTool);
    Listen(PlayerData::OnNewHighestLevel, &GameComponent::_OnNewHighestLevel);
    Listen(UIController::OnBeginShowEarth, &GameComponent::OnBeginShowEarth);
    Listen(GeoCamController::OnGeoCamSwitchDistantView, &GameComponent::OnGeoCamSwitchDistantView);
    Listen(UIViews::OnBeginHideView, &GameComponent::OnBeginHideView);
    Listen(UIViews::OnFinishedHideView, &GameComponent::OnFinishedHideView);
}

void GameComponent::OnBeginShow() {
    duration = 0;
    GenericMenuViewComponent::OnBeginShow();
    ResetToolUIs();
    if (InputController::Instance) InputController::Instance->OpenTimer();
    OnShow(true);
}

void GameComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    StartTutorial();
    ReportVantorOnFinishShow();
}

// Otherwise a tool that waits for a cell would react to taps on other screens.
void GameComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    OnShow(false);
    if (anim_achievementbtn) anim_achievementbtn->Play("close_achi_btn");
    if (IsConfirmingTool()) ResetState();
    ReportModeDuration();
}

void GameComponent::OnPause(bool /*paused*/) { ReportModeDuration(); }

void GameComponent::OnQuit() { ReportModeDuration(); }

// --- start of a game

void GameComponent::Init(bool _showTutorial, bool _backAfterTutorial, bool _mp) {
    b_showTutorial = _showTutorial;
    b_backAfterTutorial = _backAfterTutorial;
    b_repeatsLesson = PlayerData::Instance().b_showedTutorial;
    i_tutorialStep = 0;
    b_mp = _mp;
    ResetState();
    if (b_mp) return ApplyMatchLayout();
    CheckToolsItemWhenLevelMode();
    UpdateLevelSwitch();
    UpdateShopButton();
    if (HighestLevel() > 4)
        VantorController::ReportShopIconShow("2", KeshShopBuildingController::HaveADCell() ? "1" : "2");
    InitSingle();
    InitNewBuilding();
}

// A match shows none of the score, gems and tools, only the switch for levels.
void GameComponent::ApplyMatchLayout() {
    for (const Ref<SceneObject>* part :
         {&go_tutorial, &go_sp_B, &go_sp_BL, &go_sp_TL, &go_double_coin, &go_gem_additional}) {
        Show(*part, false);
    }
    if (!btn_showLevel) return;
    SceneObject& levels = btn_showLevel->Object();
    if (trans_showLevel_mp) Tarvik::Utils::SetParentAndResetLocalTransform(*trans_showLevel_mp, levels, true, true);
    levels.SetActive(true);
    UpdateLevelSwitch();
    btn_showLevel->SetCallback([this] { ToggleLevels(); });
}

void GameComponent::InitSingle() {
    if (btn_ufo) btn_ufo->SetCallback([] { UIController::Instance->Game_UFO(); });
    if (TopComponent* top = TopComponent::Instance; top && top->btn_home) {
        top->btn_home->SetCallback([] { UIController::Instance->Game_Home(); });
    }
    if (btn_showLevel) btn_showLevel->SetCallback([this] { ToggleLevels(); });
    if (btn_coins)
        btn_coins->SetCallback([] {
            UIController::Instance->OpenShop(ShopTarget::EnumScroll::gems);
            VantorController::SetCurtBuyHeartSource("1");
        });
    Show(go_tutorial, false);

    Show(go_sp_B, true);
    Show(go_sp_BL, false);
    Show(go_sp_TL, false);
    RefreshGameUI();
}

void GameComponent::RefreshGameUI() {
    if (b_mp) return;
    const bool isStage = IsInStage();
    Show(go_sp_TL, !isStage);
    Show(go_sp_BL, !isStage && !IsConfirmingTool());  // its buttons stand there
    OnRefreshed(isStage);
    RefreshGemAdditional();
}

// --- levels shown on buildings

void GameComponent::ToggleLevels() {
    const GameController* session = GameController::Instance;
    if (session && session->MaskAllUIEvent()) return;
    isShowLevel = !isShowLevel;
    ExplainLevels();
    ReFreshIconInGame();
    UpdateLevelSwitch();
    AudioSet::playGenericSFX();
}

void GameComponent::_OnStageOpening() { ReFreshIconInGame(); }

void GameComponent::ReFreshIconInGame() {
    if (Board()) Board()->ShowLevel(isShowLevel);
}

void GameComponent::UpdateLevelSwitch() {
    if (spr_showLevelState)
        spr_showLevelState->SetSpriteName(isShowLevel ? "ui_switch_buildingLv_on" : "ui_switch_buildingLv_off");
}

// --- every frame

void GameComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    const GameController* session = GameController::Instance;
    if (!isShowing() || !session) return;
    if (session->m_mode != GameMode::Survival) duration += Clock::FrameTime();
    ShowPrices();
    ShowDueTip();
    UpdateDoubleCoin();
    UpdateSwapPrompt();
}

// --- world map

void GameComponent::OnBeginShowEarth() {
    if (!anim || UIController::Instance->currentView() != "Game") return;
    anim->Stop("fadeinOnEarth");
    anim->Play("fadeoutOnEarth");
}

void GameComponent::OnGeoCamSwitchDistantView(bool isDistant) {
    if (!isDistant || !anim) return;
    anim->Stop("fadeoutOnEarth");
    anim->Play("fadeinOnEarth");
}

void GameComponent::PlayCloseFadeAnim() {
    if (anim) anim->Play("close");
}

void GameComponent::PlayOpenAnim() {
    if (anim) anim->Play("close", false, true);
}

// --- analytics

void GameComponent::ReportModeDuration() {
    const GameController* session = GameController::Instance;
    if (duration > 1 && session && session->m_mode != GameMode::Survival) {
        const char* mode = session->IsSingleMode() ? "1" : session->IsLevelMode() ? "2" : "0";
        VantorController::Report_mode_duration(mode, mode, static_cast<int>(duration));
    }
    duration = 0;
}

void GameComponent::ReportVantorOnFinishShow() {
    const GameController* session = GameController::Instance;
    if (!session || !session->IsPlaying()) return;
    if (session->IsLevelMode()) VantorController::ReportDailyDealsShow("3");
    if (!session->IsSingleMode()) return;
    VantorController::ReportDailyDealsShow("2");
    if (UIController::Instance && UIController::Instance->CanShowEarth()) VantorController::ReportWorldEnterShow("2");
}

// Further quick taps are meant for the screen that closes, not for the lesson below it.
void GameComponent::OnBeginHideView(UIView /*view*/) { KeepLastSentence(); }

void GameComponent::OnFinishedHideView(UIView view) {
    if (view == UIView::Kesh_WorldMapPanel && UIController::Instance->currentView() == "Game")
        ReportVantorOnFinishShow();
}
