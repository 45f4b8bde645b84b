/*
 * Derives the edition from the bundle ID and combines it with the player's data: a character is
 * locked if it isn't owned or if the settings lock it in this edition.
 */
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/PlatformSettings.h"

std::string GameUtils::GameID(std::string_view bundleID) {
    // "a.b.c" gives "c".
    return std::string(bundleID.substr(bundleID.rfind('.') + 1));  // without a dot: npos + 1 is 0
}

std::string GameUtils::GameID() { return GameID(PlatformSettings::GetCurrentPlatformInfo()->bundleID); }

bool GameUtils::IsCharLocked(std::string_view characterID) {
    return !IsCharOwned(characterID) || GameSettings::Instance().IsCharLockedByGameID(characterID, GameID());
}

bool GameUtils::IsCharOwned(std::string_view characterID) { return !PlayerData::Instance().IsCharLocked(characterID); }
