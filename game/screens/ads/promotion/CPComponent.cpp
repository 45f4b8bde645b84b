/*
 * Ties the promotion drawer to the screens that carry these components. One component slides the
 * drawer in and out as its screen shows and hides. The other fills the screen with it for the exit
 * question, turns keys into drawer clicks, and goes back once the drawer reports that it is gone.
 * Without a drawer instance, neither drives anything.
 */
#include "game/screens/ads/promotion/CPComponent.h"

#include "engine/input/Input.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"

REGISTER_COMPONENT(CPComponent);
REGISTER_COMPONENT(CPQuitComponent);

namespace {

using Drawer = CrossPromotionViewController;

void Move(Drawer::State state) {
    if (Drawer* drawer = Drawer::GetInstance()) drawer->StartRoutine(drawer->setCPState(state));
}

}  // namespace

void CPComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    Move(Drawer::State::HideToShowCP);
}

void CPComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    Move(Drawer::State::HideCP);
}

// --- exit confirmation

void CPQuitComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    Drawer* drawer = Drawer::GetInstance();
    if (!drawer) return;
    UIController_Global::Instance->StartRoutine(drawer->setCPState(Drawer::State::FullScreenCP, true));
    // Removing first keeps a repeated show from subscribing twice, which would call the handler
    // twice for one event.
    StopListening();
    Drawer::OnCPPanelHidden.Add(this, &CPQuitComponent::_OnCPClosed);
    Drawer::OnCPPanelDisabled.Add(this, &CPQuitComponent::_OnCPClosed);
}

void CPQuitComponent::OnDestroy() {
    // The drawer's events are static and can outlive this component, so its handlers must be gone
    // before it is.
    StopListening();
    GenericMenuViewComponent::OnDestroy();
}

void CPQuitComponent::StopListening() {
    Drawer::OnCPPanelHidden.Remove(this);
    Drawer::OnCPPanelDisabled.Remove(this);
}

void CPQuitComponent::_OnCPClosed() {
    // Both events lead here. Unsubscribing before going back lets only the first one count, so a
    // single closing leaves one screen, not two.
    StopListening();
    UIController::Instance->Back();
}

void CPQuitComponent::HandleKeys(bool back, bool enter) {
    Drawer* drawer = Drawer::GetInstance();
    if (!isShowing() || !drawer) return;
    if (back) drawer->clickedViewBtn(CrossPromotionViewBtnType::StayApp);
    // Enter quits only while the Feature category is open; in the Games category it does nothing
    // here.
    if (enter && drawer->getCurrencyCategory() == CrossPromotionCategoryType::Feature) {
        drawer->clickedViewBtn(CrossPromotionViewBtnType::QuitApp);
    }
    if (Input::WentDown(Key::Down)) drawer->clickedViewBtn(CrossPromotionViewBtnType::StayApp);
    if (Input::WentDown(Key::Left)) drawer->clickedCategory(CrossPromotionCategoryType::Feature);
    if (Input::WentDown(Key::Right)) drawer->clickedCategory(CrossPromotionCategoryType::Games);
}
