#pragma once

#include "game/records/KeshGameAchi1Reward.h"

#include <vector>

class Binder;

// The eight prizes behind the windows, and which of them were won. Saved in the preferences. After loading, the data is
// always valid, with at least one prize left.
struct RewardsData {
    std::vector<KeshGameAchi1Reward> rewards;  // by window
    std::vector<bool> gets;                    // won
    int settingsType = 0;                      // number of the configured row, for reports

    static RewardsData Load();
    void Save() const;
    void Refresh();  // creates eight new prizes
    bool NeedRefresh() const;

    std::vector<int> NotGetIndex() const;  // windows whose prize hasn't been won, in ascending order

    void Bind(Binder& binder);
};
