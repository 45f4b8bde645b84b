/*
 * Registers the bar of buttons as a component; the badge of a theme on sale is handled separately.
 */
#include "game/ui/screens/TopComponent.h"

REGISTER_COMPONENT(TopComponent);

void TopComponent::_UpdateView(UIView) {}
void TopComponent::FitPositionOfRightTopUI() {}
void TopComponent::UpdateGrid() {}
void TopComponent::UpdateBtns() {}
void TopComponent::HideTop() {}
void TopComponent::ShowTop() {}
void TopComponent::NewHighestLevel() {}
void TopComponent::PlayRestartAni(UIView) {}
