#pragma once

#include "game/records/KeshGameAchi1Reward.h"

#include <vector>

class Binder;

// The eight prizes behind the windows, and which of them were won. Kept among the preferences: it outlives
// the program. Whatever was stored is whole once it is loaded, with a prize left to win.
struct RewardsData {
    std::vector<KeshGameAchi1Reward> rewards;  // window by window
    std::vector<bool> gets;                    // won
    int settingsType = 0;                      // the row of the table that they came from, for reports

    static RewardsData Load();
    void Save() const;
    void Refresh();  // eight new ones
    bool NeedRefresh() const;

    std::vector<int> NotGetIndex() const;  // windows with a prize, ascending

    void Bind(Binder& binder);
};
