/*
 * Answers the events of ThemeController while one theme gives way to another. Confirm clears the
 * popups and puts up the loading view, LeaveScene saves the running game and keeps the stack of
 * views, and other handlers add the sky panel, reset the session and take the loading view down.
 * The stack passes through the static UIController::l_static_stacks, from which TakeOverViews
 * fills the view controller again.
 */
#include "game/ui/screens/root/ThemeDirector.h"

#include "engine/scene/Template.h"
#include "game/core/GameController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/model/ThemeController.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/root/Questions.h"
#include "game/ui/screens/root/UIController.h"

REGISTER_COMPONENT(ThemeDirector);

namespace {

UIController* Screens() { return UIController::Instance; }

}  // namespace

void ThemeDirector::OnCreate() {
    ThemeController::OnConfirm.Add(this, &ThemeDirector::Confirm);
    ThemeController::OnLeaveScene.Add(this, &ThemeDirector::LeaveScene);
    ThemeController::OnSceneArrived.Add(this, &ThemeDirector::AttachSkyPanel);
    ThemeController::OnResetSession.Add(this, &ThemeDirector::ResetSession);
    ThemeController::OnEnterScene.Add(this, &ThemeDirector::EnterScene);
    ThemeController::OnSwitchedRoot.Add(this, &ThemeDirector::TakeOverViews);
    ThemeController::OnTicketsMissing.Add(this, &ThemeDirector::AskForTickets);
}

// Each Add in OnCreate needs its Remove here; the events are static and would otherwise still hold
// this object after its end.
void ThemeDirector::OnDestroy() {
    ThemeController::OnConfirm.Remove(this);
    ThemeController::OnLeaveScene.Remove(this);
    ThemeController::OnSceneArrived.Remove(this);
    ThemeController::OnResetSession.Remove(this);
    ThemeController::OnEnterScene.Remove(this);
    ThemeController::OnSwitchedRoot.Remove(this);
    ThemeController::OnTicketsMissing.Remove(this);
}

void ThemeDirector::Confirm() {
    if (!Screens()) return;
    Screens()->RemoveAllViews(UIView::Popup);
    Screens()->RemoveAllViews(UIView::Theme);
    Screens()->AddViewOnTop(UIView::Theme_Loading_Game, false, false);
}

// Whatever the new place turns out to be, the game that runs here is not lost with its scene.
void ThemeDirector::LeaveScene(const ThemeChange& change) {
    GameController* session = GameController::Instance;
    // Comes before the check for screens, so the game is saved even when there is no UIController.
    if (session && session->IsSingleMode() && session->m_state == GameState::Playing) session->ForceSave();
    if (!Screens() || !Screens()->viewController) return;
    // Removed before the stack is kept, so that the stage map is not among the views handed on.
    if (change.levelMode) Screens()->RemoveAllViews(UIView::Kesh_StageMap);
    UIController::l_static_stacks = Screens()->viewController->l_menuStack();
}

void ThemeDirector::AttachSkyPanel() {
    EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    if (!place) return;
    SceneObject* panel = Template::MakeFrom("templates/board/Panel_Sky_3000_-4009", &place->Object());
    if (panel) place->AttachBaseEnvBg(*panel);
}

void ThemeDirector::ResetSession(const ThemeChange& change) {
    GameController* session = GameController::Instance;
    if (!session) return;
    // Failure is checked first and so wins over level mode. pure matters only to an ordinary
    // reset.
    if (change.hasFailed)
        session->Begin();  // the game that was left, or the title
    else if (change.levelMode)
        session->FullResetWithLevelMode();
    else
        session->FullReset(change.pure);
}

void ThemeDirector::EnterScene(const ThemeChange& change) {
    if (!Screens()) return;
    // Only an ordinary change starts a new game or resets the tools. The loading view is removed
    // after the other kinds too, or it would stay on top after a failed change.
    const bool isNormal = !change.pure && !change.levelMode && !change.hasFailed;
    if (isNormal && change.autoStart) Screens()->Title_New();
    if (isNormal && GameComponent::Instance) GameComponent::Instance->ResetToolUIs();
    Screens()->RemoveAllViews(UIView::Theme_Loading_Game);
}

void ThemeDirector::TakeOverViews() {
    if (Screens() && Screens()->viewController) Screens()->viewController->UpdateStacks(UIController::l_static_stacks);
}

void ThemeDirector::AskForTickets(int needed) {
    if (Questions::Instance) Questions::Instance->PopNotEnoughTicket(needed);
}
