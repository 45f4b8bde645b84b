#include "game/model/shell/EnumParse.h"

namespace {

constexpr std::array<std::string_view, 6> EFFECTS{"diamond", "remove", "renew", "upgrade", "rewind", "ticket"};
constexpr std::array<std::string_view, 6> REWARDS{"diamond", "renew", "upgrade", "remove", "rewind", "ticket"};

std::string WordOf(const std::array<std::string_view, 6>& words, int number) {
    return number >= 0 && number < 6 ? std::string(words[static_cast<size_t>(number)]) : "";
}

}  // namespace

std::string EnumsExtensions::WorldMap_ToString(GeoEffectType type) { return WordOf(EFFECTS, static_cast<int>(type)); }

std::string EnumsExtensions::WorldMap_ToString(WorldMapReward reward) {
    return WordOf(REWARDS, static_cast<int>(reward));
}

GeoEffectType EnumsExtensions::WorldMap_ToGeoEffectType(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower) {
        if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    }
    // An unknown word gives the index after the last one: NoEffect.
    return static_cast<GeoEffectType>(std::ranges::find(EFFECTS, lower) - EFFECTS.begin());
}
