/*
 * Refills the free count once the time in d_dailyUfoTime has passed. DailyTimer sets the flag, the
 * routine Catch waits for it, and RefreshUfoStatus fills the count, moves the due time and clears
 * the flag for the next round. The count lives in Preferences, the due time in the player's
 * record.
 */
#include "game/model/economy/DailyUfoController.h"

#include "engine/data/Preferences.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"

REGISTER_COMPONENT(DailyUfoController);

namespace {
constexpr const char *COUNT_KEY = "DAILYUFO", *MARKER_KEY = "UFOTIMESTR";
}

void DailyUfoController::OnFirstFrame() {
    DailyTimer::OnFirstFrame();
    StartRoutine(Catch(), "Catch");
}

void DailyUfoController::OnDestroy() { Instance.Forget(this); }

double DailyUfoController::DueTime() const { return PlayerData::Instance().d_dailyUfoTime; }

void DailyUfoController::RaiseCached(bool isDue) {
    if (OnDailyUfoCached) OnDailyUfoCached(isDue);
}

Routine DailyUfoController::Catch() {
    // A flag set during these seconds stays set, so the refill follows right after them.
    co_await Seconds{2};
    while (true) {
        co_await Until{[this] { return b_cachedDailyUfo(); }};
        RefreshUfoStatus();
    }
}

void DailyUfoController::RefreshUfoStatus() {
    FillUfoFreeCount();
    PlayerData::Instance().d_dailyUfoTime = GetNextDailyRewardTime();
    // Clears the flag at once; otherwise the loop in Catch would find it still set and refill
    // again.
    RefreshDailyUfo();
    PlayerData::SaveAndWrite();
}

int DailyUfoController::GetDailyUfoCount() { return Preferences::Int(COUNT_KEY); }

void DailyUfoController::DecreaseTodayCount(int dailyUfoTimes) { Preferences::SetInt(COUNT_KEY, dailyUfoTimes); }

void DailyUfoController::FillUfoFreeCount() {
    Preferences::SetText(MARKER_KEY, MARKER_KEY);
    Preferences::SetInt(COUNT_KEY, GameSettings::Instance().config.i_ufo_free);
}

void DailyUfoController::CleanUfoFreeCount() { Preferences::SetText(MARKER_KEY, ""); }
