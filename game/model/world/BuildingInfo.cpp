/*
 * Derives what a building has produced from the time since lastCollectTime, and raises its stars
 * and levels. Elapsed time becomes whole yields in GenTimes_Had, and from these come the units in
 * the store; collecting moves lastCollectTime forward instead of lowering an amount. The numbers
 * per star and level come from CountryBuildDataBuilder, looked up by country and index, and are
 * kept in the record until a new star, a new level or a repair recomputes them. UPStar and
 * UPNormalLevel check ownership and the lock, but neither merges nor gems: ask CanUpgradeStar or
 * CanUpgradeLevel first.
 */
#include "game/model/world/BuildingInfo.h"

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/base/Maths.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/TimeController.h"
#include "game/model/world/CountryBuildDataBuilder.h"

namespace {

using Builder = CountryBuildDataBuilder;

// Returns the position in the player's country data; its country is empty if the player doesn't own the building.
CountryBuildingData::Place PlaceOf(const BuildingInfo& building) {
    const auto& countries = PlayerData::Instance().countryBuildingData;
    return countries ? countries->Find(building) : CountryBuildingData::Place{};
}

// The preferences store the key as its own value: only its presence matters.
std::string CollectKey(const BuildingInfo& building) {
    return building.countryName() + std::to_string(building.buildIndex());
}
// The suffix keeps the two flags of a building apart: "US0" for collecting, "US0TWEEN_BUILD" for
// the unveiling.
std::string UnveilKey(const BuildingInfo& building) { return CollectKey(building) + "TWEEN_BUILD"; }

}  // namespace

// --- lock, place

void BuildingInfo::SetIsBuildLock(bool isLocked) {
    // Only the step from locked to unlocked starts the clock; unlocking twice must not discard
    // progress.
    if (isBuildLock && !isLocked) RestartTiming();
    isBuildLock = isLocked;
}

std::string BuildingInfo::countryName() const {
    std::string country;
    int index = 0;
    CountryBuildingData::GetCountryAndIndex(*this, country, index);
    return country;
}

int BuildingInfo::buildIndex() const {
    std::string country;
    int index = 0;
    CountryBuildingData::GetCountryAndIndex(*this, country, index);
    return index;
}

// --- store

double BuildingInfo::Elapsed() const { return TimeController::d_currentTime() - lastCollectTime; }

int BuildingInfo::GenTimesALL_Need() const {
    // Rounded up, so that a partial last yield counts: 300 / 90 = 3.33 gives 4. An integer
    // division would stop at 3.
    return Maths::ToInt(std::ceil(static_cast<float>(storeLimit) / static_cast<float>(genNum)));
}

int BuildingInfo::GenTimes_Had() const {
    const int had = Maths::ToInt(std::floor(static_cast<float>(Elapsed() / generateTime)));
    // If the clock was set back, the elapsed time is negative and counts as 0 yields. The inner
    // max keeps the upper bound from falling below the lower one, which std::clamp forbids.
    return std::clamp(had, 0, std::max(GenTimesALL_Need(), 0));
}

bool BuildingInfo::IsFull() const {
    const float filling = generateTime * static_cast<float>(GenTimesALL_Need());
    return Elapsed() - filling >= 0;
}

// If the limit isn't a multiple of the yield, the last yield is cut to it: 90, 180, 270, 300.
int BuildingInfo::CurrentCollectNum() const {
    // Without this check, the time would count from 1970 and a stopped building would look full.
    if (lastCollectTime == 0) return 0;
    return IsFull() ? storeLimit : std::max(0, GenTimes_Had() * genNum);
}

int BuildingInfo::LastColelctNum() const {
    // With 3 yields of 90 units, this is 180; before the second yield it is 0.
    return lastCollectTime == 0 ? 0 : std::max(genNum * (GenTimes_Had() - 1), 0);
}

int BuildingInfo::CurrentCollectTimeRemain() {
    // Called for its side effect: it stops the clock of a locked building.
    CanCollect();
    if (isBuildLock) return -1;
    if (IsFull()) return 0;
    // With a period of 60 seconds and 150 elapsed, 30 remain. fmod keeps the sign of a negative
    // time, so the max shows a whole period in that case.
    return Maths::ToInt(generateTime - std::max(std::fmod(Elapsed(), static_cast<double>(generateTime)), 0.0));
}

int BuildingInfo::CurrentCollectTimeRemain_CollectAll() {
    CanCollect();
    if (isBuildLock) return -1;
    if (IsFull()) return 0;
    // With 4 yields of 60 seconds and 150 elapsed, 240 - 150 = 90 remain.
    return Maths::ToInt(generateTime * static_cast<float>(GenTimesALL_Need()) - Elapsed());
}

// --- possible actions

bool BuildingInfo::CanCollect() {
    // The test for 0 matters because ClearTiming saves the player data: a locked building causes
    // one save, not one per query.
    if (isBuildLock && lastCollectTime != 0) ClearTiming();
    return !isBuildLock && CurrentCollectNum() >= 1;
}

// Equality is enough, since SetCurrentMergeTimes and Repair cap the count at reqMergeTimes.
bool BuildingInfo::MergeEnough() const { return starLevel < Builder::START_MAX && currentMergeTimes == reqMergeTimes; }

bool BuildingInfo::CanUpgradeStar() const {
    return !isBuildLock && MergeEnough() && PlayerData::Instance().i_coins >= upgradeStarGemsPrice;
}

bool BuildingInfo::CanUpgradeLevel() const {
    return !isBuildLock && buildNormalLevel < Builder::NORMAL_BUILDING_LEVEL_MAX &&
           PlayerData::Instance().i_coins >= upgradeLevelGemPrice;
}

bool BuildingInfo::YieldsTool() const { return giftType != "Diamond" && giftType != "Ticket"; }

// --- collecting

void BuildingInfo::RestartTiming() { lastCollectTime = TimeController::d_currentTime(); }

void BuildingInfo::ClearTiming() {
    lastCollectTime = 0;
    PlayerData::SaveAndWrite();
}

void BuildingInfo::CheatTiming() {
    // 1 instead of 0, because 0 means not producing. One second after the epoch is long enough ago
    // to fill the store.
    if (Build::IsDevelopment()) lastCollectTime = 1;
}

// Restarts the clock but keeps the begun period. With 60 seconds per yield and 150 elapsed, 30
// have begun, so the start moves to 30 seconds ago and the next yield is due in 30.
void BuildingInfo::UseCacheTiming() {
    const double now = TimeController::d_currentTime(), elapsed = now - lastCollectTime;
    const int yields = Maths::ToInt(std::floor(static_cast<float>(elapsed / generateTime)));
    const float begun = std::floor(static_cast<float>(std::fmod(elapsed, static_cast<double>(generateTime))));
    // Strictly more: if 4 yields fill the store, 270 seconds still carry 30 over, while at 300 the
    // fifth yield is complete and the clock starts afresh.
    const bool isOverfull = yields > GenTimesALL_Need();
    lastCollectTime = isOverfull ? now : now - std::min(begun, generateTime);
}

int BuildingInfo::CollectLogicOnly() {
    if (!CanCollect()) return 0;
    // Must be read before UseCacheTiming moves the start, or the yields would be lost.
    const int taken = CurrentCollectNum();
    ClearSkipFullReward();
    UseCacheTiming();
    PlayerData::SaveAndWrite();
    return taken;
}

// --- upgrades

void BuildingInfo::UpdateStarValues(std::string_view country, int index) {
    genNum = Builder::GetGenNumsByCountry(country, index, starLevel);
    reqMergeTimes = Builder::GetReqMergeBuildingsByCountry(country, index, starLevel);
    upgradeStarGemsPrice = Builder::GetStarUpgradePrice(country, index, starLevel);
}

void BuildingInfo::UpdateLevelValues(std::string_view country, int index) {
    storeLimit = Builder::GetStoreLimitByCountry(country, index, buildNormalLevel);
    upgradeLevelGemPrice = Builder::GetLevelUpgradePriceByCountry(country, index, buildNormalLevel);
    // In the tables, the time of tool buildings falls to 0 or less: keep the shortest positive one.
    for (int level = buildNormalLevel; level >= 0; --level) {
        // A tool building with a base of 3600 seconds gets -720 at level 12, -360 at 11 and 0 at
        // 10, so it keeps about 360 from level 9.
        generateTime = static_cast<float>(Builder::GetEachGenTimesByCountry(country, index, level));
        if (generateTime > 0) return;
    }
}

void BuildingInfo::UPStar() {
    const auto [country, index] = PlaceOf(*this);
    if (!Ensure(!country.empty() && !isBuildLock, "world: can't add a star to a building that the player doesn't own"))
        return;

    starLevel = std::min(starLevel + 1, Builder::START_MAX);
    // Needs the new starLevel. It also replaces reqMergeTimes, against which the merges are then
    // counted from 0.
    UpdateStarValues(country, index);
    currentMergeTimes = 0;
    ClearSkipFullReward();
    PlayerData::SaveAndWrite();
}

void BuildingInfo::UPNormalLevel() {
    const auto [country, index] = PlaceOf(*this);
    if (!Ensure(!country.empty() && !isBuildLock, "world: can't upgrade a building that the player doesn't own"))
        return;

    // Content and fullness must be taken before UpdateLevelValues replaces storeLimit and
    // generateTime.
    const int held = CurrentCollectNum();
    const bool wasFull = held == storeLimit;
    // The time in which the current content was produced, at the old rate.
    const float filling = static_cast<float>(held) * generateTime / static_cast<float>(genNum);
    buildNormalLevel = std::min(buildNormalLevel + 1, Builder::NORMAL_BUILDING_LEVEL_MAX);
    UpdateLevelValues(country, index);
    // A store that had been full for days would otherwise fill the larger one at once. With 300
    // units held, 100 per yield and 60 seconds each, the start moves to 180 seconds ago, which is
    // 3 yields again if the period is unchanged. A store that wasn't full keeps its start, and its
    // elapsed time counts at the new rate.
    if (wasFull && held != storeLimit) lastCollectTime = TimeController::d_currentTime() - filling;
    PlayerData::SaveAndWrite();
}

// --- flags

void BuildingInfo::SetTweenedBuilding() const { Preferences::SetText(UnveilKey(*this), UnveilKey(*this)); }
bool BuildingInfo::CanPlayTweenBuilding() const { return !Preferences::Has(UnveilKey(*this)); }
// Holds back the collecting effect until the flag is deleted, as CollectLogicOnly and UPStar do.
void BuildingInfo::SetSkipFullReward() const { Preferences::SetText(CollectKey(*this), CollectKey(*this)); }
bool BuildingInfo::CanPlayCollectVFX() const { return !Preferences::Has(CollectKey(*this)); }
void BuildingInfo::ClearSkipFullReward() const { Preferences::Delete(CollectKey(*this)); }

// --- persistence

bool BuildingInfo::Repair(std::string_view country, int index) {
    bool isChanged = false;
    const auto mend = [&isChanged](auto& value, auto right) {
        isChanged |= value != right;
        value = right;
    };
    // Star and level come first, because the values recomputed below are derived from them.
    mend(starLevel, std::clamp(starLevel, 0, Builder::START_MAX));
    mend(buildNormalLevel, std::clamp(buildNormalLevel, 0, Builder::NORMAL_BUILDING_LEVEL_MAX));
    if (!std::isfinite(lastCollectTime)) mend(lastCollectTime, 0.0);
    if (giftType.empty()) mend(giftType, Builder::GetGiftType(country, index));
    if (buildLevel <= 0) mend(buildLevel, Builder::GetShownBuildLevelByCountry(country, index));
    if (genNum <= 0 || reqMergeTimes <= 0) {
        UpdateStarValues(country, index);
        isChanged = true;
    }
    // Written as !(generateTime > 0) so that NaN is caught too; a comparison with <= 0 would let
    // it pass.
    if (storeLimit <= 0 || !(generateTime > 0) || !std::isfinite(generateTime)) {
        UpdateLevelValues(country, index);
        isChanged = true;
    }
    // Comes last, because reqMergeTimes may just have been recomputed.
    mend(currentMergeTimes, std::clamp(currentMergeTimes, 0, reqMergeTimes));
    return isChanged;
}

void BuildingInfo::Bind(Binder& binder) {
    FIELD(buildLevel);
    FIELD(starLevel);
    FIELD(giftType);
    FIELD(genNum);
    FIELD(reqMergeTimes);
    FIELD(upgradeStarGemsPrice);
    FIELD(buildNormalLevel);
    FIELD(storeLimit);
    FIELD(generateTime);
    FIELD(lastCollectTime);
    FIELD(upgradeLevelGemPrice);
    FIELD(lastUIMergeTimes);
    binder.Field("CurrentMergeTimes", currentMergeTimes);
    // Written for information only; ignored when read.
    auto [country, index] = PlaceOf(*this);
    // The binder gets local copies of the place, so nothing read into them reaches the building.
    std::string name(country);
    binder.Field("countryName", name);
    binder.Field("buildIndex", index);
    binder.Field("IsBuildLock", isBuildLock);
}
