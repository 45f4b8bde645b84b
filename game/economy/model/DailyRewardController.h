#pragma once

// The daily gem reward. None falls due yet.
class DailyRewardController {
public:
    static constexpr bool b_cachedDailyReward = false;  // one is due
};
