#pragma once

#include <algorithm>
#include <array>
#include <cctype>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// The only list of countries, one per row. Other orders and country-specific values are columns.
struct Country {
    const char* code;    // used in names of scenes and pictures, and in saved games
    int mapPlace;        // position on the world map
    int toolPlace;       // if tools of several countries are refilled at the same time, the lowest is reported first
    uint32_t postStamp;  // colour of the stamp on postcards
    uint32_t meadow;     // colour of the ground on the stage map

    static const Country* Find(std::string_view code);
    static int NumberOf(std::string_view code);  // number used in reports, starting at 1; 0: unknown
    static std::vector<std::string> Codes();
    static std::string KeyOf(std::string_view code);  // lower-case code for keys of texts and sprites: "us"
};

// In the order in which the player sees them.
inline constexpr std::array<Country, 6> COUNTRIES{{
    {"US", 1, 6, 0x3FA7DC, 0xF3D6A0},
    {"RU", 2, 3, 0x2E7E8F, 0xE6EFF6},
    {"UK", 3, 4, 0xB23A48, 0xA8D088},
    {"HK", 5, 2, 0xE0605E, 0xA5DAD8},
    {"FR", 4, 5, 0x8A72C9, 0xD5C5EC},
    {"CN", 6, 1, 0xE2A23A, 0xB5D8BC},
}};

// The codes sorted by a column that starts at 1.
constexpr auto CodesBy(int Country::* place) {
    std::array<std::string_view, COUNTRIES.size()> codes;
    for (const Country& country : COUNTRIES) codes.at(static_cast<size_t>(country.*place) - 1) = country.code;
    return codes;
}

inline const Country* Country::Find(std::string_view code) {
    const auto found = std::ranges::find(COUNTRIES, code, &Country::code);
    return found == COUNTRIES.end() ? nullptr : &*found;
}

inline int Country::NumberOf(std::string_view code) {
    const Country* country = Find(code);
    return country ? static_cast<int>(country - COUNTRIES.data()) + 1 : 0;
}

inline std::vector<std::string> Country::Codes() {
    std::vector<std::string> codes;
    for (const Country& country : COUNTRIES) codes.emplace_back(country.code);
    return codes;
}

inline std::string Country::KeyOf(std::string_view code) {
    std::string key(code);
    std::ranges::transform(key, key.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return key;
}
