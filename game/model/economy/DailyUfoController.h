#pragma once

#include "engine/scene/Routine.h"
#include "engine/scene/VisibleInstance.h"
#include "game/model/economy/DailyTimer.h"

// The free saucers of each day. When due, they are reset to the daily number, not added to it; never within the first
// two seconds of a scene.
class DailyUfoController : public DailyTimer {
public:
    static inline VisibleInstance<DailyUfoController> Instance;
    std::function<void(bool isDue)> OnDailyUfoCached;  // called in each frame while they are due

    bool b_cachedDailyUfo() const { return b_isDue; }
    void CheckDailyUfo() { CheckDue(); }
    void RefreshDailyUfo() { RefreshDue(); }

    static int GetDailyUfoCount();  // left today
    static bool IsDailyUfoRunOff() { return GetDailyUfoCount() < 1; }
    static void DecreaseTodayCount(int dailyUfoTimes);  // sets the number left today
    static void FillUfoFreeCount();
    static void CleanUfoFreeCount();
    void RefreshUfoStatus();

    void OnCreate() override { Instance = this; }
    void OnFirstFrame() override;
    void OnDestroy() override;

protected:
    double DueTime() const override;
    void RaiseCached(bool isDue) override;

private:
    Routine Catch();
};
