#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

// The skills of the characters: their codes, and one that was used.
struct Skill {
    static constexpr const char* renkin = "rnk";
    static constexpr const char* quiller = "qlr";        // turns the others' swipes round
    static constexpr const char* quiller_self = "qlrs";  // runs meanwhile on who cast it
    static constexpr const char* hathren = "hth";
    static constexpr const char* mirelle = "mrl";
    static constexpr const char* lunard = "lnd";
    static constexpr const char* baszel = "bzl";
    static constexpr const char* tolvaro = "tvo";  // the rocket

    std::string ID;
    int lvl = 1;

    // As numbers, for matches: 1 to 8, and 0 or an empty text for what is no skill.
    static int ToIndex(std::string_view code) {
        const auto found = std::ranges::find(CODES, code);
        return found == CODES.end() ? 0 : static_cast<int>(found - CODES.begin()) + 1;
    }
    static std::string ToID(int index) {
        return index < 1 || index > static_cast<int>(CODES.size()) ? std::string()
                                                                   : std::string(CODES[static_cast<size_t>(index - 1)]);
    }

private:
    static constexpr std::array<std::string_view, 8> CODES{renkin,  quiller, quiller_self, hathren,
                                                           mirelle, lunard,  baszel,       tolvaro};
};
