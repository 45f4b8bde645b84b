#include "engine/base/Log.h"
#include "engine/data/JsonBinder.h"
#include "game/model/world/CountryBuildDataBuilder.h"
#include "game/session/GameController.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

// A player at START_TIME, with all buildings locked.
class CountryBuildingDataTest : public RecordFixture {
protected:
    static CountryBuildingData& Countries() { return *PlayerData::Instance().countryBuildingData; }
    static BuildingInfo& Open(std::string_view country, int number, int star = 0, int level = 0) {
        BuildingInfo& building = *Countries().GetSingleBuildInfo(country, number - 1);
        building.SetIsBuildLock(false);
        while (building.starLevel < star) building.UPStar();
        while (building.buildNormalLevel < level) building.UPNormalLevel();
        return building;
    }
    static void SetTime(double seconds) { Clock::UseManual(START_TIME + seconds); }
    static JsonValue StoredCountries() {
        return JsonValue::parse(Stored())["countryBuildingData"]["countryBuildingDic"];
    }
    static std::vector<std::string> NamesIn(const JsonValue& object) {
        std::vector<std::string> names;
        for (const auto& [name, value] : object.items()) names.push_back(name);
        return names;
    }
};

TEST_F(CountryBuildingDataTest, ACollectKeepsTheRunningPeriod) {
    struct Row {
        double after;
        int amount;
        double timerBack;
    };
    for (const Row& row : {Row{1799, 0, 1799}, Row{4500, 60, 900}, Row{18000, 300, 0}, Row{18500, 300, 500},
                           Row{20000, 300, 0}, Row{7 * 86400, 300, 0}}) {
        Scenes::Clear();
        SetTime(0);
        Preferences::DeleteAll();
        Start();
        BuildingInfo& building = Open("US", 1);
        SetTime(row.after);
        EXPECT_EQ(building.CurrentCollectNum(), row.amount) << row.after;
        building.CollectLogicOnly();
        EXPECT_EQ(building.lastCollectTime, START_TIME + row.after - row.timerBack) << row.after;
        EXPECT_EQ(building.CurrentCollectNum(), 0) << row.after;
        EXPECT_EQ(building.CurrentCollectTimeRemain(), 1800 - static_cast<int>(row.timerBack)) << row.after;
    }
}

TEST_F(CountryBuildingDataTest, TheLastYieldFillsTheStore) {
    Start();
    BuildingInfo& building = Open("US", 1, 2);
    std::vector<int> amounts;
    for (int yields = 1; yields <= 5; ++yields) {
        SetTime(yields * 1800);
        amounts.push_back(building.CurrentCollectNum());
    }
    EXPECT_EQ(amounts, (std::vector{90, 180, 270, 300, 300}));
}

TEST_F(CountryBuildingDataTest, UpgradingKeepsTheContentsOfAFullStore) {
    Start();
    BuildingInfo& building = Open("US", 1);
    SetTime(100'000);
    building.UPNormalLevel();
    EXPECT_EQ(building.CurrentCollectNum(), 300);
    EXPECT_EQ(building.storeLimit, 600);
    SetTime(100'000 + 18'000);
    EXPECT_EQ(building.CurrentCollectNum(), 600);
}

TEST_F(CountryBuildingDataTest, ItemBuildingsKeepTheirLastPeriod) {
    Start();
    const std::array<std::pair<const char*, int>, 3> buildings{{{"US", 2}, {"HK", 3}, {"FR", 5}}};
    const std::array<float, 3> periods{4319, 3239, 2159};
    for (size_t i = 0; i < buildings.size(); ++i) {
        SetTime(0);
        BuildingInfo& building = Open(buildings[i].first, buildings[i].second, 5, 16);
        EXPECT_EQ(building.generateTime, periods[i]);
        SetTime(periods[i] + 1);
        EXPECT_EQ(building.CurrentCollectNum(), 6);
        SetTime(1e9);
        EXPECT_EQ(building.CurrentCollectNum(), 17);
    }
}

TEST_F(CountryBuildingDataTest, LockedBuildingsYieldNothing) {
    Start();
    BuildingInfo& building = *Countries().GetSingleBuildInfo("US", 0);
    building.lastCollectTime = 1;
    EXPECT_FALSE(Countries().CanCollect());
    EXPECT_EQ(building.lastCollectTime, 0);
    EXPECT_EQ(building.CurrentCollectTimeRemain(), -1);
    building.UPStar();
    building.UPNormalLevel();
    EXPECT_EQ(building.starLevel + building.buildNormalLevel, 0);

    // A building that isn't part of the player's record doesn't change either.
    BuildingInfo stranger = Open("CN", 6);
    stranger.UPStar();
    stranger.UPNormalLevel();
    EXPECT_EQ(stranger.starLevel + stranger.buildNormalLevel, 0);
}

TEST_F(CountryBuildingDataTest, StagesUnlockOnceAndSaveOnce) {
    Start();
    GameController& session = SceneObject::Make("Session").Add<GameController>();
    const auto reach = [&session](int stage) {
        for (int i = session.GetLastLevelId() + 1; i <= stage; ++i) session.UnlockLevel(i);
        const int files = Preferences::FlushCount();
        Countries().CalculateUnlock();
        int owned = 0;
        for (const auto& [code, country] : Countries().countryBuildingDic) owned += country.PlayerOwnedBuilding();
        return std::pair(owned, Preferences::FlushCount() - files);
    };
    EXPECT_EQ(reach(69), std::pair(7, 1));
    EXPECT_TRUE(Countries().GetSingleBuildInfo("RU", 1)->IsBuildLock());
    EXPECT_EQ(reach(70), std::pair(8, 1));
    EXPECT_EQ(reach(70), std::pair(8, 0));
}

TEST_F(CountryBuildingDataTest, TheMapOpensWhereSomethingIsNewOrInTheOwnCountry) {
    Start();
    const auto opensAt = [](const char* own) { return Countries().GetEarthTweenEndCountry(own); };
    EXPECT_EQ(opensAt("CN"), "CN") << "all countries are empty";
    const BuildingInfo& house = Open("US", 1);
    EXPECT_EQ(opensAt("CN"), "US") << "its first building hasn't been unveiled";
    house.SetTweenedBuilding();
    EXPECT_EQ(opensAt("CN"), "CN");
    SetTime(1800);
    EXPECT_EQ(opensAt("CN"), "US") << "its goods wait, and the own country is empty";
    Open("CN", 1).SetTweenedBuilding();
    EXPECT_EQ(opensAt("CN"), "CN");
    Open("RU", 1);
    EXPECT_EQ(opensAt("CN"), "RU");
    Open("CN", 2);
    EXPECT_EQ(opensAt("CN"), "CN") << "both have a new building";
}

TEST_F(CountryBuildingDataTest, TimesForNotifications) {
    Start();
    EXPECT_EQ(Countries().ShortestStoreTime(), -1);
    EXPECT_EQ(Countries().LongestStoreTime(), -1);
    EXPECT_EQ(Countries().ShortestPropItemTime(), -1);
    Open("US", 1);
    SetTime(100);
    Open("US", 2);
    Open("RU", 3);
    EXPECT_EQ(Countries().ShortestStoreTime(), 17900);
    EXPECT_EQ(Countries().LongestStoreTime(), 43200);
    EXPECT_EQ(Countries().ShortestPropItemTime(), 43200);
}

TEST_F(CountryBuildingDataTest, PowerOnTheGlobe) {
    Start();
    Open("US", 1, 2);
    Open("US", 2);
    const CountryInfo& country = *Countries().GetCountryInfo("US");
    const std::vector<EffectPowerData> powers = country.GenPower_UnLock();
    ASSERT_EQ(powers.size(), 2u);
    EXPECT_EQ(powers[0].tp, GeoEffectType::Diamond);
    EXPECT_FLOAT_EQ(powers[0].power, 3.0f / 24);
    EXPECT_EQ(powers[1].tp, GeoEffectType::Reconstruct);
    EXPECT_FLOAT_EQ(powers[1].power, 1.0f / 6);
    EXPECT_EQ(country.GenData_Unlock().size(), 3u);  // includes kinds without an unlocked building
}

// --- Saving

TEST_F(CountryBuildingDataTest, StoredOrder) {
    Start();
    const JsonValue countries = StoredCountries();
    EXPECT_EQ(NamesIn(countries), (std::vector<std::string>{"US", "RU", "UK", "FR", "HK", "CN"}));
    EXPECT_EQ(NamesIn(countries["US"]),
              (std::vector<std::string>{"countryName", "countryLv", "buildingInfo", "PlayerOwnedBuilding",
                                        "PlayerOwnedStar", "TotalBuilding"}));
    const JsonValue& building = countries["RU"]["buildingInfo"][2];
    EXPECT_EQ(building.dump(),
              R"({"buildLevel":9,"starLevel":0,"giftType":"Upgrade","genNum":1,"reqMergeTimes":40,)"
              R"("upgradeStarGemsPrice":40000,"buildNormalLevel":0,"storeLimit":1,"generateTime":43200.0,)"
              R"("lastCollectTime":0.0,"upgradeLevelGemPrice":40000,"lastUIMergeTimes":0,"CurrentMergeTimes":0,)"
              R"("countryName":"RU","buildIndex":2,"IsBuildLock":true})");
}

TEST_F(CountryBuildingDataTest, MissingDataInARecordIsAdded) {
    Start();
    Open("FR", 1, 3).SetCurrentMergeTimes(12);
    PlayerData::Save();
    JsonValue record = JsonValue::parse(Stored());
    JsonValue& countries = record["countryBuildingData"]["countryBuildingDic"];
    countries.erase("CN");
    countries["FR"]["buildingInfo"].erase(4);
    countries["FR"]["buildingInfo"].erase(4);
    countries["US"]["buildingInfo"][0]["starLevel"] = 9;
    countries["US"]["buildingInfo"][1]["generateTime"] = 0;
    countries["US"]["buildingInfo"][1]["buildNormalLevel"] = 12;
    countries["US"]["buildingInfo"][2]["genNum"] = -3;
    countries["US"]["buildingInfo"][3]["lastCollectTime"] = nullptr;
    Store(record.dump());
    PlayerData::Instance().Write();

    Restart();
    for (std::string_view code : MAP_COUNTRIES) EXPECT_EQ(Countries().GetCountryInfo(code)->TotalBuilding(), 6) << code;
    EXPECT_EQ(Countries().GetSingleBuildInfo("FR", 0)->starLevel, 3);
    EXPECT_EQ(Countries().GetSingleBuildInfo("FR", 0)->CurrentMergeTimes(), 12);
    EXPECT_TRUE(Countries().GetSingleBuildInfo("FR", 5)->IsBuildLock());
    EXPECT_EQ(Countries().GetSingleBuildInfo("FR", 5)->storeLimit, 10000);
    EXPECT_EQ(Countries().GetSingleBuildInfo("US", 0)->starLevel, 5);
    EXPECT_EQ(Countries().GetSingleBuildInfo("US", 1)->generateTime, 4319);
    EXPECT_EQ(Countries().GetSingleBuildInfo("US", 2)->genNum, 270);
    EXPECT_EQ(NamesIn(StoredCountries()).back(), "CN");  // saved in this order
}

}  // namespace
