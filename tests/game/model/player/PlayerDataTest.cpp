#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/JsonBinder.h"
#include "engine/data/Resources.h"
#include "engine/scene/Fields.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PendingPurchases.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/TimeController.h"
#include "game/model/themes/ThemeController.h"
#include "game/records/Chars.h"
#include "game/records/KeshGameAchi1Reward.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/RulesSession.h"
#include "tests/game/model/player/RecordFixture.h"

#include <fstream>
#include <random>
#include <regex>
#include <set>
#include <sstream>

namespace {

using PlayerDataTest = RecordFixture;

class Session : public RulesSession {
public:
    int& Score() override { return i_score; }
    void ReStartGameWithTrial() override { ++i_trials; }
    int i_score = 0, i_trials = 0;
};

// --- Saving

// The server can sell before the next frame. Without the note, that purchase would never be paid if the game is killed.
TEST_F(PlayerDataTest, PurchasesAreOnDiskBeforeTheServerIsAsked) {
    Start();
    const PendingPurchases::Purchase purchase{.s_cID = "c2", .i_gems = 500};
    EXPECT_TRUE(PendingPurchases::Add(purchase));
    EXPECT_TRUE(Preferences::IsSaved());
    Restart();
    std::filesystem::create_directories(m_folder / "preferences.json.new" / "something");
    EXPECT_FALSE(PendingPurchases::Add(purchase));
    EXPECT_EQ(PlayerData::Instance().l_pendingPurchases.size(), 1u) << "the first attempt may have succeeded";
}

TEST_F(PlayerDataTest, PurchasesAreOnlyPaidAfterDelivery) {
    Start();
    // Stored by an older version; its character is there.
    Preferences::SetText("unpaidGoods", Cipher::Encrypt(R"({"s_cID":"c1","i_gems":500})"));
    for (int i = 0; i < 2; ++i) PendingPurchases::PayDelivered();
    EXPECT_EQ(PlayerData::Instance().i_coins, 1500);

    const PendingPurchases::Purchase refused{.s_cID = "c2", .i_gems = 500};
    PendingPurchases::Add(refused);
    PendingPurchases::StopAwaiting(refused);
    PendingPurchases::PayDelivered();
    EXPECT_EQ(PlayerData::Instance().i_coins, 1500) << "the player doesn't have this character";
}

// A field that PlayerDataFields.cpp doesn't list would be lost at the end of the game, without any error.
TEST(PlayerDataFields, ListAllFieldsOfTheHeader) {
    const auto texts = Resources::FindFile("texts/texts.csv");
    ASSERT_TRUE(texts);
    const std::filesystem::path folder = texts->parent_path().parent_path().parent_path() / "game/model/player";
    const std::string header = Files::Read(folder / "PlayerData.h").value_or("");
    const std::string stored = Files::Read(folder / "PlayerDataFields.cpp").value_or("");
    const size_t begin = header.find("l_mergedBuildings;"), end = header.find("void Validate()");
    ASSERT_TRUE(begin < end && end != header.npos);

    const std::regex declared(R"( (\w+)( = [^,;]+)?[,;])");
    std::istringstream lines(header.substr(begin, end - begin));
    int count = 0;
    for (std::string line; std::getline(lines, line);) {
        line.resize(std::min(line.find("//"), line.size()));
        for (std::sregex_iterator match(line.begin(), line.end(), declared), last; match != last; ++match, ++count) {
            const std::string name = "FIELD(" + match->str(1);
            EXPECT_TRUE(stored.find(name + ")") != stored.npos || stored.find(name + ",") != stored.npos) << name;
        }
    }
    EXPECT_GT(count, 100);
}

TEST_F(PlayerDataTest, NewPlayer) {
    PlayerDataController& player = Start();
    const PlayerData& data = PlayerData::Instance();
    EXPECT_TRUE(player.b_newSave);
    EXPECT_FALSE(player.b_newVersion);
    EXPECT_EQ(data.i_coins, 2000);
    EXPECT_EQ(data.i_heartCount, 5);
    EXPECT_LT(data.d_nextHeartTime, 0);
    EXPECT_TRUE(data.b_expand_use_4_4);
    EXPECT_EQ(data.i_mpLv, 1);
    EXPECT_EQ(data.f_mpExp, 30);
    EXPECT_EQ(data.d_creationTime, START_TIME);
    EXPECT_EQ(data.l_mergedBuildings, std::vector<int>(17));
    ASSERT_EQ(data.l_charData.size(), 1u);
    EXPECT_EQ(data.l_charData[0].ID, "c1");
    EXPECT_EQ(data.l_charData[0].i_lvl, 1);
    EXPECT_EQ(data.l_charData[0].l_csIDs, std::vector<std::string>{"s1_1"});
    for (int seed : {data.seed_free, data.seed_free_type, data.seed_AD, data.seed_AD_type}) {
        EXPECT_TRUE(1 <= seed && seed <= 255) << seed;
    }
}

TEST_F(PlayerDataTest, FriendsHaveDifferentNamesBeforeTheyEnterThem) {
    std::set<std::string> names;
    for (const char* record : {"", R"({"s_name":"Player"})", R"({"s_name":"Player"})"}) {
        Scenes::Clear();
        Preferences::DeleteAll();
        if (*record) Store(record);
        const std::string name = Start().data.s_name;
        EXPECT_EQ(name.size(), std::string("Player 12345").size()) << name;
        EXPECT_EQ(Restart().data.s_name, name);
        names.insert(name);
    }
    EXPECT_EQ(names.size(), 3u);
}

// These names must not change, or records of earlier versions can't be loaded.
TEST_F(PlayerDataTest, StoredNames) {
    Start();
    PlayerData::Save();
    const JsonValue stored = JsonValue::parse(Stored());
    for (const char* key : {"l_mergedBuildings", "i_coins", "countryBuildingData", "l_unpaidGoods", "l_owedPrizes",
                            "l_promises", "I_hScore", "b_quality", "iuc", "fgt", "brfi2u", "new", "bb1", "bdg",
                            "drb2b3", "bjbiap", "d_rec_bundle1_else_real", "d_rec_bundle2_bundle3_real"}) {
        EXPECT_TRUE(stored.contains(key)) << key;
    }
    for (const char* name : {"i_ufo_clicked", "b_doubleGem", "FinishInit", "i_hScore", "l_canUseThemes"}) {
        EXPECT_FALSE(stored.contains(name)) << name;
    }
    EXPECT_TRUE(stored["cellDatas_BuildShop"].is_null());
}

TEST_F(PlayerDataTest, KeptThroughAKill) {
    Start();
    EventCounter best(PlayerData::OnNewHighestScore);
    PlayerData& data = PlayerData::Instance();
    data.RaiseHighScore(1234);
    data.RaiseHighScore(1000);
    data.b_doubleGem = true;
    data.d_doubleCoin = 1700000000.125;
    data.cellDatas_BuildShop.emplace(2)[1]._buyCount = 3;
    data.UpdateAdCount("s2_2", 4);
    data.SetQuality(!data.b_quality());
    const bool wasHigh = data.b_quality();
    PlayerData::SaveAndWrite();
    data.i_coins = 1;
    PlayerData::Save();  // never reaches the disk

    PlayerDataController& player = Restart();
    const PlayerData& read = player.data;
    EXPECT_FALSE(player.b_newSave);
    EXPECT_EQ(read.i_coins, 2000);
    EXPECT_EQ(read.I_hScore(), 1234);
    EXPECT_EQ(best.i_count, 1);  // loading raises no events
    EXPECT_TRUE(read.b_doubleGem);
    EXPECT_EQ(read.d_doubleCoin, 1700000000.125);
    EXPECT_EQ(read.cellDatas_BuildShop.value()[1].buyCount(), 3);
    EXPECT_EQ(read.GetCurrentAdCount("s2_2"), 4);
    EXPECT_EQ(read.b_quality(), wasHigh);

    Frames(1);
    player.data.i_coins = 3;
    PlayerData::Save();
    Clock::AdvanceManual(26);
    Frames(1);
    EXPECT_EQ(Restart().data.i_coins, 3) << "changes that no caller writes reach the disk within 25 s";
}

TEST_F(PlayerDataTest, OldRecord) {
    Store(R"({"i_coins":7,"bdg":true,"l_theme":null,"l_purchasedThemes":["RU"],"later":[1],"s_version":"1.0.0",
              "i_watchedAds":3,"l_sales":[{"ID":"c2_buy"}]})");
    PlayerDataController& player = Start();
    EXPECT_EQ(player.data.i_coins, 7);
    EXPECT_TRUE(player.data.b_doubleGem);
    EXPECT_TRUE(player.data.l_theme.empty());
    EXPECT_EQ(player.data.i_heartCount, 5);
    EXPECT_TRUE(player.data.SelectedDefaultMap);  // because the player owns a theme
    EXPECT_FALSE(player.data.IsCharLocked(Chars::hathren));
    EXPECT_EQ(player.data.f_mpExp, 0);  // repaired, not replaced by a new record
    EXPECT_TRUE(player.b_newVersion);
    EXPECT_EQ(player.data.i_watchedAds, 0);
    EXPECT_EQ(player.data.s_version, PlatformSettings::GetCurrentPlatformInfo()->version);

    // Saved sales are discarded at the start only. Later validation keeps those from the server.
    EXPECT_TRUE(player.data.l_sales.empty());
    SaleData sale;
    sale.ID = "c3_buy";
    player.data.AddSaleData(sale);
    player.data.AddSaleData(sale);
    player.data.Validate();
    EXPECT_EQ(player.data.l_sales.size(), 1u);
}

TEST_F(PlayerDataTest, DamagedRecord) {
    const std::string cut = Cipher::Encrypt(R"({"i_coins":7,)");
    const std::string wrong = Cipher::Encrypt(R"({"i_coins":"many"})");
    std::vector<std::string> aside = {"data_damaged", "data_damaged2", "data_damaged3", "data_damaged4"};
    for (const std::string& stored : {std::string("garbage"), std::string(), cut, wrong}) {
        SCOPED_TRACE(stored);
        Scenes::Clear();
        Preferences::SetText("data", stored);
        const int errors = Log::Count(Log::Level::Error);
        const int warnings = Log::Count(Log::Level::Warning);
        PlayerDataController& player = Start();
        EXPECT_TRUE(player.b_newSave);
        EXPECT_EQ(player.data.i_coins, 2000);
        EXPECT_EQ(Preferences::Text(aside.front(), "none"), stored) << "the backup is never overwritten";
        aside.erase(aside.begin());
        EXPECT_EQ(Log::Count(Log::Level::Error) + Log::Count(Log::Level::Warning), errors + warnings + 1);
    }
}

// Earlier versions kept the key only in its file.
TEST_F(PlayerDataTest, ARestoredKeyRestoresTheProgress) {
    Start().data.i_coins = 7000;
    PlayerData::SaveAndWrite();
    Preferences::Flush();
    const std::string key = Files::Read(m_folder / "key").value();
    Preferences::Delete("key");
    for (int i = 0; i < 2; ++i) {  // the second time must not overwrite the backup
        Preferences::Flush();
        std::filesystem::remove(m_folder / "key");
        std::filesystem::remove(m_folder / "key.before");
        PlayerDataController& stranger = Restart();
        EXPECT_TRUE(stranger.b_isRecordUnreadable);
        EXPECT_EQ(stranger.data.i_coins, 2000);
    }
    Preferences::Flush();
    std::ofstream(m_folder / "key") << key;
    EXPECT_EQ(Restart().data.i_coins, 7000);
    EXPECT_EQ(Restart().data.i_coins, 7000);
}

// Each run flips other bits; use --gtest_repeat to test more.
TEST_F(PlayerDataTest, AChangedBitInAnyStoredFileCostsNoProgress) {
    Start().data.i_coins = 7000;
    PlayerData::Instance().i_heartCount = 9;
    PlayerData::Instance().SetCurrentHighestLevel(11, "US");
    for (int i = 0; i < 2; ++i) {
        PlayerData::SaveAndWrite();
        Preferences::Flush();
    }
    std::map<std::filesystem::path, std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(m_folder)) {
        const std::string content = Files::Read(entry.path()).value();
        if (!content.empty()) files[entry.path()] = content;  // all but the lock
    }
    ASSERT_EQ(files.size(), 4u);

    std::mt19937 dice(1);
    for (int i = 0; i < 200; ++i) {
        Preferences::Open({});
        for (const auto& [path, content] : files) std::ofstream(path, std::ios::binary) << content;
        const auto& [path, content] = *std::next(files.begin(), i % 4);
        const size_t bit = dice() % (content.size() * 8);
        std::string changed = content;
        changed[bit / 8] = static_cast<char>(changed[bit / 8] ^ (1 << bit % 8));
        std::ofstream(path, std::ios::binary) << changed;

        const PlayerData& player = Restart().data;
        ASSERT_EQ(player.i_coins, 7000) << path << " bit " << bit;
        ASSERT_EQ(player.i_heartCount, 9) << path << " bit " << bit;
        ASSERT_EQ(player.GetCurrentHighestLevel("US"), 11) << path << " bit " << bit;
    }
}

TEST_F(PlayerDataTest, EmptyRecordIsSavedAgain) {
    Store("null");
    PlayerDataController& player = Start();
    EXPECT_FALSE(player.b_newSave);
    EXPECT_EQ(player.data.f_mpExp, 30);
    EXPECT_EQ(player.data.d_creationTime, START_TIME);
    EXPECT_NE(Stored(), "null");
}

TEST_F(PlayerDataTest, ReachedByName) {
    Start();
    Fields::Set("Player.PlayerDataController.data.i_coins", "50");
    EXPECT_EQ(PlayerData::Instance().i_coins, 50);
    EXPECT_EQ(Fields::Call("Player.PlayerDataController.ConsumeHeart", {"2", "false"}), "3");
    EXPECT_EQ(Fields::Get("Player.PlayerDataController.data.i_heartCount"), 3);
}

// --- Hearts

TEST_F(PlayerDataTest, HeartsAfterAnAbsence) {
    struct Case {
        int i_count;
        double d_intervalsAgo;
        int i_after;
        bool b_isRefilling;
    };
    PlayerDataController& player = Start();
    const auto interval = static_cast<double>(player.GetConfigTimeForOneHeart());
    for (const Case& entry : {Case{3, 2.5, 5, false}, Case{1, 1.2, 3, true}, Case{0, 1e6, 5, false},
                              Case{4, 0, 5, false}, Case{2, -0.5, 2, true}}) {
        SCOPED_TRACE(entry.d_intervalsAgo);
        player.data.i_heartCount = entry.i_count;
        player.data.d_nextHeartTime = START_TIME - entry.d_intervalsAgo * interval;
        player.CalcHeartOnResume();
        EXPECT_EQ(player.data.i_heartCount, entry.i_after);
        EXPECT_EQ(player.data.d_nextHeartTime > 0, entry.b_isRefilling);
        if (entry.i_after == 3) {
            EXPECT_EQ(player.data.d_nextHeartTime, START_TIME + interval);
        }
    }
}

TEST_F(PlayerDataTest, HeartsInPlay) {
    PlayerDataController& player = Start();
    const auto interval = static_cast<double>(player.GetConfigTimeForOneHeart());
    EXPECT_EQ(player.ConsumeHeart(1, false), 4);
    EXPECT_EQ(player.data.d_nextHeartTime, START_TIME + interval);
    EXPECT_EQ(player.GetNextHeartIntervalFormat(), "02:00");
    Clock::AdvanceManual(interval - 1);
    Frames(1);
    EXPECT_EQ(player.GetCurtHeartsCount(), 4);
    Clock::AdvanceManual(1);
    Frames(2);
    EXPECT_EQ(player.GetCurtHeartsCount(), 5);
    EXPECT_LT(player.data.d_nextHeartTime, 0);

    player.ConsumeHeart(2, false);
    for (const int hearts : {4, 5}) {
        Clock::AdvanceManual(interval);
        Frames(2);
        EXPECT_EQ(player.GetCurtHeartsCount(), hearts);
    }
    player.ConsumeHeart(1, false);
    EXPECT_EQ(player.GainHeart(10, false), 14);
    EXPECT_EQ(player.ConsumeHeart(1, false), 13);
    EXPECT_LT(player.data.d_nextHeartTime, 0);
    EXPECT_EQ(player.ConsumeHeart(20, false), 0);
    EXPECT_EQ(player.ConsumeHeart(-1, false), 0);
    Clock::AdvanceManual(10);
    EXPECT_EQ(player.ConsumeHeart(1, false), 0);
    EXPECT_EQ(player.GetNextHeartInterval(), interval - 10) << "the wait goes on";
}

TEST_F(PlayerDataTest, AClockThatWasYearsAheadCostsNoHeart) {
    PlayerDataController& player = Start();
    Clock::AdvanceManual(20 * 365 * 86400.0);
    player.ConsumeHeart(1, false);
    PlayerData::SaveAndWrite();
    Clock::UseManual(START_TIME);
    Restart();
    Frames(1);
    EXPECT_EQ(PlayerDataController::Instance->GetNextHeartInterval(),
              PlayerDataController::Instance->GetConfigTimeForOneHeart());
}

TEST_F(PlayerDataTest, TimesSavedWithAWrongClockAreCorrected) {
    PlayerData& player = Start().data;
    constexpr double DAY = 86400, WRONG = START_TIME + 20 * 365 * DAY;
    BuildingInfo& building = *player.countryBuildingData->GetSingleBuildInfo("US", 0);
    building.SetIsBuildLock(false);
    player.d_dailyReward = player.d_doubleCoin = player.l_lastTrailThemeTime = building.lastCollectTime = WRONG;
    player.d_firstWin = WRONG;
    player.d_dailyUfoTime = START_TIME + 8 * 3600;
    player.l_charData.front().d_energyRefresh = WRONG;
    player.tickes_dailyDealsEndTime = INT64_MAX;

    SceneObject::Make("Clock").Add<TimeController>().Init();
    Frames(3);
    constexpr double MAX_DAY_SECONDS = DAY + 3601;  // when summer time ends
    EXPECT_LE(player.d_dailyReward, START_TIME + MAX_DAY_SECONDS);
    EXPECT_LE(player.d_doubleCoin, START_TIME + 3601);
    EXPECT_LE(player.d_firstWin, START_TIME + 8 * 3600 + 1);
    EXPECT_LE(player.l_lastTrailThemeTime, START_TIME + 1);
    EXPECT_LE(player.l_charData.front().d_energyRefresh, START_TIME + 301);
    EXPECT_EQ(player.d_dailyUfoTime, START_TIME + 8 * 3600);
    EXPECT_EQ(player.l_lastTrail5_5Time, -1);
    const double endOfDeals = static_cast<double>(player.tickes_dailyDealsEndTime) / 1e7 - 62135596800;
    EXPECT_NEAR(endOfDeals, START_TIME + DAY / 2, DAY * 1.1);

    Clock::AdvanceManual(building.generateTime + 1);
    EXPECT_TRUE(building.CanCollect());
}

TEST_F(PlayerDataTest, HeartsAfterAPause) {
    PlayerDataController& player = Start();
    player.ConsumeHeart(4, false);
    const auto interval = static_cast<double>(player.GetConfigTimeForOneHeart());
    Clock::AdvanceManual(2.5 * interval);
    EventCounter told(PlayerDataController::OnHeartsChanged);
    player.OnPause(false);
    Frames(5);
    EXPECT_EQ(player.GetCurtHeartsCount(), 1);
    Frames(20);
    EXPECT_EQ(player.GetCurtHeartsCount(), 3);
    EXPECT_EQ(told.i_count, 1);
}

// --- Configuration

TEST_F(PlayerDataTest, ConfiguredValues) {
    const auto config = DraveloData::config;
    PlayerDataController& player = Start();

    DraveloData::config["tickets"] = "100;150;200";
    EXPECT_EQ(player.GetConfigThemePriceTicket(), 100);
    player.data.ticketBuyThemeTimes = 5;
    EXPECT_EQ(player.GetConfigThemePriceTicket(), 200);
    DraveloData::config["tickets"] = "100;;3";
    EXPECT_EQ(player.GetConfigThemePriceTicket(), 200);

    DraveloData::config["Headstart_gem"] = "2";
    EXPECT_FALSE(player.GetConfigHeadstartGem());
    DraveloData::config["Headstart_gem"] = "1";
    EXPECT_TRUE(player.GetConfigHeadstartGem());
    DraveloData::config["health_resultpage_probability"] = "0.25";
    EXPECT_EQ(player.GetConfigShowAdRate(), 0.25f);

    DraveloData::config["recover"] = "600";
    EXPECT_EQ(PlayerDataController::ReadHeartSeconds(), 600);
    const int errors = Log::Count(Log::Level::Error);
    DraveloData::config["recover"] = "0";
    EXPECT_EQ(PlayerDataController::ReadHeartSeconds(), 1800);
    EXPECT_EQ(PlayerDataController::ReadHeartSeconds(), 1800);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    DraveloData::config = config;
}

// --- Levels, gallery, themes

TEST_F(PlayerDataTest, HighestLevels) {
    Start();
    PlayerData& data = PlayerData::Instance();
    EventCounter raised(PlayerData::OnNewHighestLevel);
    EXPECT_EQ(data.GetCurrentHighestLevel("RU"), 2);
    data.SetCurrentHighestLevel(2, "RU");
    EXPECT_EQ(raised.i_count, 0);
    data.SetCurrentHighestLevel(6, "RU");
    EXPECT_EQ(raised.i_count, 1);
    data.SetCurrentHighestLevel(4, "RU");
    EXPECT_EQ(data.GetTotalHighestLevel(), 4);
    EXPECT_EQ(raised.i_count, 1);

    Session session;
    session.m_mode = GameMode::Level;
    data.SetCurrentHighestLevel(9, "RU");
    EXPECT_EQ(data.GetCurrentHighestLevel("RU"), 4);

    data.AddMerged(20);
    EXPECT_EQ(data.l_mergedBuildings.size(), 21u);
    EXPECT_EQ(data.l_mergedBuildings[20], 1);
}

TEST_F(PlayerDataTest, GalleryMarks) {
    PlayerDataController& player = Start();
    GameSettings settings;
    settings.i_levels = 16;
    GameSettings::SetInstance(&settings);
    player.data.SetCurrentHighestLevel(4, "US");
    player.data.SetCurrentHighestLevel(3, "RU");
    EXPECT_TRUE(PlayerData::HasSeenBuilding(2, "US"));
    PlayerData::SetSeenBuilding(3, "US");
    EXPECT_TRUE(PlayerData::AnyUnseenBuilding("US"));
    PlayerData::SetSeenBuilding(4, "US");
    EXPECT_FALSE(PlayerData::AnyUnseenBuilding("US"));
    EXPECT_TRUE(PlayerData::AnyUnseenBuilding("RU"));  // each theme has its own flags
    PlayerData::SetSeenBuilding(3, "RU");
    EXPECT_TRUE(Preferences::Has("seen_3"));
    EXPECT_TRUE(Preferences::Has("seen_3_RU"));

    player.ResetGallery();
    EXPECT_FALSE(Preferences::Has("seen_3_RU"));
    EXPECT_FALSE(PlayerData::HasSeenBuilding(3, "RU"));
    EXPECT_EQ(player.data.GetTotalHighestLevel(), 2);
    GameSettings::SetInstance(nullptr);
}

TEST_F(PlayerDataTest, Trials) {
    PlayerDataController& player = Start();
    Session session;
    ThemeController::s_theme = "US";
    EXPECT_TRUE(player.IsCanTrialTheme());
    player.setTryTheme("FR");
    player.TrialTheme();
    EXPECT_EQ(ThemeController::s_theme, "FR");
    EXPECT_FALSE(player.IsCanTrialTheme());
    player.FinishTrialTheme();
    EXPECT_EQ(player.data.s_theme_before_trail, "US");
    Clock::AdvanceManual(172800);
    EXPECT_FALSE(player.IsCanTrialTheme());
    Clock::AdvanceManual(1);
    EXPECT_TRUE(player.IsCanTrialTheme());
    player.data.b_allTheme = true;
    EXPECT_FALSE(player.IsCanTrialTheme());

    player.Trial5_5();
    EXPECT_EQ(session.i_trials, 1);
    player.FinishTrial5_5();
    EXPECT_FALSE(player.IsCanTrial5_5());
    ThemeController::s_theme = "US";
}

TEST_F(PlayerDataTest, BoardSizes) {
    PlayerDataController& player = Start();
    EXPECT_FALSE(player.UseExpandBoard5_5(true));  // not owned
    player.data.b_iap_expand_5_5 = true;
    EXPECT_TRUE(player.UseExpandBoard5_5(true));
    EXPECT_TRUE(player.data.b_expand_use_4_4);
    EXPECT_TRUE(player.UseExpandBoard5_5(false));
    EXPECT_FALSE(player.UseExpandBoard5_5(false));
    EXPECT_FALSE(player.data.b_expand_use_4_4);
}

TEST_F(PlayerDataTest, MergesCountForBuildings) {
    PlayerDataController& player = Start();
    Frames(1);
    std::vector<BuildingInfo>& buildings = player.data.countryBuildingData->countryBuildingDic["US"].buildingInfo;
    buildings[0].reqMergeTimes = 1;
    buildings[0].buildLevel = buildings[1].buildLevel = 5;
    buildings[0].SetIsBuildLock(false);
    BoardEvents::OnMerge(nullptr, 4, false);
    EXPECT_EQ(buildings[0].CurrentMergeTimes(), 0);
    Session session;
    session.m_mode = GameMode::Level;
    BoardEvents::OnMerge(nullptr, 5, false);
    EXPECT_EQ(buildings[0].CurrentMergeTimes(), 0);
    session.m_mode = GameMode::Normal;
    BoardEvents::OnMerge(nullptr, 5, false);
    BoardEvents::OnMerge(nullptr, 5, false);
    EXPECT_EQ(buildings[0].CurrentMergeTimes(), 1);  // capped at what the next star needs
    EXPECT_EQ(buildings[1].CurrentMergeTimes(), 0);  // locked
}

// --- Characters, goods

TEST_F(PlayerDataTest, Characters) {
    Start();
    PlayerData& data = PlayerData::Instance();
    EventCounter ready(PlayerDataController::OnCharReadyLvlUp);
    data.AddCharExp("c1", 99);
    EXPECT_EQ(ready.i_count, 0);
    data.AddCharExp("c1", 99);
    data.AddCharExp("c1", 99);
    EXPECT_EQ(ready.i_count, 1);
    EXPECT_EQ(data.GetCharData("c1")->f_exp, 100);

    EXPECT_FALSE(data.IsCharSkinLocked("c2", "s2_1"));
    EXPECT_TRUE(data.IsCharSkinLocked("c2", "s2_2"));
    data.UnlockCharSkin("c2", "s2_2");
    EXPECT_EQ(Log::LastText(), "Cannot unlock skin before owning char");
    data.UnlockChar("c2");
    data.UnlockCharSkin("c2", "s2_2");
    EXPECT_FALSE(data.IsCharSkinLocked("c2", "s2_2"));
}

TEST_F(PlayerDataTest, ToolsAndBundles) {
    Start();
    PlayerData& data = PlayerData::Instance();
    data.AddPropItem(UFOReward::Renew, 2);
    data.SetPropItem({.itemType = KeshGameAchi1Reward::ItemType::renew, .itemCount = 3});
    data.i_coins = 5;
    data.SetPropItem(UFOReward::Swap, 3);  // has no counter, but still saves the record
    EXPECT_EQ(data.GetPropItem(UFOReward::Renew, -1), 5);
    EXPECT_EQ(data.GetPropItem(UFOReward::Swap, -1), -1);

    EXPECT_FALSE(data.IsUserHasPay());
    PlayerData::UnlockBundle3();
    EXPECT_TRUE(data.b_doubleGem && data.b_tripleDaily && data.b_freeItemFiveTimes && data.b_allTheme &&
                data.b_bundle1);
    EXPECT_EQ(Restart().data.i_coins, 5);
    EXPECT_FALSE(PlayerData::Instance().b_allTheme);  // the purchase code saves this
}

}  // namespace
