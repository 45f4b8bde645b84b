/*
 * Answers what a building yields, needs and costs, and which stage unlocks it, from one shared set
 * of tables. A value is found by taking the building's base number from a table and scaling it: by
 * BasicFormula for stars, by SpecialFormula for levels. The stage functions search the other way,
 * from a stage number to country and index. RemapDictionary swaps the shared tables, and later
 * calls then see the new numbers; HasWorldBuilding alone keeps to the built-in ones.
 */
#include "game/model/world/CountryBuildDataBuilder.h"

#include "engine/base/Log.h"
#include "engine/base/Maths.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/PlayerData.h"
#include "game/model/world/CountryBuildTables.h"
#include "game/model/world/WorldMapKinds.h"

namespace {

using FormulaType = CountryBuildDataBuilder::FormulaType;

// Starts with the built-in tables at the first call. Returned by reference, so that
// RemapDictionary can assign new ones.
CountryBuildTables& CurrentTables() {
    static CountryBuildTables tables = CountryBuildTables::BuiltIn();
    return tables;
}

// Returns null without an error for an unknown country or an index outside its list. The pointer
// leads into the table, so don't keep it across RemapDictionary.
const int* Find(const CountryBuildTables::Table& table, std::string_view country, int buildIndex) {
    const auto found = table.find(country);
    if (found == table.end() || buildIndex < 0 || buildIndex >= static_cast<int>(found->second.size())) return nullptr;
    return &found->second[static_cast<size_t>(buildIndex)];
}

// Logs an error and returns null if there is no such building.
const int* FindOrLogError(const CountryBuildTables::Table& table, std::string_view country, int buildIndex) {
    const int* number = Find(table, country, buildIndex);
    Ensure(number, "world: Shouldn't happen: no building {} in '{}'", buildIndex, country);
    return number;
}

int StarValue(const CountryBuildTables::Table& table, std::string_view country, int buildIndex, int star,
              FormulaType type) {
    const int* number = FindOrLogError(table, country, buildIndex);
    // -1 marks an unknown building. Repair treats such a value as invalid and computes it again
    // the next time.
    return number ? Maths::ToInt(CountryBuildDataBuilder::BasicFormula(star, *number, type)) : -1;
}

int LevelValue(const CountryBuildTables::Table& table, std::string_view country, int buildIndex, int level,
               FormulaType type) {
    const int* number = FindOrLogError(table, country, buildIndex);
    if (!number) return -1;
    const auto basePara = static_cast<float>(*number);
    return Maths::ToInt(CountryBuildDataBuilder::SpecialFormula(level, basePara, country, buildIndex, type));
}

// Buildings that yield single items: their store grows by one per level, and their price doubles. This applies even if
// the configuration changes what they yield.
constexpr std::array<std::string_view, 12> ITEM_BUILDINGS{"US2", "US5", "RU3", "RU6", "UK1", "UK4",
                                                          "FR2", "FR5", "HK3", "HK6", "CN1", "CN4"};

// Single precision is intended, and visible in the results: 17279 seconds, not 17280.
float GemFactor(int level, FormulaType type) {
    switch (type) {
        // Rises at odd levels: 1, 2, 2, 3, 3 for levels 0 to 4. A base of 300 gives 600 at level
        // 1.
        case FormulaType::StoreLimit: return std::ceil(static_cast<float>(level) * 0.5f) + 1;
        // The integer division is needed: the time drops by 5% of the base at even levels only, so
        // store and speed improve in turn. Level 16 still leaves 0.6 of the base.
        case FormulaType::EachGenTimes: return static_cast<float>(level / 2) * -0.05f + 1;
        default: return static_cast<float>(level + 1);
    }
}
// Compared at level 3, items get factors of 4 for the store, 0.7 for the time and 8 for the price;
// gem buildings get 3, 0.95 and 4. The time factor reaches 0 at level 10 and is about -0.6 at 16,
// which callers must handle.
float ItemFactor(int level, FormulaType type) {
    switch (type) {
        case FormulaType::StoreLimit: return static_cast<float>(level + 1);
        case FormulaType::EachGenTimes: return static_cast<float>(level) * -0.1f + 1;
        default: return std::exp2(static_cast<float>(level));
    }
}

struct Place {
    std::string_view country;
    int index;
};

// The position in a country's list is the building index: with stages 5, 20 and 40, stage 20 gives
// index 1. If a stage occurs twice, the first match wins. The country is a view of the table's key
// and must not outlive the current tables.
std::optional<Place> PlaceByStage(int stage) {
    for (const auto& [country, stages] : CurrentTables().stageBuildLvMap) {
        const auto found = std::ranges::find(stages, stage);
        if (found != stages.end()) return Place{country, static_cast<int>(found - stages.begin())};
    }
    return std::nullopt;
}

}  // namespace

// --- values

int CountryBuildDataBuilder::GetShownBuildLevelByCountry(std::string_view country, int buildIndex) {
    const int* level = FindOrLogError(CurrentTables().countryBuildLvMap, country, buildIndex);
    return level ? *level : -1;
}

std::string CountryBuildDataBuilder::GetGiftType(std::string_view country, int buildIndex) {
    const int* kind = FindOrLogError(CurrentTables().RewardBuildMap, country, buildIndex);
    if (!kind) return {};
    constexpr auto NAMES = NamesOf(WorldMapReward{});
    // A number without a name, negative ones included, is returned as digits: -1 becomes "-1". An
    // empty text thus means that the building is unknown.
    const bool isKnown = *kind >= 0 && *kind < static_cast<int>(NAMES.size());
    return isKnown ? std::string(NAMES[static_cast<size_t>(*kind)]) : std::to_string(*kind);
}

int CountryBuildDataBuilder::GetGenNumsByCountry(std::string_view country, int buildIndex, int starLevel) {
    return StarValue(CurrentTables().genNumsMap, country, buildIndex, starLevel, FormulaType::GenNum);
}
int CountryBuildDataBuilder::GetReqMergeBuildingsByCountry(std::string_view country, int buildIndex, int starLevel) {
    return StarValue(CurrentTables().reqMergeTimesBuildMap, country, buildIndex, starLevel,
                     FormulaType::MergeBuildingReq);
}
int CountryBuildDataBuilder::GetStarUpgradePrice(std::string_view country, int buildIndex, int starLevel) {
    return StarValue(CurrentTables().upgradeStarPriceMap, country, buildIndex, starLevel,
                     FormulaType::UpgradeStarPrice);
}
int CountryBuildDataBuilder::GetStoreLimitByCountry(std::string_view country, int buildIndex, int normalLevel) {
    return LevelValue(CurrentTables().baseStoreMap, country, buildIndex, normalLevel, FormulaType::StoreLimit);
}
int CountryBuildDataBuilder::GetEachGenTimesByCountry(std::string_view country, int buildIndex, int normalLevel) {
    return LevelValue(CurrentTables().baseEachGenTimesMap, country, buildIndex, normalLevel, FormulaType::EachGenTimes);
}
int CountryBuildDataBuilder::GetLevelUpgradePriceByCountry(std::string_view country, int buildIndex, int normalLevel) {
    return LevelValue(CurrentTables().upgradeLevelPriceMap, country, buildIndex, normalLevel,
                      FormulaType::UpgradeLevelPrice);
}

float CountryBuildDataBuilder::BasicFormula(int starLevel, int basePara, FormulaType formulaType) {
    switch (formulaType) {
        case FormulaType::GenNum:
        // Linear: a base of 90 gives 90, 180 and 270 for 0, 1 and 2 stars, and 540 for 5.
        case FormulaType::UpgradeStarPrice: return static_cast<float>(basePara * (starLevel + 1));
        case FormulaType::MergeBuildingReq:
            // Doubles with each star: a base of 2 requires 2 merges at first, 16 at 3 stars and 64
            // at 5.
            return static_cast<float>(basePara) * std::exp2(static_cast<float>(starLevel));
        default: Log::Error("枚举类型错误"); return -1;
    }
}

float CountryBuildDataBuilder::SpecialFormula(int normalLevel, float basePara, std::string_view country,
                                              int countryLevelIndex, FormulaType formulaType) {
    const bool isOfLevels = formulaType == FormulaType::StoreLimit || formulaType == FormulaType::EachGenTimes ||
                            formulaType == FormulaType::UpgradeLevelPrice;
    // Needed because the factor functions treat any other type as a price and would return a
    // plausible number.
    if (!Ensure(isOfLevels, "枚举类型错误")) return -1;

    // ITEM_BUILDINGS is in capitals, so "us" must become "US" before the comparison. This helps
    // direct callers only: LevelValue has already looked the country up as spelled.
    std::string code(country);
    std::ranges::transform(code, code.begin(),
                           [](char letter) { return 'a' <= letter && letter <= 'z' ? letter - 32 : letter; });
    const bool isKnown = std::ranges::find(MAP_COUNTRIES, code) != MAP_COUNTRIES.end() && countryLevelIndex >= 0 &&
                         countryLevelIndex < BUILDINGS_PER_COUNTRY;
    if (!Ensure(isKnown, "Shouldn't happen in  in specialformula")) return -1;

    // Indices start at 0, the numbers in ITEM_BUILDINGS at 1: index 1 in "US" is "US2".
    code += std::to_string(countryLevelIndex + 1);
    const bool isItem = std::ranges::find(ITEM_BUILDINGS, code) != ITEM_BUILDINGS.end();
    const float factor = isItem ? ItemFactor(normalLevel, formulaType) : GemFactor(normalLevel, formulaType);
    return factor * basePara;
}

// --- stages

const ByCountry<std::vector<int>>& CountryBuildDataBuilder::stageBuildLvMap() {
    // Refers to the live tables: RemapDictionary changes the contents, so don't keep iterators or
    // elements across it.
    return CurrentTables().stageBuildLvMap;
}

bool CountryBuildDataBuilder::CanUnLockBuilding(std::string_view country, int buildIndex, int level) {
    const int* stage = Find(CurrentTables().stageBuildLvMap, country, buildIndex);
    // The order matters: Ensure yields false for an unknown building, and the stage behind the
    // null pointer is then not read.
    return Ensure(stage, "Shouldn't happen in GetUnlockBuilding") && level >= *stage;
}

bool CountryBuildDataBuilder::HasWorldBuilding(int stageMapIndex) {
    return std::ranges::any_of(CountryBuildTables::BuiltIn().stageBuildLvMap, [stageMapIndex](const auto& country) {
        // Requires ascending stages in each built-in list. PlaceByStage searches one by one and
        // has no such condition.
        return std::ranges::binary_search(country.second, stageMapIndex);
    });
}

void CountryBuildDataBuilder::GetBuildingInfo(int stageMapIndex, std::string& countryName, int& lv) {
    const std::optional<Place> place = PlaceByStage(stageMapIndex);
    const bool isFound = Ensure(place, "find no data,stageMapIndex:{}", stageMapIndex);
    // The place may be read only if it was found; otherwise both outputs still get usable values.
    countryName = isFound ? place->country : "CN";
    lv = isFound ? GetShownBuildLevelByCountry(place->country, place->index) : 1;
}

BuildingInfo* CountryBuildDataBuilder::GetBuildingInfo(int stageMapIndex) {
    const std::optional<Place> place = PlaceByStage(stageMapIndex);
    auto& countries = PlayerData::Instance().countryBuildingData;
    // Null if no building belongs to the stage, and also while the player has no country data.
    return place && countries ? countries->GetSingleBuildInfo(place->country, place->index) : nullptr;
}

int CountryBuildDataBuilder::GetBuildingIndex(int stageMapIndex) {
    const std::optional<Place> place = PlaceByStage(stageMapIndex);
    return place ? place->index : -1;
}

std::string CountryBuildDataBuilder::GetBuildingCountryName(int stageMapIndex) {
    const std::optional<Place> place = PlaceByStage(stageMapIndex);
    return place ? std::string(place->country) : std::string();
}

// --- configuration

void CountryBuildDataBuilder::RemapDictionary() {
    const std::string text = DraveloData::getConfig("world_collect_info");
    if (text.empty()) {
        // Assigned anew, so that the numbers of an earlier configuration don't survive its
        // removal.
        CurrentTables() = CountryBuildTables::BuiltIn();
        return;
    }
    // Unlike an empty text, an invalid one doesn't bring back the built-in numbers: a
    // configuration applied earlier stays in force.
    Ensure(CurrentTables().Read(text),
           "world: \"world_collect_info\" is incomplete or invalid; keeping the current tables");
}
