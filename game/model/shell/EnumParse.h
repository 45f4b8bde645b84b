#pragma once

#include "engine/data/Format.h"
#include "game/model/world/WorldMapKinds.h"
#include "game/records/AdMediationProfile.h"
#include "game/records/CPData.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <string_view>

// Parses enumeration values from their exact name or number, with optional surrounding spaces. Throws
// std::invalid_argument for anything else.
struct EnumParse {
    template <class Enum>
    static Enum Parse(std::string_view text) {
        constexpr auto names = NamesOf(Enum{});
        text = ::Parse::Trim(text);
        const auto found = std::ranges::find(names, text);
        const int number =
            found != names.end() ? static_cast<int>(found - names.begin()) : ::Parse::Int(text).value_or(-1);
        if (number >= 0 && number < static_cast<int>(names.size())) return static_cast<Enum>(number);
        throw std::invalid_argument("'" + std::string(text) + "' isn't a value of the enumeration");
    }

    static CPType ParseCPType(std::string_view text) { return Parse<CPType>(text); }
    static CPBadgeType ParseCPBadgeType(std::string_view text) { return Parse<CPBadgeType>(text); }
    static CPPanelType ParseCPPanelType(std::string_view text) { return Parse<CPPanelType>(text); }
    static AdNetworkType ParseAdNetworkType(std::string_view text) { return Parse<AdNetworkType>(text); }
};

// Conversions between the enumerations of the world map and their names in its data.
struct EnumsExtensions {
    static std::string WorldMap_ToString(GeoEffectType type);  // "renew"; empty for no effect
    static std::string WorldMap_ToString(WorldMapReward reward);
    static GeoEffectType WorldMap_ToGeoEffectType(std::string_view text);  // case-insensitive
};
