#pragma once

#include "game/model/world/BuildingInfo.h"
#include "game/model/world/ByCountry.h"
#include "game/model/world/WorldMapKinds.h"

#include <string>
#include <string_view>
#include <vector>

class Binder;

// Number of buildings and stars of one kind in a country.
struct EffectNumData {
    GeoEffectType tp = GeoEffectType::NoEffect;
    int buildNum = 0;
    int starNum = 0;
};

// Strength of one kind's effect on the globe.
struct EffectPowerData {
    GeoEffectType tp = GeoEffectType::NoEffect;
    float power = 0;  // 0 to 1
};

struct CountryInfo {
    std::string countryName;
    int countryLv = 0;
    std::vector<BuildingInfo> buildingInfo;  // always six

    int PlayerOwnedBuilding() const;  // number of unlocked buildings
    int PlayerOwnedStar() const;      // sum of their stars
    int TotalBuilding() const { return static_cast<int>(buildingInfo.size()); }

    // Sorted by first occurrence.
    std::vector<EffectNumData> GenData_All() const { return CountKinds(false); }
    std::vector<EffectNumData> GenData_Unlock() const { return CountKinds(true); }
    std::vector<EffectPowerData> GenPower_UnLock() const;  // one entry per unlocked building

    void Bind(Binder& binder);

private:
    std::vector<EffectNumData> CountKinds(bool unlockedOnly) const;
};

// The player's world map: six countries with six buildings each. Stored in the player's record.
//
// The title and the top bar run the status queries in every frame: they don't allocate, and stop at the first match.
class CountryBuildingData {
public:
    ByCountry<CountryInfo> countryBuildingDic;

    void Init();  // all buildings locked
    // Adds missing entries and corrects invalid values of a stored map. Returns whether anything changed.
    bool Repair();
    // Unlocks the buildings of all reached stages. Never locks any.
    void CalculateUnlock();

    CountryInfo* GetCountryInfo(std::string_view country);  // null if unknown
    BuildingInfo* GetSingleBuildInfo(std::string_view country, int buildIndex);
    bool IsCountryUnLockedBuilding(std::string_view countryID) const;
    // The country at which the map opens, where something is new: a building that hasn't been unveiled yet. Otherwise
    // the player's own country, unless it is still empty and goods wait in another one.
    std::string GetEarthTweenEndCountry(const std::string& own);

    struct Place {
        std::string_view country;  // empty: not owned by the player
        int index = 0;
    };
    Place Find(const BuildingInfo& building) const;
    // Returns the building's position in the player's map; "US" and 0, after an error, if it isn't there.
    static void GetCountryAndIndex(const BuildingInfo& building, std::string& countryName, int& buildingIndex);

    // --- Status queries: whether this is possible for any building
    bool CanCollect();
    bool MergeEnough() const;
    bool CanUpgradeStar() const;
    bool CanUpgradeNormalLevel() const;
    bool CanUpgradeBuilding() const;  // level or star

    // --- Times in seconds, for notifications; -1 if there is no such building
    double ShortestStoreTime();     // until the first store is full
    double LongestStoreTime();      // until the last store is full
    double ShortestPropItemTime();  // until the next yield of the tool building whose store is full first

    void Bind(Binder& binder);
};
