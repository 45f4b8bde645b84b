#pragma once

#include <array>
#include <string_view>

// What a building of the world map yields, and the corresponding effect on the globe. The two enumerations are ordered
// differently.
enum class WorldMapReward { Diamond, Renew, Upgrade, Remove, Rewind, Ticket };
enum class GeoEffectType { Diamond, Remove, Reconstruct, Upgrade, Rewind, Ticket, NoEffect };

constexpr std::array<std::string_view, 6> NamesOf(WorldMapReward) {
    return {"Diamond", "Renew", "Upgrade", "Remove", "Rewind", "Ticket"};
}
constexpr std::array<std::string_view, 7> NamesOf(GeoEffectType) {
    return {"Diamond", "Remove", "Reconstruct", "Upgrade", "Rewind", "Ticket", "NoEffect"};
}
