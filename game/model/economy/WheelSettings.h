#pragma once

#include <string_view>
#include <vector>

// What the configuration says about the wheel of the saucer. The slots' texts and the prizes read the same
// numbers, so that nobody gets less than he saw.
struct WheelSettings {
    static inline std::vector<float> gemsFromRemote{500, 800, 1200};  // of gem_500, gem_800 and gem_1200
    static inline std::vector<int> realItemchancesFromRemote{0, 0, 0, 5, 5, 5, 4, 3, 3, 1};  // by place in the list
    static inline std::vector<float> specialItemChancesFromRemote{0, 7, 7};  // on a full board: Renew, -, Swap
    static inline std::vector<float> timeSecFromRemote{10, 20};              // minutes of gem2_10m and gem2_20m

    // Takes over whole lists only; else the old one stays. True: other chances hold.
    static bool FetchWheelConfiguration();
};
