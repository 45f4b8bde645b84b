/*
 * Registers the component; Init keeps neither callback and calls neither.
 */
#include "game/ui/screens/PopupCommentComponent.h"

REGISTER_COMPONENT(PopupCommentComponent);

void PopupCommentComponent::Init(std::function<void(const Form&)>, std::function<void()>) {}
