#pragma once

#include "game/model/economy/DailyTimer.h"

// Checks whether the daily gem reward is due. The code that pays it sets d_dailyReward to the next noon.
class DailyRewardController : public DailyTimer {
public:
    static inline Ref<DailyRewardController> Instance;
    std::function<void(bool isDue)> OnDailyRewardCached;  // called in each frame while a reward is due

    bool b_cachedDailyReward() const { return b_isDue; }
    void CheckDailyReward() { CheckDue(); }
    void RefreshDailyReward() { RefreshDue(); }

    void OnCreate() override { Instance = this; }
    void OnDestroy() override;

protected:
    double DueTime() const override;
    void RaiseCached(bool isDue) override;
};
