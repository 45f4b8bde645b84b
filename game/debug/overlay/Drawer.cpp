#include "game/debug/overlay/Drawer.h"

#include "game/ads/promotion/CrossPromotionViewController.h"

void Drawer::Move(CrossPromotionViewState state) {
    if (auto* drawer = CrossPromotionViewController::GetInstance()) drawer->StartRoutine(drawer->setCPState(state));
}
