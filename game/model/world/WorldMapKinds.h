#pragma once

#include "engine/base/Enums.h"

// What a building of the world map yields, and the corresponding effect on the globe. The two enumerations are ordered
// differently.
enum class WorldMapReward { Diamond, Renew, Upgrade, Remove, Rewind, Ticket };
enum class GeoEffectType { Diamond, Remove, Reconstruct, Upgrade, Rewind, Ticket, NoEffect };

constexpr EnumNames<WorldMapReward> NamesOf(WorldMapReward) {
    return {"Diamond", "Renew", "Upgrade", "Remove", "Rewind", "Ticket"};
}
constexpr EnumNames<GeoEffectType> NamesOf(GeoEffectType) {
    return {"Diamond", "Remove", "Reconstruct", "Upgrade", "Rewind", "Ticket", "NoEffect"};
}
