#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

// One building of the world map.
class BuildingInfo {
public:
    int buildLevel = 0;     // the tiles of this level stand for it
    int reqMergeTimes = 0;  // merges that the next star needs

    bool IsBuildLock() const { return isBuildLock; }
    void SetIsBuildLock(bool isLocked) { isBuildLock = isLocked; }
    int CurrentMergeTimes() const { return currentMergeTimes; }
    void SetCurrentMergeTimes(int times) { currentMergeTimes = std::min(times, reqMergeTimes); }

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("buildLevel", buildLevel);
        binder.Field("reqMergeTimes", reqMergeTimes);
        binder.Field("CurrentMergeTimes", currentMergeTimes);
        binder.Field("IsBuildLock", isBuildLock);
    }

private:
    int currentMergeTimes = 0;
    bool isBuildLock = true;
};

struct CountryInfo {
    std::string countryName;
    int countryLv = 0;
    std::vector<BuildingInfo> buildingInfo;

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("countryName", countryName);
        binder.Field("countryLv", countryLv);
        binder.Field("buildingInfo", buildingInfo);
    }
};

// The player's countries, by theme code. No country has been built yet: the map stays empty.
struct CountryBuildingData {
    std::map<std::string, CountryInfo> countryBuildingDic;

    void Init() {}
    bool CanCollect() const { return false; }
    bool MergeEnough() const { return false; }  // for a star
    bool CanUpgradeNormalLevel() const { return false; }
    bool CanUpgradeBuilding() const { return false; }  // either, and affordable

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("countryBuildingDic", countryBuildingDic);
    }
};
