/*
 * Carries out what the session asks of the screens, so that the session need not know them. Begin
 * registers the one object held here as the current ISessionScreens, and End takes it back. Most
 * calls look up a screen's Instance first and do nothing if it is absent, so they can be made
 * while that screen does not exist.
 */
#include "game/ui/screens/root/SessionScreens.h"

#include "game/themes/EnvironmentController_Base.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/TopComponent.h"
#include "game/ui/screens/root/UIController.h"
#include "game/world/WorldMapPanel.h"

namespace {

SessionScreens m_screens;

GameComponent* Game() { return GameComponent::Instance; }

}  // namespace

void SessionScreens::Begin() { SetCurrent(&m_screens); }

void SessionScreens::End() { SetCurrent(nullptr); }

void SessionScreens::RefreshGame() {
    if (Game()) Game()->RefreshGameUI();
}

void SessionScreens::PopPendingReward() {
    if (Game()) Game()->ForcePopReward();
}

void SessionScreens::RefreshTopBarForTitle() {
    TopComponent* top = TopComponent::Instance;
    if (top) top->_UpdateView(UIView::Start);
}

void SessionScreens::OpenNewGameTitle() {
    if (UIController::Instance) UIController::Instance->Title_New();
}

void SessionScreens::StopWorldMapSimulation() { WorldMapPanel::ActiveSimulator(false); }

void SessionScreens::SwitchEnvironmentOn() {
    if (EnvironmentController_Base::Instance) EnvironmentController_Base::Instance->On();
}

void SessionScreens::ShowFinger() {
    if (Game()) Game()->ShowFinger();
}

void SessionScreens::HideFingers(bool adBoxToo) {
    if (!Game()) return;
    // The building finger goes in either case, the ad box's only on request.
    Game()->ActiveBuildingFinger(false);
    if (adBoxToo) Game()->ActiveAdBoxFinger(false);
}
