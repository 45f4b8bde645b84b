#pragma once

#include "game/records/CommentForm.h"

#include <string>
#include <string_view>

// External pages and services that the player can open. Their addresses are settings ("store.address" and so on); an
// empty one disables the feature, so callers must check before they offer it.
namespace OutsideServices {

bool HasStorePage();
void OpenStorePage();
// Returns the URL of a page on the publisher's site, such as "/legal/terms"; empty if there is no site.
std::string PublisherPage(std::string_view path);
bool TakesComments();
// Sent once, without a retry.
void SendComment(const CommentForm& form);

}  // namespace OutsideServices
