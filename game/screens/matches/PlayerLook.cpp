#include "game/screens/matches/PlayerLook.h"

#include "engine/widgets/Pictures.h"
#include "game/model/shell/ResourceController.h"
#include "game/records/PlayerState.h"

std::string PlayerLook::DisplayName(const std::string& chosen) {
    constexpr int MAX_LETTERS = 24;
    std::string name;
    int letters = 0;
    for (size_t i = 0; i < chosen.size(); ++i) {
        const auto byte = static_cast<unsigned char>(chosen[i]);
        if (byte < 0x20 || byte == 0x7F) continue;
        if (byte == 0xC2 && i + 1 < chosen.size() && static_cast<unsigned char>(chosen[i + 1]) < 0xA0) {
            ++i;  // C1 control characters, two bytes in UTF-8
            continue;
        }
        const bool begins = (byte & 0xC0) != 0x80;  // first byte of a UTF-8 character
        if (begins && ++letters > MAX_LETTERS) break;
        name += chosen[i];
    }
    return name;
}

std::string PlayerLook::DisplayName(const PlayerState& player) { return DisplayName(player.s_name); }

void PlayerLook::ShowIcon(TextureWidget& picture, const std::string& cID, const std::string& sID) {
    if (!ResourceController::Instance) return;
    picture.SetTexture(ResourceController::Instance->GetCharIcon(cID, sID));
    picture.UseNaturalSize();
}
