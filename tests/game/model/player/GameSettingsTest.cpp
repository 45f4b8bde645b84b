/*
 * Checks where the game settings get their values and which source wins. The sources are the
 * saucer numbers in DraveloData, the "gameConfig" JSON in the custom data, CSV tables packaged
 * with the game, and tables in the server's game profile. SetUp creates the controllers but
 * doesn't call Init, so a test can place a configuration first or look at the values without
 * tables. Later changes take effect through OnFetchFinish or RefreshConfig. DraveloData::config
 * and the typed configuration are global, and TearDown empties both.
 */
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/JsonBinder.h"
#include "engine/data/Resources.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettingsController.h"
#include "game/model/services/ClientServerController.h"
#include "tests/game/model/player/RecordFixture.h"

#include <fstream>

namespace {

class GameSettingsTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Start();
        m_controller = &SceneObject::Make("Settings").Add<GameSettingsController>();
        m_settings = &m_controller->settings;
        m_server = &SceneObject::Make("Server").Add<ClientServerController>();
    }
    void TearDown() override {
        RecordFixture::TearDown();
        DraveloData::config.clear();
        AppConfigController::GetInstance()->updateAppConfig({}, {}, {}, {}, {});
    }

    // Replaces the custom data as a whole. The settings don't change until Init or RefreshConfig
    // is called afterwards.
    static void SetGameConfig(const std::string& text) {
        AppCustomData custom{{{"gameConfig", text}}};
        AppConfigController::GetInstance()->updateAppConfig({}, {}, {}, std::move(custom), {});
    }
    // Writes the table as an asset and returns its path.
    std::string WriteTable(const std::string& text) {
        Resources::AddRoot(m_folder);
        // The temporary stream is destroyed at the end of this statement, so the file is complete
        // and closed before it is loaded.
        std::ofstream(m_folder / "table.csv") << text;
        // Each table uses the same name. Without this, a second WriteTable in a test could get the
        // first table again.
        Resources::Free("table");
        return "table";
    }

    GameSettingsController* m_controller = nullptr;
    // Points into m_controller and is valid only as long as that component exists.
    GameSettings* m_settings = nullptr;
    ClientServerController* m_server = nullptr;
};

TEST_F(GameSettingsTest, SaucerNumbersApplyTogetherOrNotAtAll) {
    m_controller->Init();
    EXPECT_EQ(m_settings->range_ufoInterval.to, m_settings->ufoSettingsFromRemote.at(1));

    // The order is interval start, interval end, free count, gem chance and IAP chance. The count
    // 3.9 is cut to 3, and the sixth number is ignored.
    DraveloData::config["ufo_Settings"] = "10, 20, 3.9, 0.5, 0.25, 7";
    DraveloData::OnFetchFinish();
    // In turn: nothing, too few numbers, not a number, a reversed interval, a start of 0, an
    // infinite end, a count too large for an int, and nan. Several of them begin with usable
    // numbers, which must not be applied either.
    for (const char* text :
         {"", "1,2,3,4", "1,2,x,4,5", "30,20,1,1,1", "0,20,1,1,1", "5,inf,1,1,1", "5,6,1e30,1,1", "nan,6,1,1,1"}) {
        SCOPED_TRACE(text);
        DraveloData::config["ufo_Settings"] = text;
        DraveloData::OnFetchFinish();
        EXPECT_EQ(m_settings->range_ufoInterval.from, 10);
        EXPECT_EQ(m_settings->range_ufoInterval.to, 20);
        EXPECT_EQ(m_settings->config.i_ufo_free, 3);
        EXPECT_EQ(m_settings->f_ufoGemADChance, 0.5f);
        EXPECT_EQ(m_settings->f_ufoIAPChance, 0.25f);
    }
}

// Unlike the saucer numbers, the values in gameConfig are judged one by one, so 5 and 8 apply next
// to the refused ones.
TEST_F(GameSettingsTest, InvalidNumbersKeepTheCurrentValue) {
    m_controller->Init();
    const int errors = Log::Count(Log::Level::Error);
    const GameSettings before = *m_settings;
    SetGameConfig(R"({"i_cost_theme":-1,"i_cont_free":-4,"i_ufo_free":5,
                      "v1040":{"i_cost_remove":-100,"i_ufoReward":[9,-9],"f_adsInterval":1e30,"i_cost_rewind":8}})");
    m_controller->RefreshConfig();
    EXPECT_EQ(m_settings->i_cost_theme, before.i_cost_theme);
    EXPECT_EQ(m_settings->config.i_cost_theme, before.config.i_cost_theme);
    EXPECT_EQ(m_settings->config.i_cont_free, before.config.i_cont_free);
    EXPECT_EQ(m_settings->i_cost_remove, before.i_cost_remove);
    // The list [9,-9] is refused as a whole because of its second number; the 9 isn't applied
    // alone.
    EXPECT_EQ(m_settings->i_ufoADsReward, before.i_ufoADsReward);
    EXPECT_EQ(m_settings->f_adsInterval, before.f_adsInterval);
    EXPECT_EQ(m_settings->config.i_ufo_free, 5) << "valid values are applied";
    EXPECT_EQ(m_settings->i_cost_rewind, 8);
    // The five are i_cost_theme, i_cont_free, i_cost_remove, i_ufoReward and f_adsInterval. The
    // list counts as one value.
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 5) << "one error per invalid value";
}

TEST_F(GameSettingsTest, GameConfigOverridesOnlyItsOwnValues) {
    const GameSettings before = *m_settings;
    // Set before Init, which therefore has to apply it on top of the defaults. Values in "v1040"
    // and values outside it both count.
    SetGameConfig(R"({"i_ufo_free":2,"v1040":{"f_ufoInterval":{"from":5,"to":6},"i_cost_rewind":7}})");
    m_controller->Init();
    EXPECT_EQ(m_settings->range_ufoInterval.from, 5);
    EXPECT_EQ(m_settings->config.i_ufo_free, 2);
    EXPECT_EQ(m_settings->i_cost_rewind, 7);
    EXPECT_EQ(m_settings->i_cost_remove, before.i_cost_remove);
    EXPECT_EQ(m_settings->i_ufoGemReward_first, before.i_ufoGemReward_first);
    EXPECT_EQ(m_settings->i_ufoADsReward, before.i_ufoADsReward);
    EXPECT_EQ(m_settings->i_cost_theme, before.i_cost_theme);

    // A finished fetch applies the saucer numbers again, and these replace the 5 and the 2 that
    // came from gameConfig.
    DraveloData::OnFetchFinish();
    const std::vector<float>& saucer = m_settings->ufoSettingsFromRemote;
    EXPECT_EQ(m_settings->range_ufoInterval.from, saucer.at(0));
    EXPECT_EQ(m_settings->config.i_ufo_free, static_cast<int>(saucer.at(2)));

    SetGameConfig(R"({"i_cost_theme":9,"v1040":{"i_ufoReward_noADs":0}})");
    m_controller->RefreshConfig();
    EXPECT_EQ(m_settings->i_cost_theme, 9);
    EXPECT_EQ(m_settings->i_ufoGemReward_noAds, 0);
    // The one value i_ufoReward_noADs sets this field as well as i_ufoGemReward_noAds.
    EXPECT_EQ(m_settings->i_ufoGemReward_first, 0);

    // A value of the wrong type rejects the whole document, so i_cost_theme stays 9. A number out
    // of range would have cost only itself.
    SetGameConfig(R"({"i_cost_theme":1,"v1040":{"i_cost_rewind":"free"}})");
    m_controller->RefreshConfig();
    EXPECT_EQ(m_settings->i_cost_theme, 9);
    // A null "v1040" is allowed: the outer value applies, and i_cost_rewind keeps the 7 from the
    // first configuration.
    SetGameConfig(R"({"i_cost_theme":1,"v1040":null})");
    m_controller->RefreshConfig();
    EXPECT_EQ(m_settings->i_cost_theme, 1);
    EXPECT_EQ(m_settings->i_cost_rewind, 7);
}

// --- Level tables

TEST_F(GameSettingsTest, PlayerLevelsAreReadByColumnName) {
    // The columns are out of order and "Lv" appears twice; the second one counts, so the first row
    // is level 3 and not 0. The blank line is skipped silently. The last three rows are errors: a
    // level that is no number, an exp that is no number, and level 3 again.
    m_controller->csv_mpLv = WriteTable(
        "Exp Multiplier,Lv,Lv,Coin Multiplier,Lv Up Exp\n"
        "10%,0,3,15%,120\n"
        "\n"
        "1%,0,x,1%,1\n"
        "1%,0,12,1%,abc\n"
        "1%,0,3,1%,1\n");
    const int errors = Log::Count(Log::Level::Error);
    m_controller->LoadMPLv_CSV();
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 3);
    ASSERT_EQ(m_controller->l_mpLv.size(), 1u);
    const auto& level = m_controller->d_mpLvl.at(3);
    EXPECT_EQ(level.f_lvl_req_exp, 120);
    // Percentages become fractions: 15% is 0.15 and 10% is 0.1.
    EXPECT_FLOAT_EQ(level.f_coin_mul, 0.15f);
    EXPECT_FLOAT_EQ(level.f_exp_mul, 0.1f);
    // The row of level 12 was dropped for its exp "abc", yet its level still raises the maximum.
    EXPECT_EQ(m_controller->i_maxMpLvl, 12);

    m_controller->csv_mpLv = WriteTable("Lv\n\n\nx\n");
    m_controller->LoadMPLv_CSV();
    // The x is on the fourth line of the text. It is reported as 3, so blank lines count but the
    // header doesn't.
    EXPECT_EQ(Log::LastText(), "error at line 3");
    m_controller->csv_mpCharLv = WriteTable("Char Lv,Char Exp Needs\n");
    m_controller->LoadMPCharLv_CSV();
    // A table with nothing but a header is valid and gives no levels.
    EXPECT_TRUE(m_controller->l_mpCharLv.empty());
    EXPECT_EQ(m_controller->i_maxCharLvl, 0);
}

TEST_F(GameSettingsTest, PackagedTablesApplyBeforeTheFirstLogin) {
    constexpr float DEFAULT_EXP = 100;
    EXPECT_EQ(m_settings->GetMPExpForLvlUp(1), DEFAULT_EXP);  // no table loaded
    m_controller->Init();
    const auto& levels = m_controller->d_mpLvl;
    const int last = m_settings->GetMaxMPLvl();
    // The checks below read the rows 2 and 3 with at(), which would throw in a shorter table.
    ASSERT_GT(last, 5);
    EXPECT_EQ(m_settings->GetMPExpForLvlUp(1), levels.at(2).f_lvl_req_exp)
        << "the row of the next level contains the price";
    // The last level has no next row, so the default price is used.
    EXPECT_EQ(m_settings->GetMPExpForLvlUp(last), DEFAULT_EXP);
    EXPECT_EQ(m_settings->GetMPCoinMultiplier(3), levels.at(3).f_coin_mul);
    // Beyond the table the bonus is 0.15 per level; with 10 levels, level 20 would get 3.
    EXPECT_FLOAT_EQ(m_settings->GetMPCoinMultiplier(2 * last), 0.15f * 2 * static_cast<float>(last));
    // Level 3 with 5 exp has paid the steps to levels 2 and 3, so it adds those two rows and the
    // 5.
    EXPECT_EQ(m_settings->GetAccumulatedMPExp(3, 5), levels.at(2).f_lvl_req_exp + levels.at(3).f_lvl_req_exp + 5);

    const auto& characterLevels = m_controller->d_mpCharLvl;
    const int highest = m_settings->GetCharMaxLvl("c1");
    EXPECT_EQ(m_settings->GetCharExpForLvlUp("c1", highest - 1), characterLevels.at(highest).f_lvl_up_exp);
    EXPECT_EQ(m_settings->GetCharSkinList("c2"), (std::vector<std::string>{"s2_1", "s2_2"}));
}

TEST_F(GameSettingsTest, ServerTablesApplyOnceReceived) {
    m_controller->Init();
    const int packagedLevels = m_settings->GetMaxMPLvl();
    m_server->b_isLoggedIn = true;
    GameProfile& profile = m_server->cache_gameProfile;
    int errors = Log::Count(Log::Level::Error);
    // Logged in, but the profile is still empty. The coin bonus becomes 1 and the character bonus
    // comes from the package, with one error logged for each.
    EXPECT_EQ(m_settings->GetMPCoinMultiplier(3), 1);
    EXPECT_FLOAT_EQ(m_settings->GetMPCharExpMultiplier(3), 0.1f);  // from the packaged table
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 2);

    // The first list holds the exp and the third the coin factors. Index 2 is the price of going
    // from level 2 to 3, hence 20, and level 3 has no next entry. The factor 1.1 is returned as a
    // bonus of 0.1.
    profile.playerProfile = {{0, 10, 20}, {1, 1.5f}, {1, 1.1f, 1.2f}};
    EXPECT_EQ(m_settings->GetMaxMPLvl(), 3);
    EXPECT_EQ(m_settings->GetMPExpForLvlUp(2), 20);
    EXPECT_EQ(m_settings->GetMPExpForLvlUp(3), 0);
    EXPECT_NEAR(m_settings->GetMPCoinMultiplier(2), 0.1f, 1e-6);
    errors = Log::Count(Log::Level::Error);
    // A level past the end gets the last factor, 1.2, and logs an error.
    EXPECT_NEAR(m_settings->GetMPCoinMultiplier(7), 0.2f, 1e-6);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);

    profile.charUpgradeProfile.l_exp = {0, 5};
    profile.d_charProfile["c1"].priceType = PriceType::MPCoin;
    profile.d_charProfile["c1"].l_upMpCoin = {1, 2, 3, 4};
    // c1 has four prices in its MPCoin list, so its maximum is 4. The unknown c9 falls back to the
    // two entries of l_exp.
    EXPECT_EQ(m_settings->GetCharMaxLvl("c1"), 4);
    EXPECT_EQ(m_settings->GetCharMaxLvl("c9"), 2);
    EXPECT_EQ(m_settings->CharIDListByGameID("VeldariaUS"), (std::vector<std::string>{"c1"}));

    SkinProfile always, old, other;
    always.s_ID = "s1_3";
    old.s_ID = "s1_4";
    old.d_end = 5;
    other.s_ID = "s2_1";
    profile.l_skinProfile = {always, old, other};
    // For c1 only ids beginning with s1 count. s1_4 is left out because its end has passed, while
    // s1_3 has no end set.
    EXPECT_EQ(m_settings->GetCharSkinList("c1"), (std::vector<std::string>{"s1_3"}));

    // A dry run uses the packaged tables again, even though the login and the profile remain.
    m_server->b_dryRun = true;
    EXPECT_EQ(m_settings->GetMaxMPLvl(), packagedLevels);
    EXPECT_EQ(m_settings->CharIDListByGameID("VeldariaRU"), (std::vector<std::string>{"c5"}));
}

TEST_F(GameSettingsTest, PackagedTablesMatchTheLocalServers) {
    m_controller->Init();
    // Gathers the settings into one list of numbers. It reads them anew on every call, so the same
    // function serves before and after the profile is filled.
    const auto values = [this] {
        const GameSettings& settings = *m_settings;
        std::vector<float> all{static_cast<float>(settings.GetMaxMPLvl()), static_cast<float>(settings.GetCharMaxLvl()),
                               settings.GetCharEnergyRefreshTime(), static_cast<float>(settings.GetMaxCharEnergy())};
        for (int level = 1; level < settings.GetMaxMPLvl(); ++level) {
            all.push_back(settings.GetMPExpForLvlUp(level));
            for (const float bonus : {settings.GetMPCoinMultiplier(level), settings.GetMPCharExpMultiplier(level)}) {
                // Rounds to thousandths, because a bonus computed in two ways, such as 0.15 and
                // 1.15 - 1, can differ in its last bits.
                all.push_back(std::round(bonus * 1000));
            }
        }
        for (int level = 1; level < settings.GetCharMaxLvl(); ++level) {
            all.push_back(settings.GetCharExpForLvlUp("c1", level));
            for (const char* id : {"c1", "c2"}) {
                const PriceData price = PriceController::GetCharLvlUpPrice(id, level);
                // Adds both currencies, as a price may be in either; the list needs one number for
                // each step.
                all.push_back(static_cast<float>(price.i_coin + price.i_mpCoin));
            }
        }
        // Goes past both ends of the usual places, so the results for 0 and 5 are compared too.
        for (int place = 0; place <= 5; ++place) {
            all.push_back(settings.GetRewardExp(place));
            all.push_back(settings.GetRewardCharExp(place));
            all.push_back(static_cast<float>(settings.GetRewardMPCoins(place)));
        }
        all.push_back(settings.GetMPCharExp_FW(1));
        all.push_back(settings.GetMPCoin_FW(1));
        return all;
    };
    const std::vector<float> packaged = values();
    GameProfile& profile = m_server->cache_gameProfile;
    const auto file = Resources::FindFile("config/gameProfile.json");
    ASSERT_TRUE(file);
    profile.DecodeTables(*ParseJson(*Files::Read(*file)));
    EXPECT_EQ(values(), packaged);

    // Tables changed on the server affect the rewards of a match.
    profile.DecodeTables(*ParseJson(R"({"rankRD": [{"exp": 7, "cExp": 8, "c": 9}], "firstWin": {"c": 50}})"));
    // Place 1 reads the first entry of rankRD, so places count from 1 and the list from 0.
    EXPECT_EQ(m_settings->GetRewardExp(1), 7);
    EXPECT_EQ(m_settings->GetRewardCharExp(1), 8);
    EXPECT_EQ(m_settings->GetRewardMPCoins(1), 9);
    EXPECT_EQ(m_settings->GetMPCoin_FW(1), 50);
}

TEST_F(GameSettingsTest, WhatNewPlayersGetFree) {
    PlayerData& data = PlayerData::Instance();
    data.b_new_player_free = true;
    data.i_ufo_clicked = 1;
    EXPECT_TRUE(m_settings->FreeUFO(true));
    EXPECT_FALSE(m_settings->FreeUFO(false));
    // The limit is exclusive: 599 is still free of ads and 600 no longer is.
    data.f_game_time = 599;
    EXPECT_TRUE(m_settings->NoInterAds());
    data.f_game_time = 600;
    EXPECT_FALSE(m_settings->NoInterAds());
    // Init wasn't called, so these rewards don't depend on a loaded table.
    EXPECT_EQ(m_settings->GetRewardCharExp(1), 500);
    EXPECT_EQ(m_settings->GetRewardCharExp(5), 0);
}

}  // namespace
