#pragma once

#include <string_view>

// Recognises the game's own texts in all languages.
namespace Phrasebook {

// Returns whether the game says this in another language, but not in the current one: it was written before the
// language changed.
bool IsForeign(std::string_view text);

}  // namespace Phrasebook
