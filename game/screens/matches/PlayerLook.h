#pragma once

#include <string>

struct PlayerState;
class TextureWidget;

// How a player of a match is shown to the others.
namespace PlayerLook {

// As he calls himself, and no longer than fits: what others send is neither markup nor a second line.
std::string Name(const std::string& chosen);
std::string Name(const PlayerState& player);
void ShowIcon(TextureWidget& picture, const std::string& cID, const std::string& sID);

}  // namespace PlayerLook
