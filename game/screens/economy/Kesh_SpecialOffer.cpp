/*
 * Grants a pack of tools whose counts come from a configuration text. GrantPack parses the whole
 * text first and changes the player data only if that succeeds, then sets a preference and saves.
 * It doesn't look for an earlier grant: a second call adds the tools again, so the caller has to
 * check ownership first.
 */
#include "game/screens/economy/Kesh_SpecialOffer.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerData.h"

#include <array>
#include <optional>
#include <vector>

namespace {

using Counts = std::array<int, 4>;  // rewind, remove, renew, upgrade

// Format: "(1,3)|(2,3)|(3,1)|(4,1)", four pairs of tool and count.
std::optional<Counts> ReadCounts(const std::string& text) {
    const std::vector<std::string_view> groups = Parse::Split(text, '|');
    if (groups.size() != 4) return std::nullopt;
    Counts counts{};
    for (const std::string_view written : groups) {
        std::string group(written);
        std::erase_if(group, [](char letter) { return letter == '(' || letter == ')'; });
        const std::vector<std::string_view> parts = Parse::Split(group, ',');
        if (parts.size() < 2) return std::nullopt;
        const auto tool = Parse::Int(parts[0]), count = Parse::Int(parts[1]);
        if (!tool || !count || *tool < 1 || *tool > 4) return std::nullopt;
        // A tool listed twice adds up, and one that isn't listed stays at 0:
        // "(1,3)|(1,2)|(3,1)|(4,1)" gives 5, 0, 1, 1.
        PlayerData::AddClamped(counts[static_cast<size_t>(*tool - 1)], *count);
    }
    return counts;
}

}  // namespace

std::string Kesh_SpecialOffer::Config() { return DraveloData::getConfig("special_offer"); }

bool Kesh_SpecialOffer::GrantPack() {
    const std::string config = Config();
    const std::optional<Counts> counts = ReadCounts(config);
    if (!Ensure(counts, "config error:{}", config)) return false;

    PlayerData& player = PlayerData::Instance();
    // Has to keep the order of Counts, where tool 1 is rewind at index 0.
    const std::array owned{&player.rewind_count, &player.remove_count, &player.renew_count, &player.upgrade_count};
    for (size_t i = 0; i < owned.size(); ++i) PlayerData::AddClamped(*owned[i], (*counts)[i]);
    Preferences::SetInt("Kesh_SpecialOffer", 1);
    PlayerData::SaveAndWrite();
    return true;
}
