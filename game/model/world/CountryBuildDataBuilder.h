#pragma once

#include "game/model/world/CountryBuildTables.h"

#include <string>
#include <string_view>
#include <vector>

class BuildingInfo;

// The rules of the world map: what each of the 36 buildings yields, requires and costs at every star and level.
// Contains no player data.
//
//   CountryBuildDataBuilder::GetStoreLimitByCountry("US", 0, 1);  // 600
//
// Buildings are identified by country code and index, 0 to 5. CountryBuildTables.cpp contains the built-in numbers; a
// configuration can replace all of them.
class CountryBuildDataBuilder {
public:
    static constexpr int START_MAX = CountryBuildTables::MAX_STARS;
    static constexpr int NORMAL_BUILDING_LEVEL_MAX = 16;  // levels
    static constexpr int BUILDINGS_PER_COUNTRY = CountryBuildTables::BUILDINGS_PER_COUNTRY;

    enum class FormulaType { GenNum, MergeBuildingReq, UpgradeStarPrice, StoreLimit, EachGenTimes, UpgradeLevelPrice };

    // --- Values. For unknown buildings: -1 or an empty text, after an error.
    static int GetShownBuildLevelByCountry(std::string_view country, int buildIndex);  // level of its tile on the board
    static std::string GetGiftType(std::string_view country, int buildIndex);          // "Diamond"
    static int GetGenNumsByCountry(std::string_view country, int buildIndex, int starLevel);
    static int GetReqMergeBuildingsByCountry(std::string_view country, int buildIndex, int starLevel);
    static int GetStarUpgradePrice(std::string_view country, int buildIndex, int starLevel);
    static int GetStoreLimitByCountry(std::string_view country, int buildIndex, int normalLevel);
    // Seconds. For buildings that yield tools, the result reaches 0 at level 10 and then becomes negative; the player's
    // buildings keep the last positive value.
    static int GetEachGenTimesByCountry(std::string_view country, int buildIndex, int normalLevel);
    static int GetLevelUpgradePriceByCountry(std::string_view country, int buildIndex, int normalLevel);

    // Compute the value for a star or level from the base value in the tables, in single precision.
    static float BasicFormula(int starLevel, int basePara, FormulaType formulaType);
    static float SpecialFormula(int normalLevel, float basePara, std::string_view country, int countryLevelIndex,
                                FormulaType formulaType);

    // --- Stages that unlock buildings
    static const ByCountry<std::vector<int>>& stageBuildLvMap();
    static bool CanUnLockBuilding(std::string_view country, int buildIndex, int level);
    // Uses only the built-in stages: the marks on the stage map never move.
    static bool HasWorldBuilding(int stageMapIndex);
    // Returns "CN" and 1 if the stage unlocks no building.
    static void GetBuildingInfo(int stageMapIndex, std::string& countryName, int& lv);
    static BuildingInfo* GetBuildingInfo(int stageMapIndex);  // the player's record, or null
    static int GetBuildingIndex(int stageMapIndex);           // -1: none
    static std::string GetBuildingCountryName(int stageMapIndex);

    // Applies "world_collect_info" of the configuration, completely or not at all. Existing buildings keep their
    // numbers until their next star or level.
    static void RemapDictionary();
    static void RemapCheatDic() { RemapDictionary(); }
};
