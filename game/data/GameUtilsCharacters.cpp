/*
 * Translates character ids to indices and skins, and decides who is locked. IsCharOwned asks the
 * player's data alone; IsCharLocked also asks whether the running edition, known by its bundle id,
 * locks the character.
 */
#include "game/data/GameUtils.h"
#include "game/data/PlayerData.h"
#include "game/data/tuning/GameSettings.h"
#include "game/multiplayer/ghosts/Chars.h"
#include "game/shell/PlatformSettings.h"

namespace {
constexpr std::array<std::string_view, 4> FIRST_FOUR{Chars::hathren, Chars::quiller, Chars::mirelle, Chars::renkin};
}

int GameUtils::cID2Index(std::string_view characterID) {
    const auto found = std::ranges::find(FIRST_FOUR, characterID);
    return found == FIRST_FOUR.end() ? 0 : static_cast<int>(found - FIRST_FOUR.begin());
}

std::string GameUtils::Index2CID(int index) {
    // The remainder of a negative index is zero or negative, so max turns it into the first
    // character: 5 gives 1, -1 gives 0.
    return std::string(FIRST_FOUR[static_cast<size_t>(std::max(index % 4, 0))]);
}

std::string GameUtils::DefaultSkin(std::string_view characterID) {
    std::string skin(characterID);
    // Replaces each 'c' in the id, not just the leading one, so this suits ids like "c1".
    std::replace(skin.begin(), skin.end(), 'c', 's');
    return skin + "_1";
}

std::string GameUtils::GameID(std::string_view bundleID) {
    return std::string(bundleID.substr(bundleID.rfind('.') + 1));  // npos + 1 is the beginning
}

std::string GameUtils::GameID() { return GameID(PlatformSettings::GetCurrentPlatformInfo()->bundleID); }

bool GameUtils::IsCharLocked(std::string_view characterID) {
    return !IsCharOwned(characterID) || GameSettings::Instance().IsCharLockedByGameID(characterID, GameID());
}

bool GameUtils::IsCharOwned(std::string_view characterID) { return !PlayerData::Instance().IsCharLocked(characterID); }
