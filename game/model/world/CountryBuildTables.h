#pragma once

#include "game/model/world/ByCountry.h"

#include <string_view>
#include <vector>

// The nine tables of CountryBuildDataBuilder. Each has one number per building, by country.
struct CountryBuildTables {
    using Table = ByCountry<std::vector<int>>;
    static constexpr int BUILDINGS_PER_COUNTRY = 6, MAX_STARS = 5;

    Table RewardBuildMap;         // WorldMapReward
    Table genNumsMap;             // units per yield
    Table reqMergeTimesBuildMap;  // merges for the first star
    Table upgradeStarPriceMap;
    Table upgradeLevelPriceMap;
    Table baseStoreMap;
    Table baseEachGenTimesMap;  // seconds per yield
    Table countryBuildLvMap;    // level of the board's tile for the building
    Table stageBuildLvMap;      // stage that unlocks it

    static const CountryBuildTables& BuiltIn();
    // Reads JSON with one list for each table and country: {"GEN_NUM_US": [30, 1, …], …}. Returns false, without
    // changes, if a list is missing, too short or contains invalid values.
    bool Read(std::string_view text);
};
