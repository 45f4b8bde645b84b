#include "game/screens/root/ThemeDirector.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/scene/Template.h"
#include "game/model/player/PlayerData.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/StartComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/GlobalBGComponent.h"
#include "game/themes/SkyPlate.h"

REGISTER_COMPONENT(ThemeDirector);

namespace {

UIController* Screens() { return UIController::Instance; }

void ShowClouds(const std::string& theme) {
    if (auto* flight = dynamic_cast<GlobalBGComponent*>(Screens()->FindScreen(UIView::Theme_Loading_Game)))
        flight->ShowDestination(theme);
    const bool isThere = Screens()->viewController->ContainsView("Theme_Loading_Game");
    if (!isThere) Screens()->AddViewOnTop(UIView::Theme_Loading_Game);
}

}  // namespace

void ThemeDirector::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("Theme_Change", this, &ThemeDirector::Theme_Change);
    binder.Method("Theme_ChangeWithLevelMode", this, &ThemeDirector::Theme_ChangeWithLevelMode);
    binder.Method("Theme_Buy_Coin", this, &ThemeDirector::Theme_Buy_Coin);
    binder.Method("Theme_Buy_Ticket", this, &ThemeDirector::Theme_Buy_Ticket);
}

void ThemeDirector::OnCreate() {
    Instance = this;
    UIController::l_static_stacks.clear();
    ThemeController::OnConfirm.Add(this, &ThemeDirector::CoverWithClouds);
    ThemeController::OnLeaveScene.Add(this, &ThemeDirector::LeaveScene);
    ThemeController::OnSceneArrived.Add(this, &ThemeDirector::AttachSkyPanel);
    ThemeController::OnResetSession.Add(this, &ThemeDirector::ResetSession);
    ThemeController::OnEnterScene.Add(this, &ThemeDirector::EnterScene);
    ThemeController::OnSwitchedRoot.Add(this, &ThemeDirector::AttachSkyPanel);
    ThemeController::OnSwitchedRoot.Add(this, &ThemeDirector::RestoreViews);
    UIController::OnLeaveTrial.Add(this, &ThemeDirector::AnswerLeaveTrial);
    UIController::OnReturnToOwnCountry.Add(this, &ThemeDirector::ReturnToOwnCountry);
    ThemeController::OnTicketsMissing.Add(this, &ThemeDirector::ShowNotEnoughTickets);
}

// --- requests of screens

void ThemeDirector::Theme_Change(const std::string& t, bool switchMapPure) {
    const GameController* session = GameController::Instance;
    if (!session || !Screens()) return;
    const auto change = [t, switchMapPure] { ThemeController::ConfirmSwitchMap(t, switchMapPure); };
    const bool isPlaying = session->IsPlaying(), hasSave = session->gc_save.b_hasSave();
    if (switchMapPure) return change();
    if (t != ThemeController::s_theme) {
        if (!isPlaying && !hasSave) return change();
        return PopupManager::Instance->resetProgressWarning(change, true);
    }
    if (!isPlaying && !hasSave) return change();
    if (isPlaying) return Screens()->Back();
    PopupManager::Instance->NewPopup2(
        Texts::Get("classic_mode"), Texts::Get("continue_question"), Texts::Get("confirm"),
        [] {
            if (StartComponent::Instance) StartComponent::Instance->ContinueGame();
        },
        true);
}

bool ThemeDirector::ReturnToOwnCountry(std::function<void()> next) {
    if (!ThemeController::CompareWorlTheme()) return false;
    ThemeController::s_themeLevelMode.clear();
    ThemeController::OnFinishChangedThemePure = std::move(next);
    ThemeController::ConfirmSwitchMap(ThemeController::s_theme, /*switchMapPure=*/true);
    return true;
}

void ThemeDirector::Theme_ChangeWithLevelMode(const std::string& t, bool loadingView) {
    if (!Screens() || !ThemeController::Instance) return;
    if (loadingView)
        ShowClouds(t);
    else
        for (const UIView view : {UIView::Popup, UIView::Theme, UIView::Start}) Screens()->RemoveAllViews(view);
    ThemeController::Instance->ChangeThemeAfterWithLevelMode(t, true);
}

bool ThemeDirector::CheckThemeTrial() { return PlayerData::Instance().IsThemeUnlocked(ThemeController::s_theme); }

bool ThemeDirector::LeaveTrial(bool toTitle) {
    const std::string& before = PlayerData::Instance().s_theme_before_trail;
    if (CheckThemeTrial() || before.empty()) return false;
    if (Screens()) Screens()->RemoveAllViews(UIView::Result);
    if (toTitle) ThemeController::EndThemeTrial = true;
    ThemeController::ConfirmSwitchMap(before, false);
    return true;
}

// --- phases of a theme change

// Clouds cover the current screen, which is destroyed with its scene behind them.
void ThemeDirector::CoverWithClouds(const std::string& theme) {
    if (Screens()) ShowClouds(theme);
}

// Saves the current game first, whatever comes next.
void ThemeDirector::LeaveScene(const ThemeChange& change) {
    GameController* session = GameController::Instance;
    if (session && session->IsSingleMode() && session->m_state == GameState::Playing) session->ForceSave();
    if (!Screens() || !Screens()->viewController) return;
    if (Screens()->viewController->ContainsView("Theme_Loading_Game")) {
        for (const UIView view : {UIView::Popup, UIView::Theme}) Screens()->RemoveAllViews(view);
        if (change.levelMode) Screens()->RemoveAllViews(UIView::Start);
    }
    if (change.levelMode) Screens()->RemoveAllViews(UIView::Kesh_StageMap);
    Screens()->viewController->ReportRemovedViews();
    UIController::l_static_stacks = Screens()->viewController->l_menuStack();
    // The in-game screen is closed with its scene; the next scene opens it when a game begins there.
    std::erase_if(UIController::l_static_stacks, [](const auto& entry) { return entry->view == "Game"; });
}

// The title always has the same sky, from wherever it is opened; matches start and end with it too.
void ThemeDirector::AttachSkyPanel() {
    EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    if (!place || place->BaseEnvBg) return;
    SceneObject* panel = Template::MakeFrom("templates/board/Panel_Sky_3000_-4009", &place->Object());
    if (!panel) return;
    place->AttachBaseEnvBg(*panel);
    auto* sky = panel->Get<SkyPlate>();
    if (ThemeController::b_mp)
        sky->other = m_titleSky;
    else
        m_titleSky = sky;
}

void ThemeDirector::ResetSession(const ThemeChange& change) {
    GameController* session = GameController::Instance;
    if (!session) return;
    if (change.hasFailed)
        session->Begin();  // the saved game, or the title
    else if (change.levelMode)
        HandOverStage(*session);
    else
        session->FullReset(change.pure);
}

// The new scene has its own session.
void ThemeDirector::HandOverStage(GameController& session) {
    session.SetGameMode(GameMode::Level);
    OnStageHandedOver();
    session.FullResetWithLevelMode();
}

void ThemeDirector::EnterScene(const ThemeChange& change) {
    if (!Screens()) return;
    const bool isNormal = !change.pure && !change.levelMode && !change.hasFailed;
    if (change.levelMode && !change.hasFailed) {
        StartRoutine(RaiseStageEntered(), "RaiseStageEntered");
        if (change.autoStart) Screens()->Title_Level();
    }
    if (isNormal && change.autoStart) Screens()->Title_New();
    if (isNormal && GameComponent::Instance) GameComponent::Instance->ResetToolUIs();
    Screens()->RemoveAllViews(UIView::Theme_Loading_Game);
    // The clouds must open over the game's landscape, not over the title's sky.
    const GameController* session = GameController::Instance;
    const EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    if (session && session->IsPlaying() && place && place->BaseEnvBg) place->BaseEnvBg->SetActive(false);
}

// Runs after the layout updates of this frame.
Routine ThemeDirector::RaiseStageEntered() {
    co_await EndOfFrame{};
    co_await Seconds{0.02};
    OnStageEntered();
}

void ThemeDirector::RestoreViews() {
    if (Screens() && Screens()->viewController) Screens()->viewController->UpdateStacks(UIController::l_static_stacks);
}

void ThemeDirector::ShowNotEnoughTickets(int needed) {
    if (PopupManager::Instance) PopupManager::Instance->PopNotEnoughTicket(needed);
}
