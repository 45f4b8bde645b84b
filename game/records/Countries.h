#pragma once

#include <algorithm>
#include <array>
#include <cctype>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// The countries, one row each: here and nowhere else they are listed. Whoever wants them in another order, or has a
// number or a colour of his own for them, has a column.
struct Country {
    const char* code;    // names its scene and its pictures, and lies in saved games
    int mapPlace;        // on the world map
    int toolPlace;       // of tools that fill at the same second, the one from the lowest is told first
    uint32_t postStamp;  // colour
    uint32_t meadow;     // colour beside the road of stages

    static const Country* Find(std::string_view code);
    static int NumberOf(std::string_view code);  // in reports: from 1 in this order, 0 for none
    static std::vector<std::string> Codes();
    static std::string KeyOf(std::string_view code);  // in the names of texts and sprites: "us"
};

// In the order of their cards.
inline constexpr std::array<Country, 6> COUNTRIES{{
    {"US", 1, 6, 0x3FA7DC, 0xF3D6A0},
    {"RU", 2, 3, 0x2E7E8F, 0xE6EFF6},
    {"UK", 3, 4, 0xB23A48, 0xA8D088},
    {"HK", 5, 2, 0xE0605E, 0xA5DAD8},
    {"FR", 4, 5, 0x8A72C9, 0xD5C5EC},
    {"CN", 6, 1, 0xE2A23A, 0xB5D8BC},
}};

// Their codes by a column that counts from 1.
constexpr auto CodesBy(int Country::*place) {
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
