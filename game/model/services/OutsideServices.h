#pragma once

#include "game/records/CommentForm.h"

#include <string>
#include <string_view>

// Addresses that the player's choices lead to. All are settings ("store.address" and so on); an empty one is off:
// whoever would offer what it is for asks first, and offers nothing.
namespace OutsideServices {

bool HasStorePage();
void OpenStorePage();
// "/legal/terms" on the publisher's site; empty without one.
std::string PublisherPage(std::string_view path);
bool TakesComments();
// Sent once; the game goes on whatever comes back.
void SendComment(const CommentForm& form);

}  // namespace OutsideServices
