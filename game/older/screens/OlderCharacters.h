#pragma once

#include <string>

class TextureWidget;

// The four characters that the earlier screens know, by their places in a row.
namespace OlderCharacters {

constexpr size_t COUNT = 4;

std::string IDOf(size_t slot);                 // empty beyond the fourth
std::string Describe(const std::string& cID);  // in the player's language; empty for others
bool IsKnown(const std::string& cID);
// Round; nothing for others. A silhouette of the same size, tinted, lies behind it.
void ShowPortrait(TextureWidget& picture, const std::string& cID);
void ShowFigure(TextureWidget& picture, const std::string& cID);

}  // namespace OlderCharacters
