/*
 * Prepares a player's name and icon for display. Name drops control characters and ends before the
 * 25th letter, so a letter of several bytes stays whole.
 */
#include "game/multiplayer/screens/PlayerLook.h"

#include "engine/widgets/Pictures.h"
#include "game/records/PlayerState.h"
#include "game/shell/ResourceController.h"

std::string PlayerLook::Name(const PlayerState& player) {
    constexpr int LONGEST = 24;
    std::string name;
    int letters = 0;
    for (const char byte : player.s_name) {
        const auto code = static_cast<unsigned char>(byte);
        if (code < 0x20 || code == 0x7F) continue;
        const bool begins = (code & 0xC0) != 0x80;  // of a letter in UTF-8
        if (begins && ++letters > LONGEST) break;
        name += byte;
    }
    return name;
}

void PlayerLook::ShowIcon(TextureWidget& picture, const std::string& cID, const std::string& sID) {
    if (!ResourceController::Instance) return;
    // The texture comes first, since the natural size is taken from it. Without a
    // ResourceController the picture stays as it was.
    picture.SetTexture(ResourceController::Instance->GetCharIcon(cID, sID));
    picture.TakeNaturalSize();
}
