#pragma once

#include <string_view>
#include <vector>

// Configuration of the saucer's wheel. Slot texts and prizes use the same numbers, so that players get what they were
// shown.
struct WheelSettings {
    static inline std::vector<float> gemsFromRemote{500, 800, 1200};  // amounts of gem_500, gem_800 and gem_1200
    static inline std::vector<int> realItemchancesFromRemote{0, 0, 0, 5, 5, 5, 4, 3, 3, 1};  // by index in the list
    static inline std::vector<float> specialItemChancesFromRemote{0, 7, 7};  // for a full board: Renew, unused, Swap
    static inline std::vector<float> timeSecFromRemote{10, 20};              // minutes of gem2_10m and gem2_20m

    // Only complete lists replace the current ones. Returns whether the chances have changed.
    static bool FetchWheelConfiguration();
};
