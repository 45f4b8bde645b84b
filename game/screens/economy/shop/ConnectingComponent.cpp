#include "game/screens/economy/shop/ConnectingComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(ConnectingComponent);

void ConnectingComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    binder.Method("Touch", this, &ConnectingComponent::Touch);
}

void ConnectingComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    showTime = Clock::GameTime();
}

void ConnectingComponent::Touch() {
    constexpr double DISMISS_DELAY = 5;
    if (Clock::GameTime() - showTime > DISMISS_DELAY) UIController::Instance->RemoveAllViews(UIView::Connecting);
}
