/*
 * Registers the component; Init keeps neither callback and calls neither.
 */
#include "game/ui/screens/PopupRatingComponent.h"

REGISTER_COMPONENT(PopupRatingComponent);

void PopupRatingComponent::Init(std::function<void()>, std::function<void()>) {}
