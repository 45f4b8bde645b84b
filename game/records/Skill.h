#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

// Skill codes of the characters, and a used skill.
struct Skill {
    static constexpr const char* renkin = "rnk";
    static constexpr const char* quiller = "qlr";        // reverses the swipes of the other players
    static constexpr const char* quiller_self = "qlrs";  // shown meanwhile for the player who used it
    static constexpr const char* hathren = "hth";
    static constexpr const char* mirelle = "mrl";
    static constexpr const char* lunard = "lnd";
    static constexpr const char* baszel = "bzl";
    static constexpr const char* tolvaro = "tvo";  // rocket

    static constexpr int LEVEL = 1;  // of all characters' skills

    std::string ID;
    int lvl = 1;

    // Converts to the numbers used in matches, 1 to 8. 0 or an empty text: unknown skill.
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
