#pragma once

#include <string>

struct PlayerState;
class TextureWidget;

// How a player's name and icon are shown to other players.
namespace PlayerLook {

// Returns the name that a player has chosen, without control characters (so it stays on one line) and truncated to a
// maximum length. Colour markup isn't removed: the label has to ignore it.
std::string DisplayName(const std::string& chosen);
std::string DisplayName(const PlayerState& player);
void ShowIcon(TextureWidget& picture, const std::string& cID, const std::string& sID);

}  // namespace PlayerLook
