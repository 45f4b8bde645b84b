#include "game/rules/MatchPlayers.h"

#include "engine/data/Json.h"
#include "game/records/Chars.h"
#include "game/rules/tuning/DebugSettings.h"

#include <cmath>

namespace {

constexpr int MAX_COUNT = 1000;   // bombs that a player can make in a match, and points that charge a skill
constexpr size_t MAX_TEXT = 100;  // bytes of a name, and of a skin's

}  // namespace

bool MatchPlayers::IsValid(const PlayerState& player) {
    const bool isTheme = std::ranges::find(CHARACTERS, player.s_theme, &Character::country) != CHARACTERS.end();
    return Character::Find(player.s_cID) && isTheme && !player.s_uID.empty() && IsBetween(player.i_index, 0, SEATS) &&
           IsBetween(player.i_cLvl, 1, 3) && IsBetween(player.i_place, 0, SEATS) && player.l_passes.empty() &&
           IsBetween(player.i_bombs, 0, MAX_COUNT) && IsBetween(player.i_mirelle_charge, 0, MAX_COUNT) &&
           std::isfinite(player.f_finish) && player.f_finish >= 0 &&
           IsBetween(player.f_idleTimer, 0, DebugSettings::Instance().f_surv_idle2building + 1) &&
           std::max(player.s_name.size(), player.s_sID.size()) <= MAX_TEXT;
}

std::optional<PlayerState> MatchPlayers::Read(std::string_view text, std::string_view uID) {
    std::optional<PlayerState> player = Json::ReadForeign<PlayerState>(text);
    return player && player->s_uID == uID && IsValid(*player) ? player : std::nullopt;
}

std::optional<MatchPlayers::Seats> MatchPlayers::ReadSeats(std::string_view text) {
    const auto list = Json::ReadForeign<std::vector<PlayerEntry>>(text);
    if (!list) return {};
    Seats seats;
    for (const PlayerEntry& entry : *list) {
        const bool isSeated =
            std::ranges::any_of(seats, [&](const auto& other) { return other.second == entry.s_uID; });
        if (!IsBetween(entry.i_ID, 1, SEATS) || entry.s_uID.empty() || isSeated) return {};
        if (!seats.emplace(entry.i_ID, entry.s_uID).second) return {};
    }
    return seats;
}

std::string MatchPlayers::WriteSeats(const Seats& seats) {
    std::vector<PlayerEntry> list;
    for (const auto& [number, uID] : seats) list.push_back({number, uID});
    return Json::Write(list);
}
