#pragma once

#include "game/model/world/ByCountry.h"

#include <string>
#include <string_view>
#include <vector>

class BuildingInfo;

// The rule book of the world map: what each of the 36 buildings yields, needs and costs at every star and
// level. It holds no state of the player.
//
//   CountryBuildDataBuilder::GetStoreLimitByCountry("US", 0, 1);  // 600
//
// Buildings are addressed by country code and index, 0 to 5. The built-in numbers stand in
// CountryBuildTables.cpp; a configuration can replace them all.
class CountryBuildDataBuilder {
public:
    static constexpr int START_MAX = 5;                   // stars
    static constexpr int NORMAL_BUILDING_LEVEL_MAX = 16;  // levels
    static constexpr int BUILDINGS = 6;                   // of each country

    enum class FormulaType { GenNum, MergeBuildingReq, UpgradeStarPrice, StoreLimit, EachGenTimes, UpgradeLevelPrice };

    // --- Values. -1, or no text, after an error when there is no such building.
    static int GetShownBuildLevelByCountry(std::string_view country, int buildIndex);  // its tile on the board
    static std::string GetGiftType(std::string_view country, int buildIndex);          // "Diamond"
    static int GetGenNumsByCountry(std::string_view country, int buildIndex, int starLevel);
    static int GetReqMergeBuildingsByCountry(std::string_view country, int buildIndex, int starLevel);
    static int GetStarUpgradePrice(std::string_view country, int buildIndex, int starLevel);
    static int GetStoreLimitByCountry(std::string_view country, int buildIndex, int normalLevel);
    // Seconds. Those of buildings that yield tools reach 0 at level 10 and go on falling; the records keep
    // the last one above it.
    static int GetEachGenTimesByCountry(std::string_view country, int buildIndex, int normalLevel);
    static int GetLevelUpgradePriceByCountry(std::string_view country, int buildIndex, int normalLevel);

    // What star and level make of a number of the tables, in single precision.
    static float BasicFormula(int starLevel, int basePara, FormulaType formulaType);
    static float SpecialFormula(int normalLevel, float basePara, std::string_view country, int countryLevelIndex,
                                FormulaType formulaType);

    // --- Stages that unlock buildings
    static const ByCountry<std::vector<int>>& stageBuildLvMap();
    static bool CanUnLockBuilding(std::string_view country, int buildIndex, int level);
    // By the built-in stages: these marks of the stage map never move.
    static bool HasWorldBuilding(int stageMapIndex);
    // "CN" and 1 when the stage unlocks none.
    static void GetBuildingInfo(int stageMapIndex, std::string& countryName, int& lv);
    static BuildingInfo* GetBuildingInfo(int stageMapIndex);  // the player's record, or none
    static int GetBuildingIndex(int stageMapIndex);           // -1: none
    static std::string GetBuildingCountryName(int stageMapIndex);

    // Takes over the configuration's "world_collect_info", whole or not at all. Records of the player keep
    // their numbers until their next star or level.
    static void RemapDictionary();
    static void RemapCheatDic() { RemapDictionary(); }
};
