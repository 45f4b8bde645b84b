#include "game/model/world/CountryBuildDataBuilder.h"

#include "engine/base/Log.h"
#include "engine/data/JsonBinder.h"
#include "game/model/player/DraveloData.h"
#include "game/records/Countries.h"

#include <gtest/gtest.h>

namespace {

using Builder = CountryBuildDataBuilder;
using Numbers = std::vector<int>;

constexpr const char* COLLECT_INFO_KEY = "world_collect_info";
constexpr std::array<const char*, 9> TABLES{
    "REWARD_TYPE",         "GEN_NUM",           "REQ_MERGETIMES",     "PRICE_STAR_UPGRADE",     "BASE_STORE",
    "PRICE_LEVEL_UPGRADE", "BASE_EACHGENTIMES", "UNLOCK_BUILDING_LV", "UNLOCK_REQUIRE_STAGE_LV"};

class CountryBuildDataBuilderTest : public testing::Test {
protected:
    void TearDown() override { Remap(""); }
    static void Remap(const std::string& text) {
        DraveloData::setConfig(COLLECT_INFO_KEY, text);
        Builder::RemapDictionary();
    }
    // Tables in which every number is 7.
    static JsonValue Sevens() {
        JsonValue tables;
        for (const char* table : TABLES) {
            for (const Country& country : COUNTRIES) {
                tables[std::string(table) + "_" + country.code] = Numbers(6, 7);
            }
        }
        return tables;
    }
};

TEST_F(CountryBuildDataBuilderTest, StarsOfTheFirstBuilding) {
    Numbers units, merges, prices;
    for (int star = 0; star <= Builder::START_MAX; ++star) {
        units.push_back(Builder::GetGenNumsByCountry("US", 0, star));
        merges.push_back(Builder::GetReqMergeBuildingsByCountry("US", 0, star));
        prices.push_back(Builder::GetStarUpgradePrice("US", 0, star));
    }
    EXPECT_EQ(units, (Numbers{30, 60, 90, 120, 150, 180}));
    EXPECT_EQ(merges, (Numbers{500, 1000, 2000, 4000, 8000, 16000}));
    EXPECT_EQ(prices, (Numbers{5000, 10000, 15000, 20000, 25000, 30000}));
}

TEST_F(CountryBuildDataBuilderTest, Levels) {
    constexpr int MAX_PRICE = std::numeric_limits<int>::max();
    struct Row {
        const char* country;
        int building, level, store, seconds, price;
    };
    for (const Row& row : std::initializer_list<Row>{{"US", 1, 0, 300, 1800, 1000},
                                                     {"US", 1, 1, 600, 1800, 2000},
                                                     {"US", 1, 2, 600, 1710, 3000},
                                                     {"US", 1, 16, 2700, 1080, 17000},
                                                     {"US", 3, 14, 8000, 3509, 75000},
                                                     {"US", 2, 0, 1, 43200, 30000},
                                                     {"US", 2, 6, 7, 17279, 1920000},  // limited by single precision
                                                     {"US", 2, 9, 10, 4319, 15360000},
                                                     {"US", 5, 15, 16, -21600, MAX_PRICE},
                                                     {"UK", 4, 5, 120, 10800, 1600000},
                                                     {"HK", 6, 15, 240, -10800, MAX_PRICE}}) {
        SCOPED_TRACE(testing::Message() << row.country << row.building << " level " << row.level);
        EXPECT_EQ(Builder::GetStoreLimitByCountry(row.country, row.building - 1, row.level), row.store);
        EXPECT_EQ(Builder::GetEachGenTimesByCountry(row.country, row.building - 1, row.level), row.seconds);
        EXPECT_EQ(Builder::GetLevelUpgradePriceByCountry(row.country, row.building - 1, row.level), row.price);
    }
}

TEST_F(CountryBuildDataBuilderTest, Stages) {
    EXPECT_EQ(Builder::GetBuildingCountryName(70) + std::to_string(Builder::GetBuildingIndex(70)), "RU1");
    EXPECT_EQ(Builder::GetBuildingIndex(71), -1);
    EXPECT_TRUE(Builder::HasWorldBuilding(600));
    EXPECT_FALSE(Builder::HasWorldBuilding(71));
    EXPECT_FALSE(Builder::CanUnLockBuilding("RU", 1, 69));
    EXPECT_TRUE(Builder::CanUnLockBuilding("RU", 1, 70));

    std::string country;
    int level = 0;
    Builder::GetBuildingInfo(180, country, level);
    EXPECT_EQ(country + std::to_string(level), "UK9");
    Builder::GetBuildingInfo(181, country, level);
    EXPECT_EQ(country + std::to_string(level), "CN1");
}

TEST_F(CountryBuildDataBuilderTest, NoSuchBuilding) {
    EXPECT_EQ(Builder::GetStoreLimitByCountry("us", 0, 0), -1);  // case-sensitive
    EXPECT_EQ(Builder::GetGenNumsByCountry("US", 6, 0), -1);
    EXPECT_EQ(Builder::GetGiftType("US", -1), "");
    EXPECT_EQ(Builder::SpecialFormula(1, 10, "us", 0, Builder::FormulaType::StoreLimit), 20);
}

TEST_F(CountryBuildDataBuilderTest, AWholeConfigurationReplacesAllTables) {
    JsonValue tables = Sevens();
    tables["GEN_NUM_US"].push_back(9);  // more than six are allowed
    tables["later"] = "unknown";
    Remap(tables.dump());
    EXPECT_EQ(Builder::GetGenNumsByCountry("US", 0, 1), 14);
    EXPECT_EQ(Builder::GetGiftType("CN", 5), "7");
    EXPECT_EQ(Builder::GetBuildingCountryName(7), "US");
    EXPECT_TRUE(Builder::HasWorldBuilding(70));  // the stage map's marks are unaffected
    EXPECT_FALSE(Builder::HasWorldBuilding(7));
}

TEST_F(CountryBuildDataBuilderTest, ABrokenConfigurationReplacesNone) {
    const std::string whole = Sevens().dump();
    std::vector<std::string> broken{whole.substr(0, whole.size() / 2), "[]", "7"};
    const auto with = [&broken](const char* name, const JsonValue& list) {
        JsonValue tables = Sevens();
        tables[name] = list;
        broken.push_back(tables.dump());
    };
    with("UNLOCK_REQUIRE_STAGE_LV_CN", nullptr);
    with("GEN_NUM_FR", Numbers(5, 7));
    with("GEN_NUM_FR", {7, 7, 7, 7, 7, 400'000'000});  // six times this value overflows
    with("BASE_EACHGENTIMES_HK", {7, 7, 0, 7, 7, 7});
    with("PRICE_STAR_UPGRADE_RU", {7, 7, 7, 7, 7, -1});
    with("BASE_STORE_US", {7, 7, 7, 7, 7, "7"});
    with("BASE_STORE_US", {7, 7, 7, 7, 7, 18446744073709551615u});

    for (const std::string& text : broken) {
        const int errors = Log::Count(Log::Level::Error);
        Remap(text);
        EXPECT_EQ(Builder::GetGenNumsByCountry("US", 0, 0), 30) << text;
        EXPECT_EQ(Builder::GetStoreLimitByCountry("CN", 5, 0), 8400) << text;
        EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1) << text;
    }
}

}  // namespace
