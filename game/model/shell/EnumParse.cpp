#include "game/model/shell/EnumParse.h"

namespace {

constexpr EnumNames<GeoEffectType> EFFECTS{"diamond", "remove", "renew", "upgrade", "rewind", "ticket", ""};
constexpr EnumNames<WorldMapReward> REWARDS{"diamond", "renew", "upgrade", "remove", "rewind", "ticket"};

}  // namespace

std::string EnumsExtensions::WorldMap_ToString(GeoEffectType type) { return std::string(EFFECTS[type]); }
std::string EnumsExtensions::WorldMap_ToString(WorldMapReward reward) { return std::string(REWARDS[reward]); }

GeoEffectType EnumsExtensions::WorldMap_ToGeoEffectType(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower) {
        if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    }
    const auto found = std::ranges::find(EFFECTS, lower);
    return found == EFFECTS.end() ? GeoEffectType::NoEffect : static_cast<GeoEffectType>(found - EFFECTS.begin());
}
