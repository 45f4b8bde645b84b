#include "engine/data/Checked.h"
#include "engine/data/DateTime.h"
#include "game/model/player/LevelTables.h"
#include "game/model/player/PlayerData.h"

namespace {

constexpr double TICKS_PER_SECOND = 1e7;
constexpr double SECONDS_BEFORE_1970 = 62135596800;  // ticks count from the year 1

// Returns the next local midnight in ticks.
int64_t EndOfDay(double now) {
    return static_cast<int64_t>(
        (DateTime::Local(now).Date().UtcToUnix() + DateTime::SECONDS_PER_DAY + SECONDS_BEFORE_1970) * TICKS_PER_SECOND);
}

}  // namespace

bool PlayerData::RepairTimes(double now) {
    bool isChanged = false;
    const auto mend = [&isChanged](auto& time, auto right) {
        isChanged |= time != right;
        time = right;
    };
    // Daily rewards and the double-gems bonus: never more than a day ahead. The day when summer time ends has 25 hours.
    constexpr double MAX_DAY_SECONDS = DateTime::SECONDS_PER_DAY + 3600;
    for (double* due : {&d_dailyReward, &d_dailyUfoTime, &d_firstWin, &d_doubleCoin}) {
        mend(*due, Checked::ClampDue(*due, now, MAX_DAY_SECONDS));
    }
    mend(tickes_dailyDealsEndTime, std::min(tickes_dailyDealsEndTime, EndOfDay(now)));
    const double energy = LevelTables::Instance().GetCharEnergyRefreshTime();
    for (CharData& character : l_charData) {
        mend(character.d_energyRefresh, Checked::ClampDue(character.d_energyRefresh, now, energy));
    }
    // Start times: must not be in the future.
    for (double* past : {&d_creationTime, &d_askForRatingTime, &d_rec_bundle1_else, &d_rec_bundle2_bundle3,
                         &l_lastTrailThemeTime, &l_lastTrail5_5Time}) {
        mend(*past, Checked::ClampPast(*past, now));
    }
    if (!countryBuildingData) return isChanged;
    for (auto& [code, country] : countryBuildingData->countryBuildingDic) {
        for (BuildingInfo& building : country.buildingInfo) {
            mend(building.lastCollectTime, Checked::ClampPast(building.lastCollectTime, now));
        }
    }
    return isChanged;
}
