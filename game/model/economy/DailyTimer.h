#pragma once

#include "engine/scene/Component.h"

#include <functional>

// When something that comes once a day is due: at noon of the player's own day. Beside it, when the first
// victory of a match pays again. Nothing falls due before the time service has answered.
class DailyTimer : public Component {
public:
    int i_rewardHour = 12;
    bool b_cachedFirstWin = false;  // it pays

    void Check(std::function<void(bool isDue)> check);  // asks the time service first
    void CheckAll();
    void RefreshAll();
    void CheckFirstWin();
    void RefreshFirstWin();
    // Unix seconds.
    double GetNextDailyRewardTime() const;                    // the next noon
    static double GetNextFirstWinTime();                      // in eight hours
    double FirstWinTime() const { return d_cachedFirstWin; }  // when the present one is due

    void OnFirstFrame() override { RefreshAll(); }
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    virtual double DueTime() const = 0;  // as the player's record holds it
    virtual void RaiseCached(bool isDue) = 0;
    void CheckDue();
    void RefreshDue();

    bool b_isDue = false;

private:
    std::function<void(bool)> callback;
    double d_cachedDue = 0;  // what the flags were made from
    double d_cachedFirstWin = 0;
};
