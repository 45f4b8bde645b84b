/*
 * Compares the current time with two due times from the player's record and keeps a flag for each.
 * OnFrame raises the flags as time passes and recomputes them when the record gets a new due time;
 * Check does so on request, once the time service has answered. Subclasses supply DueTime and are
 * told the state through RaiseCached.
 */
#include "game/model/economy/DailyTimer.h"

#include "engine/data/Binder.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/TimeController.h"

void DailyTimer::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(i_rewardHour);
    FIELD(b_cachedFirstWin);
    binder.Method("CheckAll", this, &DailyTimer::CheckAll);
    binder.Method("GetNextDailyRewardTime", this, &DailyTimer::GetNextDailyRewardTime);
}

void DailyTimer::OnFrame() {
    // Paying a reward moves the stored time, which clears the flag here without a call from the
    // payer.
    if (DueTime() != d_cachedDue) RefreshDue();
    if (PlayerData::Instance().d_firstWin != d_cachedFirstWin) CheckFirstWin();
    if (!TimeController::Instance || !TimeController::Instance->b_isAvailable) return;

    const double now = TimeController::d_currentTime();
    if (now > d_cachedDue) {
        b_isDue = true;
        RaiseCached(true);
    }
    if (now > d_cachedFirstWin) b_cachedFirstWin = true;
}

void DailyTimer::Check(std::function<void(bool)> check) {
    // Kept after the answer, so each later CheckDue reports to it too.
    callback = std::move(check);
    if (!TimeController::Instance) return;
    // The component may be gone when the answer comes, so self is tested.
    TimeController::Instance->Request([self = Ref(this)] {
        if (self) self->CheckAll();
    });
}

void DailyTimer::CheckAll() {
    CheckDue();
    CheckFirstWin();
}

void DailyTimer::RefreshAll() {
    RefreshDue();
    RefreshFirstWin();
}

// --- the daily reward

void DailyTimer::CheckDue() {
    RefreshDue();
    b_isDue = TimeController::d_currentTime() > d_cachedDue;
    if (b_isDue) RaiseCached(true);
    if (callback) callback(b_isDue);
}

void DailyTimer::RefreshDue() {
    b_isDue = false;
    d_cachedDue = DueTime();
    RaiseCached(false);
}

double DailyTimer::GetNextDailyRewardTime() const {
    const DateTime now = TimeController::currentTime();
    DateTime noon = now.Date();
    // With hour 12, 11:59 gives today's noon and 12:00 already tomorrow's.
    if (now.i_hour >= i_rewardHour) ++noon.i_day;
    noon.i_hour = i_rewardHour;
    return noon.LocalToUnix();
}

// --- the first victory of the day

void DailyTimer::CheckFirstWin() {
    RefreshFirstWin();
    b_cachedFirstWin = TimeController::d_currentTime() > d_cachedFirstWin;
}

void DailyTimer::RefreshFirstWin() {
    b_cachedFirstWin = false;
    d_cachedFirstWin = PlayerData::Instance().d_firstWin;
}

double DailyTimer::GetNextFirstWinTime() { return TimeController::d_currentTime() + PlayerData::FIRST_WIN_INTERVAL; }
