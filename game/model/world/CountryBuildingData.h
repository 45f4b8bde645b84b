#pragma once

#include "game/model/world/BuildingInfo.h"
#include "game/model/world/ByCountry.h"
#include "game/model/world/WorldMapKinds.h"

#include <string>
#include <string_view>
#include <vector>

class Binder;

// The buildings of one kind in one country.
struct EffectNumData {
    GeoEffectType tp = GeoEffectType::NoEffect;
    int buildNum = 0;
    int starNum = 0;
};

// How strongly one kind shows on the globe.
struct EffectPowerData {
    GeoEffectType tp = GeoEffectType::NoEffect;
    float power = 0;  // 0 to 1
};

struct CountryInfo {
    std::string countryName;
    int countryLv = 0;
    std::vector<BuildingInfo> buildingInfo;  // six

    int PlayerOwnedBuilding() const;  // unlocked ones
    int PlayerOwnedStar() const;      // theirs
    int TotalBuilding() const { return static_cast<int>(buildingInfo.size()); }

    // Kinds in the order in which they first come.
    std::vector<EffectNumData> GenData_All() const { return CountKinds(false); }
    std::vector<EffectNumData> GenData_Unlock() const { return CountKinds(true); }
    std::vector<EffectPowerData> GenPower_UnLock() const;  // one for each unlocked building

    void Bind(Binder& binder);

private:
    std::vector<EffectNumData> CountKinds(bool unlockedOnly) const;
};

// The player's world map: six countries with six buildings each. It is stored with the player's record.
//
// Title and top bar ask the polls in every frame: they take no memory and stop at the first hit.
class CountryBuildingData {
public:
    ByCountry<CountryInfo> countryBuildingDic;

    void Init();  // all buildings locked
    // Adds what a stored map lacks and sets right what can't be. Returns whether anything changed.
    bool Repair();
    // Unlocks what the reached stages allow; what is unlocked stays so.
    void CalculateUnlock();

    CountryInfo* GetCountryInfo(std::string_view country);  // none when unknown
    BuildingInfo* GetSingleBuildInfo(std::string_view country, int buildIndex);
    bool IsCountryUnLockedBuilding(std::string_view countryID) const;
    // The first country with an unlocked building, or an empty text.
    std::string GetEarthTweenEndCountry() const;

    struct Place {
        std::string_view country;  // empty: not among the player's
        int index = 0;
    };
    Place Find(const BuildingInfo& building) const;
    // Within the player's map; "US" and 0 after an error.
    static void GetCountryAndIndex(const BuildingInfo& building, std::string& countryName, int& buildingIndex);

    // --- Polls
    bool CanCollect();
    bool MergeEnough() const;
    bool CanUpgradeStar() const;
    bool CanUpgradeNormalLevel() const;
    bool CanUpgradeBuilding() const;  // either

    // --- Seconds, for notifications; -1 when there is no such building
    double ShortestStoreTime();     // until the first unlocked one is full
    double LongestStoreTime();      // until the last one is
    double ShortestPropItemTime();  // to the next yield of the tool building that is full first

    void Bind(Binder& binder);
};
