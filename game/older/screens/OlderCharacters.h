#pragma once

#include <string>

class TextureWidget;

// The four characters known to the earlier screens, by position in the row.
namespace OlderCharacters {

constexpr size_t COUNT = 4;

std::string IDOf(size_t slot);                 // empty if out of range
std::string Describe(const std::string& cID);  // in the current language; empty for unknown characters
bool IsKnown(const std::string& cID);
// A round portrait, or null. A tinted silhouette of the same size is drawn behind it.
void ShowPortrait(TextureWidget& picture, const std::string& cID);
void ShowFigure(TextureWidget& picture, const std::string& cID);

}  // namespace OlderCharacters
