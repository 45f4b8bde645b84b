/*
 * Keeps the player's buildings by country and answers questions about them for the map, the globe
 * and notifications. Init() and Repair() bring the map to one entry per known country with at
 * least six buildings each, and CalculateUnlock() then opens those whose stage has been reached.
 * The lookups return pointers into this map, and the status and time queries walk over it, leaving
 * the rules for a single building to BuildingInfo. Repair() rebuilds the map, so pointers obtained
 * earlier must be fetched again.
 */
#include "game/model/world/CountryBuildingData.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/EnumParse.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/rules/RulesSession.h"

namespace {

// Countries is deduced as const or not from the caller, because CanCollect() needs modifiable
// buildings while the other tests don't. The test may be a lambda or a pointer to a member
// function, since any_of calls it through std::invoke.
template <class Countries, class Test>
bool AnyBuilding(Countries& countries, Test test) {
    return std::ranges::any_of(
        countries, [&test](auto& country) { return std::ranges::any_of(country.second.buildingInfo, test); });
}

GeoEffectType KindOf(const BuildingInfo& building) {
    return EnumsExtensions::WorldMap_ToGeoEffectType(building.giftType);
}

}  // namespace

// --- countries

int CountryInfo::PlayerOwnedBuilding() const {
    return static_cast<int>(
        std::ranges::count_if(buildingInfo, [](const BuildingInfo& b) { return !b.IsBuildLock(); }));
}

int CountryInfo::PlayerOwnedStar() const {
    int stars = 0;
    // Stars stored in a locked building count as 0.
    for (const BuildingInfo& building : buildingInfo) stars += building.IsBuildLock() ? 0 : building.starLevel;
    return stars;
}

// Counts with a linear search, as there are few kinds. Buildings without an effect are left out.
std::vector<EffectNumData> CountryInfo::CountKinds(bool unlockedOnly) const {
    std::vector<EffectNumData> kinds;
    for (const BuildingInfo& building : buildingInfo) {
        const GeoEffectType kind = KindOf(building);
        if (kind == GeoEffectType::NoEffect) continue;
        auto found = std::ranges::find(kinds, kind, &EffectNumData::tp);
        // Inserting can move the vector's memory, so the iterator is taken anew from insert(). The
        // entry is made before the lock is checked: a kind whose buildings are all locked is still
        // listed, with 0 buildings and 0 stars, and both variants give the same kinds in the same
        // order.
        if (found == kinds.end()) found = kinds.insert(found, {.tp = kind});
        if (unlockedOnly && building.IsBuildLock()) continue;
        ++found->buildNum;
        found->starNum += building.starLevel;
    }
    return kinds;
}

// The power is the share reached of what a kind could reach in this country, where each building
// counts 1 plus its stars. If START_MAX is 5, a kind with four buildings can reach 4 * 6 = 24; two
// unlocked ones with three stars together give (2 + 3) / 24, about 0.21. Buildings of the same
// kind get the same power.
std::vector<EffectPowerData> CountryInfo::GenPower_UnLock() const {
    const std::vector<EffectNumData> all = GenData_All(), unlocked = GenData_Unlock();
    std::vector<EffectPowerData> powers;
    for (const BuildingInfo& building : buildingInfo) {
        const GeoEffectType kind = KindOf(building);
        if (building.IsBuildLock() || kind == GeoEffectType::NoEffect) continue;
        // The search can't fail: this building is unlocked and has an effect, so CountKinds() has
        // made an entry for its kind. For the same reason the divisor below is never zero.
        const EffectNumData& own = *std::ranges::find(unlocked, kind, &EffectNumData::tp);
        const int most =
            std::ranges::find(all, kind, &EffectNumData::tp)->buildNum * (CountryBuildDataBuilder::START_MAX + 1);
        powers.push_back({kind, static_cast<float>(own.buildNum + own.starNum) / static_cast<float>(most)});
    }
    return powers;
}

void CountryInfo::Bind(Binder& binder) {
    FIELD(countryName);
    FIELD(countryLv);
    FIELD(buildingInfo);
    // Written for information only.
    int owned = PlayerOwnedBuilding(), stars = PlayerOwnedStar(), total = TotalBuilding();
    // These are local copies computed from buildingInfo, so a value read back into them would be
    // lost.
    binder.Field("PlayerOwnedBuilding", owned, {.readOnly = true});
    binder.Field("PlayerOwnedStar", stars, {.readOnly = true});
    binder.Field("TotalBuilding", total, {.readOnly = true});
}

// --- life cycle

void CountryBuildingData::Init() {
    // Repair() keeps what it finds, so the map must be empty for all buildings to start locked.
    countryBuildingDic.clear();
    Repair();
}

bool CountryBuildingData::Repair() {
    bool isChanged = false;
    // Takes the old map out and moves back the known countries only, which drops entries under any
    // other code.
    ByCountry<CountryInfo> stored = std::exchange(countryBuildingDic, {});
    for (std::string_view code : MAP_COUNTRIES) {
        // A country missing from the stored map is created empty by the inner access, then filled
        // up below.
        CountryInfo& country = countryBuildingDic[std::string(code)] = std::move(stored[std::string(code)]);
        // The name is set from the key again, so the two can't disagree after loading.
        country.countryName = code;
        std::vector<BuildingInfo>& buildings = country.buildingInfo;
        for (int i = 0; i < CountryBuildDataBuilder::BUILDINGS_PER_COUNTRY; ++i) {
            // Appends one building whenever the index reaches the end: a list of four grows at 4
            // and at 5. Longer lists keep their extra buildings, which this loop doesn't repair.
            if (i == country.TotalBuilding()) buildings.emplace_back().isBuildLock = true;
            // Uses |= instead of ||, which would skip the remaining repairs after the first
            // change.
            isChanged |= buildings[static_cast<size_t>(i)].Repair(code, i);
        }
    }
    return isChanged;
}

void CountryBuildingData::CalculateUnlock() {
    // Without a session the reached level counts as 0, so buildings with a positive stage stay
    // locked.
    const int reached = RulesSession::Current() ? RulesSession::Current()->GetLastLevelId() : 0;
    bool isChanged = false;
    for (const auto& [code, stages] : CountryBuildDataBuilder::stageBuildLvMap()) {
        for (int i = 0; i < CountryBuildDataBuilder::BUILDINGS_PER_COUNTRY; ++i) {
            BuildingInfo* building = GetSingleBuildInfo(code, i);
            // A stage equal to the reached level already unlocks: with stages 5, 60 and 140 and
            // level 60, the first two open. Buildings that are already open are skipped, so they
            // don't cause another save.
            if (stages[static_cast<size_t>(i)] > reached || !building || !building->IsBuildLock()) continue;
            building->SetIsBuildLock(false);
            isChanged = true;
        }
    }
    if (isChanged) PlayerData::SaveAndWrite();
}

// --- lookup

CountryInfo* CountryBuildingData::GetCountryInfo(std::string_view country) {
    const auto found = countryBuildingDic.find(country);
    return found == countryBuildingDic.end() ? nullptr : &found->second;
}

BuildingInfo* CountryBuildingData::GetSingleBuildInfo(std::string_view country, int buildIndex) {
    // An empty map is a normal state before Init() and gives null without an error. Once it is
    // filled, an unknown country or index is reported.
    if (countryBuildingDic.empty()) return nullptr;
    CountryInfo* info = GetCountryInfo(country);
    // The null check has to come first, because TotalBuilding() is called on the same pointer.
    const bool isThere = info && buildIndex >= 0 && buildIndex < info->TotalBuilding();
    if (!Ensure(isThere, "world: Shouldn't happen: no building {} in '{}'", buildIndex, country)) return nullptr;
    return &info->buildingInfo[static_cast<size_t>(buildIndex)];
}

bool CountryBuildingData::IsCountryUnLockedBuilding(std::string_view countryID) const {
    const auto found = countryBuildingDic.find(countryID);
    return found != countryBuildingDic.end() && found->second.PlayerOwnedBuilding() > 0;
}

std::string CountryBuildingData::GetEarthTweenEndCountry(const std::string& own) {
    std::vector<std::string_view> countries(MAP_COUNTRIES.begin(), MAP_COUNTRIES.end());
    // Puts the player's own country first and keeps the others in their order, so that it wins
    // when several countries match. An unknown code changes nothing.
    std::ranges::stable_partition(countries, [&own](std::string_view code) { return code == own; });
    const auto findBuilding = [&](auto&& test) -> std::string {
        for (const std::string_view code : countries) {
            CountryInfo* country = GetCountryInfo(code);
            if (country && std::ranges::any_of(country->buildingInfo, test)) return std::string(code);
        }
        return {};
    };
    const auto isNew = [](const BuildingInfo& building) {
        return !building.IsBuildLock() && building.CanPlayTweenBuilding();
    };
    if (std::string code = findBuilding(isNew); !code.empty()) return code;
    if (IsCountryUnLockedBuilding(own)) return own;
    // Reached only if nothing is new and the own country has no unlocked building. If nothing can
    // be collected either, the own country is returned.
    std::string code = findBuilding([](BuildingInfo& building) { return building.CanCollect(); });
    return code.empty() ? own : code;
}

// Compares addresses, not contents, so a copy of a building isn't found. The returned country is a
// view of the map's key and is valid only as long as that entry exists.
CountryBuildingData::Place CountryBuildingData::Find(const BuildingInfo& building) const {
    for (const auto& [code, country] : countryBuildingDic) {
        for (size_t i = 0; i < country.buildingInfo.size(); ++i) {
            if (&country.buildingInfo[i] == &building) return {code, static_cast<int>(i)};
        }
    }
    return {};
}

void CountryBuildingData::GetCountryAndIndex(const BuildingInfo& building, std::string& countryName,
                                             int& buildingIndex) {
    const auto& countries = PlayerData::Instance().countryBuildingData;
    const Place place = countries ? countries->Find(building) : Place{};
    const bool isFound = Ensure(!place.country.empty(), "world: Find no data in dic");
    countryName = isFound ? place.country : "US";
    // A Place that wasn't found has index 0 by default, which goes with the "US" above.
    buildingIndex = place.index;
}

// --- status queries

bool CountryBuildingData::CanCollect() { return AnyBuilding(countryBuildingDic, &BuildingInfo::CanCollect); }
bool CountryBuildingData::MergeEnough() const { return AnyBuilding(countryBuildingDic, &BuildingInfo::MergeEnough); }
bool CountryBuildingData::CanUpgradeStar() const {
    return AnyBuilding(countryBuildingDic, &BuildingInfo::CanUpgradeStar);
}
bool CountryBuildingData::CanUpgradeNormalLevel() const {
    return AnyBuilding(countryBuildingDic, &BuildingInfo::CanUpgradeLevel);
}
// The star test runs only if no building can gain a level.
bool CountryBuildingData::CanUpgradeBuilding() const { return CanUpgradeNormalLevel() || CanUpgradeStar(); }

// --- times

double CountryBuildingData::ShortestStoreTime() {
    // -1 stands for "none yet" and is also the result if no building reports a time. Negative
    // times are skipped: 300, -1 and 120 give 120.
    int shortest = -1;
    for (auto& [code, country] : countryBuildingDic) {
        for (BuildingInfo& building : country.buildingInfo) {
            const int seconds = building.CurrentCollectTimeRemain_CollectAll();
            if (seconds >= 0 && (shortest < 0 || seconds < shortest)) shortest = seconds;
        }
    }
    return shortest;
}

double CountryBuildingData::LongestStoreTime() {
    int longest = -1;
    for (auto& [code, country] : countryBuildingDic) {
        for (BuildingInfo& building : country.buildingInfo) {
            // Starting from -1, negative times can't raise the result, so no separate check is
            // needed.
            longest = std::max(longest, building.CurrentCollectTimeRemain_CollectAll());
        }
    }
    return longest;
}

// Works with two different times: the building is chosen by the time until its store is full, but
// the time returned is that of its next yield.
double CountryBuildingData::ShortestPropItemTime() {
    BuildingInfo* first = nullptr;
    int shortest = 0;
    for (std::string_view code : CodesBy(&Country::toolPlace)) {
        CountryInfo* country = GetCountryInfo(code);
        if (!country) continue;
        for (BuildingInfo& building : country->buildingInfo) {
            if (building.IsBuildLock() || !building.YieldsTool()) continue;
            const int seconds = building.CurrentCollectTimeRemain_CollectAll();
            // The first tool building is accepted whatever its time, as shortest has no meaning
            // until then. On a tie the earlier one stays, so the order of CodesBy() decides.
            if (first && seconds >= shortest) continue;
            first = &building;
            shortest = seconds;
        }
    }
    return first ? first->CurrentCollectTimeRemain() : -1;
}

void CountryBuildingData::Bind(Binder& binder) { FIELD(countryBuildingDic); }
