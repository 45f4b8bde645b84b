#pragma once

#include "game/model/economy/DailyTimer.h"

// The daily gem reward: whether one is due. Whoever takes it sets d_dailyReward to the next noon.
class DailyRewardController : public DailyTimer {
public:
    static inline Ref<DailyRewardController> Instance;
    std::function<void(bool isDue)> OnDailyRewardCached;  // each frame while one is due

    bool b_cachedDailyReward() const { return b_isDue; }
    void CheckDailyReward() { CheckDue(); }
    void RefreshDailyReward() { RefreshDue(); }

    void OnCreate() override { Instance = this; }
    void OnDestroy() override;

protected:
    double DueTime() const override;
    void RaiseCached(bool isDue) override;
};
