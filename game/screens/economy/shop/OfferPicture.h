#pragma once

#include "engine/widgets/Pictures.h"

#include <string>

// Large pictures of what is offered, each a file of its own below "IAP". They are in memory as long as a
// widget shows them.
namespace OfferPicture {

void Show(const Ref<TextureWidget>& widget, const std::string& name);       // empty: nothing, and none is looked for
void ShowWords(const Ref<TextureWidget>& widget, const std::string& name);  // that of the player's language

}  // namespace OfferPicture
