#pragma once

#include "game/ui/screens/PopupCommentComponent.h"

#include <string_view>

// Addresses that the player's choices lead to. All are settings; an empty one is off: nothing is opened
// or sent.
namespace OutsideServices {

void OpenStorePage();
void OpenPublisherPage(std::string_view path);   // "/legal/terms"
void SendComment(const PopupCommentComponent::Form& form);

}  // namespace OutsideServices
