#pragma once

#include "game/model/world/ByCountry.h"

#include <string_view>
#include <vector>

// The nine tables behind CountryBuildDataBuilder: by country, one number for each building.
struct CountryBuildTables {
    using Table = ByCountry<std::vector<int>>;

    Table RewardBuildMap;         // WorldMapReward
    Table genNumsMap;             // units a yield
    Table reqMergeTimesBuildMap;  // merges for the first star
    Table upgradeStarPriceMap;
    Table upgradeLevelPriceMap;
    Table baseStoreMap;
    Table baseEachGenTimesMap;  // seconds a yield
    Table countryBuildLvMap;    // the board's tile that stands for the building
    Table stageBuildLvMap;      // the stage that unlocks it

    static const CountryBuildTables& BuiltIn();
    // From JSON with one list for each table and country: {"GEN_NUM_US": [30, 1, …], …}. False when one is
    // missing, too short or holds what no building could live with; the tables are as they were then.
    bool Read(std::string_view text);
};
