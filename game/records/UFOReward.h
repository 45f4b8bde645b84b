#pragma once

#include <array>
#include <string_view>

// Every kind of reward in the game. Numbers and names are stored: never change them.
enum class UFOReward {
    gem_30,
    gem_40,
    gem_50,
    Remove,
    Rewind,
    Renew,
    Upgrade,  // tools that can be kept
    Swap,     // used at once
    gem2_3m,  // double gems for three minutes
    gem_500,
    gem_800,
    gem_1200,
    gem_1000,
    gem_1500,
    gem_2000,
    gem2_10m,
    gem2_20m,
    gem2_30m,
    Shuffle,  // used at once
};

constexpr std::array<std::string_view, 19> NamesOf(UFOReward) {
    return {"gem_30",   "gem_40",   "gem_50",   "Remove",   "Rewind",   "Renew",    "Upgrade",
            "Swap",     "gem2_3m",  "gem_500",  "gem_800",  "gem_1200", "gem_1000", "gem_1500",
            "gem_2000", "gem2_10m", "gem2_20m", "gem2_30m", "Shuffle"};
}
