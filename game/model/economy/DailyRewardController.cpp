/*
 * Ties DailyTimer to d_dailyReward in the player's record and passes its state to
 * OnDailyRewardCached.
 */
#include "game/model/economy/DailyRewardController.h"

#include "game/model/player/PlayerData.h"

REGISTER_COMPONENT(DailyRewardController);

void DailyRewardController::OnDestroy() {
    // A newer instance may have taken over already.
    if (Instance == this) Instance = nullptr;
}

double DailyRewardController::DueTime() const { return PlayerData::Instance().d_dailyReward; }

void DailyRewardController::RaiseCached(bool isDue) {
    if (OnDailyRewardCached) OnDailyRewardCached(isDue);
}
