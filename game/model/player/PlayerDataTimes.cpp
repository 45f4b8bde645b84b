/*
 * Corrects stored times that can't be right at the given time, such as those left by a wrong
 * device clock. Due times are limited to one waiting period ahead, start times to the present. The
 * result tells the caller whether the record needs saving.
 */
#include "engine/data/Checked.h"
#include "engine/data/DateTime.h"
#include "game/model/player/LevelTables.h"
#include "game/model/player/PlayerData.h"

namespace {

// Returns the next local midnight.
int64_t EndOfDayTicks(double now) { return DateTime::Local(now).Date().Ticks() + DateTime::TICKS_PER_DAY; }

}  // namespace

bool PlayerData::RepairTimes(double now) {
    bool isChanged = false;
    // Compares before assigning and collects the result, so one changed time is enough to report a
    // change.
    const auto mend = [&isChanged](auto& time, auto right) {
        isChanged |= time != right;
        time = right;
    };
    // The day when summer time ends has 25 hours.
    constexpr double HOUR = 3600, MAX_DAY_SECONDS = DateTime::SECONDS_PER_DAY + HOUR;
    for (double* due : {&d_dailyReward, &d_dailyUfoTime}) mend(*due, Checked::ClampDue(*due, now, MAX_DAY_SECONDS));
    mend(d_firstWin, Checked::ClampDue(d_firstWin, now, FIRST_WIN_INTERVAL));
    mend(d_doubleCoin, Checked::ClampDue(d_doubleCoin, now, HOUR));  // its clock shows only minutes and seconds
    // Counted in ticks, not seconds, and limited from above only: a deal that has already ended
    // keeps its time.
    mend(tickes_dailyDealsEndTime, std::min(tickes_dailyDealsEndTime, EndOfDayTicks(now)));
    const double energy = LevelTables::Instance().GetCharEnergyRefreshTime();
    for (CharData& character : l_charData) {
        mend(character.d_energyRefresh, Checked::ClampDue(character.d_energyRefresh, now, energy));
    }
    // Start times: must not be in the future.
    for (double* past : {&d_creationTime, &d_askForRatingTime, &d_rec_bundle1_else, &d_rec_bundle2_bundle3,
                         &l_lastTrailThemeTime, &l_lastTrail5_5Time}) {
        mend(*past, Checked::ClampPast(*past, now));
    }
    // The countries are optional; the corrections made so far must still be reported.
    if (!countryBuildingData) return isChanged;
    for (auto& [code, country] : countryBuildingData->countryBuildingDic) {
        for (BuildingInfo& building : country.buildingInfo) {
            mend(building.lastCollectTime, Checked::ClampPast(building.lastCollectTime, now));
        }
    }
    return isChanged;
}
