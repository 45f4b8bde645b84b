// Reminders while the game isn't running, and the player's return.
#include "engine/data/Texts.h"
#include "engine/platform/Reminders.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/NotificationController.h"
#include "game/model/shell/TimeController.h"
#include "game/screens/root/UIController.h"

namespace {

// If several are due at once, only the one with the lowest number is shown.
enum Id { DAILY = 2, AWAY_7_DAYS, AWAY_15_DAYS, AWAY_30_DAYS, COLLECT, STORE, ALL_STORES, ENERGY, WIN_BONUS };

constexpr double DAY_SECONDS = 86400;

// Ignores times in the past and events that never happen.
void Remind(Id id, const char* text, double seconds) {
    if (seconds <= 0) return;
    NotificationController::Instance->setNotification(static_cast<int>(std::min(seconds, 365 * DAY_SECONDS)),
                                                      Texts::Get("game_name"), Texts::Get(text), "", id);
}

// Until the last of the player's characters has full energy.
double TimeToFullEnergy(const PlayerData& player, double now) {
    const int most = GameSettings::Instance().GetMaxCharEnergy();
    const double one = GameSettings::Instance().GetCharEnergyRefreshTime();
    double longest = 0;
    for (const CharData& character : player.l_charData) {
        if (character.b_locked || character.i_energyLeft >= most) continue;
        longest = std::max(longest, character.d_energyRefresh - now + (most - 1 - character.i_energyLeft) * one);
    }
    return longest;
}

}  // namespace

void UIController::SetNotifications() {
    if (!NotificationController::Instance) return;
    PlayerData& player = PlayerData::Instance();
    const double now = TimeController::d_currentTime();
    const bool isPlayerHere = AdsController::b_showingAds_inc || AdsController::b_showingAds_int;
    Reminders::SetNotificationsEnabled(player.b_notif && !isPlayerHere);
    if (player.b_notif) {
        NotificationController::Instance->registerNotification();
        Remind(DAILY, "daily_notification", player.d_dailyReward - now);
    }
    Remind(AWAY_7_DAYS, "long_time_no_login_notification", 7 * DAY_SECONDS);
    Remind(AWAY_15_DAYS, "long_time_no_login_notification", 15 * DAY_SECONDS);
    Remind(AWAY_30_DAYS, "long_time_no_login_notification", 30 * DAY_SECONDS);
    if (CountryBuildingData* buildings = player.countryBuildingData ? &*player.countryBuildingData : nullptr) {
        RemindOfBuildings(buildings->ShortestPropItemTime(), buildings->ShortestStoreTime(),
                          buildings->LongestStoreTime());
    }
    Remind(ENERGY, "notification_energyFull", TimeToFullEnergy(player, now));
    Remind(WIN_BONUS, "notification_winBonus", player.d_firstWin - now);
}

// One notification for all events in the same second.
void UIController::RemindOfBuildings(double collect, double store, double allStores) {
    const auto isApart = [](double one, double other) { return std::abs(one - other) > 1; };
    Remind(COLLECT, "3.1.0_collect", collect);
    if (isApart(collect, store)) Remind(STORE, "3.1.0_warehouse", store);
    if (isApart(collect, allStores) && isApart(store, allStores)) Remind(ALL_STORES, "3.1.0_full", allStores);
}

void UIController::OnPause(bool paused) {
    if (paused) return SetNotifications();
    if (NotificationController::Instance) NotificationController::Instance->detectAndCancelAllNotification();
    if (AdsController::CanShowIncentivizedAd()) {
        AdsController::incentiveAdClose = AdsController::hasReward = false;
        return;
    }
    if (showFinishWheelView)
        DealPauseAdsLogic([this] { NewGameOverPopup(); });
    else
        DealPauseAdsLogic({});
}
