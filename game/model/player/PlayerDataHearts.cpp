/*
 * Takes and grants hearts and computes their refill from one stored due time. ConsumeHeart starts
 * the refill, UpdateHeartCount adds one heart when it is due, and CalcHeartOnResume adds several
 * after an absence. Both pass through GainHeart or HeartFullRightNow, which save the record.
 */
#include "engine/base/Log.h"
#include "engine/data/Checked.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/VantorController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/shell/Utils.h"

// While d_nextHeartTime is set, a refill is running: from the first missing heart until all are back.

namespace {
constexpr double NO_REFILL = -1;
}

int PlayerDataController::GainHeart(int count, bool forceRefreshUI) {
    if (count < 0) return data.i_heartCount;

    PlayerData::AddClamped(data.i_heartCount, count);
    if (isHeartFull()) data.d_nextHeartTime = NO_REFILL;
    PlayerData::Save();
    if (forceRefreshUI) OnHeartsChanged();
    return data.i_heartCount;
}

int PlayerDataController::ConsumeHeart(int consumeCount, bool forceRefreshUI) {
    if (consumeCount < 0) return data.i_heartCount;

    const bool isTooMuch = consumeCount > data.i_heartCount;
    // Taking more hearts than there are leaves 0 and notifies listeners even without
    // forceRefreshUI.
    data.i_heartCount = isTooMuch ? 0 : data.i_heartCount - consumeCount;
    // A running refill keeps its due time. With 1800 seconds per heart, losing one at 0 and
    // another at 600 still brings the next heart at 1800.
    if (!isHeartFull() && data.d_nextHeartTime < 0) {
        data.d_nextHeartTime = TimeController::d_currentTime() + static_cast<double>(GetConfigTimeForOneHeart());
    }
    PlayerData::Save();
    if (forceRefreshUI || isTooMuch) OnHeartsChanged();
    return data.i_heartCount;
}

void PlayerDataController::HeartFullRightNow() {
    data.i_heartCount = GetConfigMaxHeartCount();
    PlayerData::Save();
    OnHeartsChanged();
}

void PlayerDataController::UpdateHeartCount() {
    const double now = TimeController::d_currentTime();
    if (isHeartFull()) {
        if (data.d_nextHeartTime > now) OnHeartsChanged();
        return;
    }
    data.d_nextHeartTime =
        Checked::ClampDue(data.d_nextHeartTime, now, static_cast<double>(GetConfigTimeForOneHeart()));
    if (b_areHeartsPending || data.d_nextHeartTime < 0 || now < data.d_nextHeartTime) return;

    // Must precede GainHeart, which saves the new time, or replaces it with NO_REFILL if this
    // heart was the last one missing.
    data.d_nextHeartTime = now + static_cast<double>(GetConfigTimeForOneHeart());
    GainHeart(1, true);
    VantorController::ReportHeartRecover(1);
}

void PlayerDataController::CalcHeartOnResume() {
    b_areHeartsPending = false;
    const double now = TimeController::d_currentTime();
    if (isHeartFull() || data.d_nextHeartTime < 0 || now < data.d_nextHeartTime) return;

    const int64_t interval = GetConfigTimeForOneHeart();
    // The first heart was due at d_nextHeartTime, hence the + 1. If that was 4000 seconds ago at
    // 1800 seconds per heart, 4000 / 1800 + 1 = 3 hearts are due.
    const int64_t due = static_cast<int64_t>(now - data.d_nextHeartTime) / interval + 1;
    // Limited before the conversion, so that a very long absence can't overflow the int.
    const int count = static_cast<int>(std::min<int64_t>(due, GetConfigMaxHeartCount()));
    if (data.i_heartCount + count >= GetConfigMaxHeartCount()) {
        // HeartFullRightNow doesn't end the refill itself but saves the record, so the time must
        // be reset first.
        data.d_nextHeartTime = NO_REFILL;
        HeartFullRightNow();
        return;
    }
    data.d_nextHeartTime = now + static_cast<double>(interval);
    GainHeart(count, true);
    VantorController::ReportHeartRecover(count);
}

Routine PlayerDataController::DelayCalcHeartOnResume(float delay) {
    Log::Info("hearts: updating in {} s", delay);
    co_await Seconds{delay};
    CalcHeartOnResume();
}

int64_t PlayerDataController::GetNextHeartInterval() const {
    if (data.d_nextHeartTime < 0) return 0;
    return static_cast<int64_t>(data.d_nextHeartTime - TimeController::d_currentTime());
}

std::string PlayerDataController::GetNextHeartIntervalFormat() const {
    return Tarvik::Utils::TimeSpanToMinString(GetNextHeartInterval());
}
