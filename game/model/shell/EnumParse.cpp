#include "game/model/shell/EnumParse.h"

namespace {

constexpr EnumNames<GeoEffectType> EFFECT_NAMES{"diamond", "remove", "renew", "upgrade", "rewind", "ticket", ""};
constexpr EnumNames<WorldMapReward> REWARD_NAMES{"diamond", "renew", "upgrade", "remove", "rewind", "ticket"};

}  // namespace

std::string EnumsExtensions::WorldMap_ToString(GeoEffectType type) { return std::string(EFFECT_NAMES[type]); }
std::string EnumsExtensions::WorldMap_ToString(WorldMapReward reward) { return std::string(REWARD_NAMES[reward]); }

GeoEffectType EnumsExtensions::WorldMap_ToGeoEffectType(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower) {
        if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    }
    const auto found = std::ranges::find(EFFECT_NAMES, lower);
    return found == EFFECT_NAMES.end() ? GeoEffectType::NoEffect
                                       : static_cast<GeoEffectType>(found - EFFECT_NAMES.begin());
}
