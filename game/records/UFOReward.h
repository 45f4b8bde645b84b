#pragma once

#include "engine/base/Enums.h"

#include <optional>
#include <string_view>

// All types of rewards. Numbers and names are saved: never change them.
enum class UFOReward {
    gem_30,
    gem_40,
    gem_50,
    Remove,
    Rewind,
    Renew,
    Upgrade,  // tools that go into the inventory
    Swap,     // used immediately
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
    Shuffle,  // used immediately
};

constexpr EnumNames<UFOReward> NamesOf(UFOReward) {
    return {"gem_30",   "gem_40",   "gem_50",   "Remove",   "Rewind",   "Renew",    "Upgrade",
            "Swap",     "gem2_3m",  "gem_500",  "gem_800",  "gem_1200", "gem_1000", "gem_1500",
            "gem_2000", "gem2_10m", "gem2_20m", "gem2_30m", "Shuffle"};
}

// Finds the type by its exact name.
constexpr std::optional<UFOReward> ParseUFOReward(std::string_view name) {
    constexpr auto NAMES = NamesOf(UFOReward{});
    for (size_t i = 0; i < NAMES.size(); ++i) {
        if (NAMES[i] == name) return static_cast<UFOReward>(i);
    }
    return std::nullopt;
}

// A segment of a wheel.
struct UFORewardChance {
    UFOReward reward = UFOReward::gem_30;
    float chance_show = 0;  // its share of the wheel's circumference
    int chance_real = 0;    // its weight in the draw

    std::string_view ToString() const { return NamesOf(reward)[reward]; }
};
