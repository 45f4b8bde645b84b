#pragma once

#include <algorithm>
#include <array>
#include <map>
#include <string>
#include <string_view>

// The countries of the world map, always in this order.
inline constexpr std::array<std::string_view, 6> COUNTRIES{"US", "RU", "UK", "FR", "HK", "CN"};

// Unknown codes come last.
struct CountryOrder {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const {
        const auto placeA = std::ranges::find(COUNTRIES, a), placeB = std::ranges::find(COUNTRIES, b);
        return placeA == placeB ? a < b : placeA < placeB;
    }
};

template <class T>
using ByCountry = std::map<std::string, T, CountryOrder>;
