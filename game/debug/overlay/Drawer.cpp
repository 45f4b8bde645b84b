/*
 * Starts the drawer's state change as a routine, or does nothing without a controller.
 */
#include "game/debug/overlay/Drawer.h"

#include "game/screens/ads/promotion/CrossPromotionViewController.h"

void Drawer::Move(CrossPromotionViewState state) {
    if (auto* drawer = CrossPromotionViewController::GetInstance()) drawer->StartRoutine(drawer->setCPState(state));
}
