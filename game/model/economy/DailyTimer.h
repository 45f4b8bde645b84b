#pragma once

#include "engine/scene/Component.h"

#include <functional>

// Base of the daily rewards, which become due at noon, local time. Also tracks when the bonus for the first victory in
// a match is due again. Nothing becomes due before the time service has answered.
class DailyTimer : public Component {
public:
    int i_rewardHour = 12;
    bool b_cachedFirstWin = false;  // the next victory earns the bonus

    void Check(std::function<void(bool isDue)> check);  // queries the time service first
    void CheckAll();
    void RefreshAll();
    void CheckFirstWin();
    void RefreshFirstWin();
    // Unix seconds.
    double GetNextDailyRewardTime() const;                    // the next noon
    static double GetNextFirstWinTime();                      // eight hours from now
    double FirstWinTime() const { return d_cachedFirstWin; }  // when the current one is due

    void OnFirstFrame() override { RefreshAll(); }
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    virtual double DueTime() const = 0;  // as stored in the player's record
    virtual void RaiseCached(bool isDue) = 0;
    void CheckDue();
    void RefreshDue();

    bool b_isDue = false;

private:
    std::function<void(bool)> callback;
    double d_cachedDue = 0;  // values from which the flags were computed
    double d_cachedFirstWin = 0;
};
