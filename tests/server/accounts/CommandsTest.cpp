#include "server/accounts/Commands.h"

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/JsonBinder.h"
#include "engine/data/Resources.h"
#include "game/records/GameProfile.h"
#include "server/accounts/Reply.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t NOW = 1'700'000'000'000, MINUTE = 60'000;

const GameProfile& Profile() {
    static const GameProfile profile = [] {
        GameProfile read;
        const auto file = Resources::FindFile("config/gameProfile.json");
        read.DecodeTables(*ParseJson(*Files::Read(*file)));
        return read;
    }();
    return profile;
}

using Fields = std::map<std::string, std::string, std::less<>>;

// Runs a command. Returns the error, in which case the account is unchanged, or an empty string.
std::string RunCommand(Account& account, const char* command, const Fields& fields = {}, int64_t now = NOW) {
    Account changed = account;
    Commands::ApplyElapsedTime(changed, Profile(), now);
    std::string error = Commands::Find(command)->m_run(changed, {fields, Profile(), now});
    if (error.empty()) account = changed;
    return error;
}

std::string Play(Account& account, const char* place, int64_t now = NOW) {
    static int room = 0;
    const Fields fields{{"room", "r" + std::to_string(++room)}, {"char", "c1"}, {"r", place}};
    const std::string error = RunCommand(account, "startBattle", fields, now);
    return error.empty() ? RunCommand(account, "completeBattle", fields, now) : error;
}

TEST(AccountCommands, RewardsOfAMatch) {
    const struct {
        const char* place;
        int level, levelAfter, exp, charExp, coins, energy;
    } CASES[]{
        {"1", 1, 1, 34, 600, 1100, 3}, {"2", 1, 1, 33, 350, 700, 2}, {"3", 1, 1, 32, 200, 500, 2},
        {"4", 1, 1, 31, 100, 400, 2},  {"2", 5, 5, 33, 420, 840, 2},  // level 5: 20 % more
    };
    for (const auto& [place, level, levelAfter, exp, charExp, coins, energy] : CASES) {
        SCOPED_TRACE(place);
        Account account = Commands::NewAccount(Profile());
        account.i_level = level;
        EXPECT_EQ(Play(account, place), "");
        EXPECT_EQ(account.i_level, levelAfter);
        EXPECT_EQ(account.i_exp, exp);
        EXPECT_EQ(account.Find("c1")->i_exp, charExp);
        EXPECT_EQ(account.i_coins, coins);
        EXPECT_EQ(account.Find("c1")->i_energy, energy);
    }
}

TEST(AccountCommands, FirstWinBonusEveryEightHoursAndLevelBonusAtOnce) {
    Account account = Commands::NewAccount(Profile());
    account.i_exp = 36;
    Play(account, "1");
    EXPECT_EQ(account.i_level, 2);
    EXPECT_EQ(account.i_exp, 0);
    EXPECT_EQ(account.i_coins, 1150);
    Play(account, "1", NOW + 479 * MINUTE);
    EXPECT_EQ(account.i_coins, 1150 + 1050);
    Play(account, "1", NOW + 480 * MINUTE);
    EXPECT_EQ(account.i_coins, 1150 + 1050 + 1150);
}

// The server's clock was a year ahead when the last first win was recorded.
TEST(AccountCommands, AClockThatWasSetBackDelaysTheNextFirstWinByEightHoursAtMost) {
    Account account = Commands::NewAccount(Profile());
    Play(account, "1", NOW + int64_t{365} * 24 * 60 * MINUTE);
    Play(account, "1");
    EXPECT_EQ(account.i_coins, 1100 + 1000);
    Play(account, "1", NOW + 480 * MINUTE);
    EXPECT_EQ(account.i_coins, 1100 + 1000 + 1150) << "including the bonus of the new level";
}

TEST(AccountCommands, AMatchIsPaidOnceAndDoubledOnce) {
    Account account = Commands::NewAccount(Profile());
    const Fields match{{"room", "r"}, {"char", "c1"}, {"r", "2"}};
    EXPECT_EQ(RunCommand(account, "completeBattle", match), Commands::UNKNOWN);
    EXPECT_EQ(RunCommand(account, "completeBattle", {{"room", ""}, {"char", ""}, {"r", "1"}}), Commands::UNKNOWN);
    EXPECT_EQ(RunCommand(account, "doubleReward"), Commands::UNKNOWN);
    EXPECT_EQ(RunCommand(account, "startBattle", match), "");
    for (const char* place : {"0", "5", "", "1e9"}) {
        EXPECT_EQ(RunCommand(account, "completeBattle", {{"room", "r"}, {"char", "c1"}, {"r", place}}),
                  Commands::INVALID);
    }
    EXPECT_EQ(RunCommand(account, "completeBattle", match), "");
    EXPECT_EQ(RunCommand(account, "completeBattle", match), "") << "repeated because the response was lost";
    EXPECT_EQ(account.i_coins, 700);
    EXPECT_EQ(account.Find("c1")->i_energy, 2);
    EXPECT_EQ(RunCommand(account, "doubleReward"), "");
    EXPECT_EQ(RunCommand(account, "doubleReward"), "") << "repeated because the response was lost";
    EXPECT_EQ(account.i_coins, 1400);
    EXPECT_EQ(account.Find("c1")->i_exp, 700);
}

// The place rises when another player's result arrives late. In the end the account is the same as if the last place
// had been known at once.
TEST(AccountCommands, TheDifferenceIsPaidWhenAPlaceRises) {
    for (const char* places : {"21", "431", "312", "42", "1"}) {
        SCOPED_TRACE(places);
        Account known = Commands::NewAccount(Profile()), risen = known;
        Fields match{{"room", "r"}, {"char", "c1"}, {"r", "1"}};
        for (Account* account : {&known, &risen}) {
            account->i_level = 5;
            EXPECT_EQ(RunCommand(*account, "startBattle", match), "");
        }
        match["r"] = std::string(1, *std::ranges::min_element(std::string_view(places)));
        EXPECT_EQ(RunCommand(known, "completeBattle", match), "");
        for (const char place : std::string_view(places)) {
            match["r"] = std::string(1, place);
            EXPECT_EQ(RunCommand(risen, "completeBattle", match), "");
        }
        for (Account* account : {&known, &risen}) EXPECT_EQ(RunCommand(*account, "doubleReward"), "");
        EXPECT_EQ(Json::Write(risen), Json::Write(known));
    }
}

// Clients repeat a command when they receive no response.
TEST(AccountCommands, RepeatedCommandsHaveNoFurtherEffect) {
    Account rich = Commands::NewAccount(Profile());
    rich.i_coins = 100'000;
    rich.l_characters.push_back(Commands::NewCharacter("c2", Profile()));
    rich.Find("c1")->i_exp = 2000;
    Play(rich, "1");
    RunCommand(rich, "startBattle", {{"room", "now"}, {"char", "c1"}});
    for (const Commands::Command& command : Commands::All()) {
        SCOPED_TRACE(command.s_name);
        const std::string name(command.s_name);
        const Fields fields{{"room", "now"}, {"char", name == "buyChar" ? "c4" : "c1"},
                            {"r", "1"},      {"skin", name == "buySkin" ? "s1_2" : "s2_2"},
                            {"hc", "7"},     {"name", "Anna"},
                            {"g", "5"}};
        Account once = rich;
        EXPECT_EQ(RunCommand(once, name.c_str(), fields), "");
        Account twice = once;
        RunCommand(twice, name.c_str(), fields);
        EXPECT_EQ(Json::Write(once), Json::Write(twice));
    }
}

TEST(AccountCommands, LostMatchesCostEnergyWhichRefillsOverTime) {
    Account account = Commands::NewAccount(Profile());
    const Fields match{{"room", "a"}, {"char", "c1"}};
    EXPECT_EQ(RunCommand(account, "startBattle", match), "");
    EXPECT_EQ(RunCommand(account, "startBattle", match), "") << "repeated command";
    EXPECT_EQ(account.Find("c1")->i_energy, 3);
    EXPECT_EQ(RunCommand(account, "startBattle", {{"room", "b"}, {"char", "c1"}}), "");
    EXPECT_EQ(account.Find("c1")->i_energy, 2) << "the previous match is given up";
    EXPECT_EQ(RunCommand(account, "giveupBattle", match), "");
    EXPECT_EQ(account.Find("c1")->i_energy, 2) << "it has already ended";
    EXPECT_EQ(RunCommand(account, "giveupBattle", {{"room", "b"}, {"char", "c1"}}, NOW + MINUTE), "");
    EXPECT_EQ(account.Find("c1")->i_energy, 1);

    const Fields last{{"room", "c"}, {"char", "c1"}, {"r", "4"}};
    EXPECT_EQ(RunCommand(account, "startBattle", last, NOW + MINUTE), "");
    EXPECT_EQ(RunCommand(account, "completeBattle", last, NOW + MINUTE), "");
    EXPECT_EQ(RunCommand(account, "startBattle", match, NOW + MINUTE), Commands::NO_ENERGY);
    EXPECT_EQ(RunCommand(account, "startBattle", last, NOW + MINUTE), "") << "a rematch";

    const struct {
        int64_t after;
        int energy;
        int64_t rest;
    } CASES[]{{-20 * MINUTE, 0, NOW - 20 * MINUTE},  // the clock was ahead
              {5 * MINUTE - 1, 0, NOW},
              {5 * MINUTE, 1, NOW + 5 * MINUTE},
              {14 * MINUTE, 2, NOW + 10 * MINUTE},
              {15 * MINUTE, 3, 0},
              {900 * MINUTE, 3, 0}};
    for (const auto& [after, energy, rest] : CASES) {
        Account later = account;
        Commands::ApplyElapsedTime(later, Profile(), NOW + after);
        EXPECT_EQ(later.Find("c1")->i_energy, energy) << after;
        EXPECT_EQ(later.Find("c1")->i_rest, rest) << after;
    }
}

TEST(AccountCommands, PricesAndRequirements) {
    using namespace Commands;
    const struct {
        const char* command;
        Fields fields;
        int coins, exp;
        const char* error;
        int coinsAfter;
    } CASES[]{
        {"buyChar", {{"char", "c4"}}, 9999, 0, NOT_ENOUGH_COINS, 9999},
        {"buyChar", {{"char", "c4"}}, 10000, 0, "", 0},
        {"buyChar", {{"char", "c2"}}, 0, 0, "", 0},  // free of charge here: the game has already deducted the gems
        {"buyChar", {{"char", "c5"}}, 0, 0, "", 0},
        {"buyChar", {{"char", "c1"}}, 99999, 0, ALREADY_OWNED, 99999},
        {"buyChar", {{"char", "c9"}}, 99999, 0, UNKNOWN, 99999},
        {"unlockCharLv", {{"char", "c1"}}, 3000, 1999, NOT_ENOUGH_EXP, 3000},
        {"unlockCharLv", {{"char", "c1"}}, 2999, 2000, NOT_ENOUGH_COINS, 2999},
        {"unlockCharLv", {{"char", "c1"}}, 3000, 2000, "", 0},
        {"unlockCharLv", {{"char", "c4"}}, 3000, 2000, NOT_OWNED, 3000},
        {"buySkin", {{"skin", "s1_1"}}, 9, 0, ALREADY_OWNED, 9},
        {"buySkin", {{"skin", "s1_2"}}, 9, 0, "", 9},
        {"buySkin", {{"skin", "s3_2"}}, 9000, 0, NOT_OWNED, 9000},
        {"buySkin", {{"skin", "s2_2"}}, 9, 0, UNKNOWN, 9},
        {"watchAdFor", {{"skin", "s1_2"}}, 9, 0, UNKNOWN, 9},
        {"watchAdFor", {{"hc", std::string(65, '7')}, {"skin", "s2_2"}}, 9, 0, INVALID, 9},
        {"refillEnergy", {{"char", "c2"}}, 9, 0, NOT_OWNED, 9},
        {"reportG", {{"g", "-1"}}, 9, 0, INVALID, 9},
        {"reportG", {{"g", "2147483648"}}, 9, 0, INVALID, 9},
        {"setName", {{"name", "\x01\x1f"}}, 9, 0, "invalid_name", 9},
        {"setName", {{"name", "1234567890123456789012345"}}, 9, 0, "invalid_name", 9},
    };
    for (const auto& [command, fields, coins, exp, error, coinsAfter] : CASES) {
        SCOPED_TRACE(fmt::format("{} {}", command, fields.begin()->second));
        Account account = NewAccount(Profile());
        account.i_coins = coins;
        account.Find("c1")->i_exp = exp;
        EXPECT_EQ(RunCommand(account, command, fields), error);
        EXPECT_EQ(account.i_coins, coinsAfter);
    }
    Account account = NewAccount(Profile());
    account.Find("c1")->i_exp = 2000;
    account.i_coins = 3000;
    RunCommand(account, "unlockCharLv", {{"char", "c1"}});
    EXPECT_EQ(account.Find("c1")->i_level, 2);
    EXPECT_EQ(account.Find("c1")->i_exp, 0);
    account.Find("c1")->i_level = 3;
    EXPECT_EQ(RunCommand(account, "unlockCharLv", {{"char", "c1"}}), TOP_LEVEL);

    RunCommand(account, "buyChar", {{"char", "c2"}});
    for (int i = 1; i <= 5; ++i) {
        EXPECT_EQ(RunCommand(account, "watchAdFor", {{"skin", "s2_2"}}), "");
        EXPECT_EQ(account.Find("c2")->l_skins.size(), i < 5 ? 1u : 2u);
    }
    RunCommand(account, "setName", {{"name", "Zoë\n\xF0\x9F\x8F\xA0"}});
    EXPECT_EQ(account.s_name, "Zoë\xF0\x9F\x8F\xA0");
}

TEST(AccountCommands, ResponsesContainChangesAndRecordsRestoreLostAccounts) {
    Account account = Commands::NewAccount(Profile());
    account.i_coins = 10000;
    const Account before = account;
    RunCommand(account, "buyChar", {{"char", "c4"}});
    EXPECT_EQ(Commands::DescribeUser(&before, account, 7, false),
              R"({"hc":"7","c":0,"chars":{"c4":{"e":3,"exp":0,"lv":1,"skins":["s4_1"]}}})");

    Play(account, "2");
    RunCommand(account, "watchAdFor", {{"skin", "s4_2"}});
    account.Find("c1")->l_skins.push_back("s1_2");
    account.i_gems = 5;
    const std::string whole = Commands::DescribeUser(nullptr, account, 8, true);
    EXPECT_NE(whole.find(R"("g":5)"), std::string::npos);
    const auto restore = [](const std::string& user) {
        Account restored = Commands::NewAccount(Profile());
        const Fields fields{{"User", user}};
        Commands::Restore(restored, {fields, Profile(), NOW, true});
        return restored;
    };
    EXPECT_EQ(Commands::DescribeUser(nullptr, restore(whole), 8, false),
              Commands::DescribeUser(nullptr, account, 8, false));

    const Account greedy = restore(
        R"({"lv":99,"exp":-4,"c":-5,"n":"\n","chars":{"c9":{},"c4":{"lv":9,"e":50,"exp":77,"skins":["s1_2","x"]}}})");
    EXPECT_EQ(
        Commands::DescribeUser(nullptr, greedy, 1, false),
        R"({"hc":"1","c":0,"exp":0,"lv":20,"wb":0,"adItems":{"skins":{}},)"
        R"("chars":{"c1":{"e":3,"exp":0,"lv":1,"skins":["s1_1"]},"c4":{"e":3,"exp":0,"lv":3,"skins":["s4_1"]}}})");
    EXPECT_EQ(restore("[").l_characters.size(), 1u);
    EXPECT_EQ(restore(R"({"c":9,"chars":[]})").i_coins, 0) << "a partly invalid account is rejected as a whole";

    RunCommand(account, "resetAccount");
    const Fields login{{"User", whole}};
    EXPECT_EQ(Commands::Find("login")->m_run(account, {login, Profile(), NOW, true}), "");
    EXPECT_EQ(account.i_coins, 0) << "the player has deleted this progress";
}

}  // namespace
