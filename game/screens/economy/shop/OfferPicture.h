#pragma once

#include "engine/widgets/Pictures.h"

#include <string>

// Large pictures of offers, each in its own file below "IAP". They stay in memory while a widget shows them.
namespace OfferPicture {

void Show(const Ref<TextureWidget>& widget, const std::string& name);  // empty name: hides the widget
// Uses the picture for the player's language.
void ShowLocalized(const Ref<TextureWidget>& widget, const std::string& name);

}  // namespace OfferPicture
