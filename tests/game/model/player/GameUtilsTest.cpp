/*
 * Checks the helpers in GameUtils. The first tests call plain conversions for versions, seats,
 * names and scores, which need no scene. Those based on Purchases start with a player who owns 400
 * coins and 300 MP coins, and check what a purchase takes, which callback it calls, when a bundle
 * is shown and how a reward is drawn. The server address and the player data are shared, so the
 * fixture sets them before each test.
 */
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/player/GameUtils.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/MainThreadCall.h"
#include "game/records/UFOReward.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/game/screens/economy/ScopedStore.h"

namespace {

// Each part takes two decimal digits, and two more are added at the end: 2.1 gives (2 * 100 + 1) *
// 100 = 20100. So 2.1 and 2.1.0 have different numbers. The x counts as 0, and the fifth 21 is
// ignored, which keeps the result within an int.
TEST(GameUtils, Versions) {
    const std::pair<const char*, int> CASES[]{{"2.1.0", 2010000},
                                              {"2.1", 20100},
                                              {"1.10", 11000},
                                              {"1.9", 10900},
                                              {"1.x.3", 1000300},
                                              {"", 0},
                                              {"21.21.21.21.21", 2121212100}};  // the first part exceeds its maximum
    for (const auto& [version, number] : CASES) {
        EXPECT_EQ(GameUtils::VersionNumber(version), number) << version;
    }
    // The first version may equal the second and has to be checked against both others: 2.1.0
    // fails when it is below 2.1.1 and above 2.0.0.
    EXPECT_TRUE(GameUtils::CheckVersion("2.1.0", "2.1.0", "2.2.0"));
    EXPECT_FALSE(GameUtils::CheckVersion("2.1.0", "2.1.1", "2.0.0"));
}

TEST(GameUtils, SeatsBombsAndNames) {
    // Bombs are numbered from 5, so 8 belongs to index 4 and 5 to index 1.
    EXPECT_EQ(GameUtils::Bomb2Index(8), 4);
    EXPECT_EQ(GameUtils::Bomb2Index(5), 1);
    EXPECT_TRUE(GameUtils::BombBelongsTo(8, 4));
    EXPECT_FALSE(GameUtils::BombBelongsTo(8, "nobody"));
    // The two functions undo each other: from 3, index 1 becomes 2, and 2 becomes 1 again.
    EXPECT_EQ(GameUtils::GetRelativeIndex(3, 1), 2);
    EXPECT_EQ(GameUtils::GetIndexFromRelative(3, 2), 1);
    EXPECT_EQ(GameUtils::BonusText(2, EliminationBonus::D), "Block 2s");
    EXPECT_EQ(GameUtils::BonusText(5, EliminationBonus::A), "");
    EXPECT_EQ(GameUtils::BonusText(7, EliminationBonus::E), "x2");
    // Indices out of range still give an existing id: -1 gives c1, and 6 gives c3 rather than c7.
    EXPECT_EQ(GameUtils::Index2CID(-1), "c1");
    EXPECT_EQ(GameUtils::Index2CID(6), "c3");
    EXPECT_EQ(GameUtils::cID2Index("c4"), 3);
    EXPECT_EQ(GameUtils::GameID("net.tarvik.google.VeldariaUS"), "VeldariaUS");
    // Without a dot the whole text is the id; otherwise it is what follows the last dot.
    EXPECT_EQ(GameUtils::GameID("plain"), "plain");
    EXPECT_EQ(GameUtils::AchSpriteName("a_s14"), "Achievement_Lvl16");
    EXPECT_EQ(GameUtils::AchSpriteName("s_4"), "Achievement_stageFinish");
    // An unknown id gets a fallback picture instead of an empty name.
    EXPECT_EQ(GameUtils::AchSpriteName("?"), "Achievement_lvl3");
}

// The name contains the upper bound of the score's range, and the bound itself belongs to the next
// range: 5999 reports 6000, but 6000 reports 9000. From 90000 on there is a single open range.
TEST(GameUtils, ScoresInReports) {
    const std::pair<int, const char*> CASES[]{
        {999, "1000"}, {5999, "6000"}, {6000, "9000"}, {89999, "90000"}, {90000, "90000plus"}};
    for (const auto& [score, bound] : CASES) {
        EXPECT_EQ(GameUtils::FormatScoreForReport(score), std::string("sg_game_score_") + bound);
    }
}

// --- Prices

class Purchases : public RecordFixture {
protected:
    void SetUp() override {
        Settings::Set("server.address", "http://127.0.0.1:1");  // no server: its answers would reach later tests
        RecordFixture::SetUp();
        Start();
        m_server = &SceneObject::Make("Server").Add<ClientServerController>();
        PlayerData::Instance().i_coins = 400;
        PlayerData::Instance().i_mpCoins = 300;
    }
    void TearDown() override {
        RecordFixture::TearDown();
        Settings::Set("server.address", "");
    }
    // Returns the callbacks that ran, joined together, so a second call would show up as
    // "successsuccess" and a missing one as "".
    std::string Buy(PriceType type, int coins = 0, int mpCoins = 0) {
        std::string answers;
        PriceData price;
        price.type = type;
        price.i_coin = coins;
        price.i_mpCoin = mpCoins;
        GameUtils::MakePurchase(
            price, [&](const std::string&, const std::string&) { answers += "success"; }, [&] { answers += "fail"; },
            [&] { answers += "cancel"; });
        // This purchase must not answer at once; its callback arrives through MainThreadCall in a
        // later frame. That frame has to run before the function returns, since the callbacks
        // refer to the local text.
        if (type == PriceType::IAP) {
            EXPECT_EQ(answers, "");
            SceneObject::Make("Calls").Add<MainThreadCall>();
            Frames(1);
        }
        return answers;
    }
    ClientServerController* m_server = nullptr;
};

TEST_F(Purchases, ArePaidOnceOrNotAtAll) {
    // The last two columns are what remains of 400 and 300. Coin and Free ignore amounts they
    // don't use. Complex with 1 and 301 fails without taking the 1 coin. While logged in, MP coins
    // aren't deducted here, so 300 remain after a price of 200.
    const struct {
        PriceType type;
        int coins, mpCoins;
        bool isLoggedIn;
        const char* answer;
        int coinsLeft, mpCoinsLeft;
    } CASES[]{
        {PriceType::Coin, 500, 0, false, "fail", 400, 300},    {PriceType::Coin, 400, 9, false, "success", 0, 300},
        {PriceType::MPCoin, 9, 300, false, "success", 400, 0}, {PriceType::MPCoin, 0, 200, true, "success", 400, 300},
        {PriceType::Complex, 1, 301, false, "fail", 400, 300}, {PriceType::Complex, 1, 2, false, "success", 399, 298},
        {PriceType::Complex, 1, 2, true, "success", 399, 300}, {PriceType::Free, 9, 9, false, "success", 400, 300},
        {PriceType::AD, 0, 0, false, "fail", 400, 300},        {PriceType::IAP, 0, 0, false, "cancel", 400, 300}};
    PlayerData& data = PlayerData::Instance();
    for (const auto& [type, coins, mpCoins, isLoggedIn, answer, coinsLeft, mpCoinsLeft] : CASES) {
        SCOPED_TRACE(fmt::format("{} {} {}", static_cast<int>(type), coins, mpCoins));
        // Refilled for each case, so a purchase can't affect the next one.
        data.i_coins = 400;
        data.i_mpCoins = 300;
        m_server->b_isLoggedIn = isLoggedIn;
        EXPECT_EQ(Buy(type, coins, mpCoins), answer);
        EXPECT_EQ(data.i_coins, coinsLeft);
        EXPECT_EQ(data.i_mpCoins, mpCoinsLeft);
    }
}

TEST_F(Purchases, BundlesShowWhileTheyAreOfUse) {
    EXPECT_FALSE(GameUtils::CanShowBundle("bundle2"));  // the store doesn't offer it
    const ScopedStore store({"bundle1", "bundle2", "bundle3", "freeItemTwoTimesUpgrade", "coins"});
    PlayerData& data = PlayerData::Instance();
    EXPECT_TRUE(GameUtils::CanShowBundle("bundle1"));
    // The upgrade is of use only to a player who already has the item for two times.
    EXPECT_FALSE(GameUtils::CanShowBundle("freeItemTwoTimesUpgrade"));
    data.b_freeItemTwoTimes = data.b_bundle1 = true;
    EXPECT_TRUE(GameUtils::CanShowBundle("bundle2"));
    EXPECT_TRUE(GameUtils::CanShowBundle("freeItemTwoTimesUpgrade"));
    data.b_freeItemFiveTimes = true;
    // The item for five times makes bundle2 useless but leaves bundle3 on offer until all themes
    // are owned.
    EXPECT_FALSE(GameUtils::CanShowBundle("bundle2"));
    EXPECT_TRUE(GameUtils::CanShowBundle("bundle3"));
    data.b_allTheme = true;
    EXPECT_FALSE(GameUtils::CanShowBundle("bundle3"));
    store.m_store.s_owned = "coins";
    // A product the store reports as owned isn't shown either.
    EXPECT_FALSE(GameUtils::CanShowBundle("coins"));
}

// --- Pictures

TEST_F(Purchases, RewardsHaveAPictureAndANameOrAnAmount) {
    SpriteWidget& sprite = SceneObject::Make("Sprite").Add<SpriteWidget>();
    Label& name = SceneObject::Make("Name").Add<Label>();
    Label& amount = SceneObject::Make("Amount").Add<Label>();
    const struct {
        UFOReward reward;
        const char *theme, *picture;
        std::string name, amount;
    } CASES[]{{UFOReward::gem_40, "US", "currency", "", "40"},
              {UFOReward::gem_800, "US", "currency", "", "800"},
              {UFOReward::gem2_20m, "US", "icon_doubleGem", "", "20 " + Texts::Get("minutes")},
              {UFOReward::Remove, "RU", "icon_item_remove", Texts::Get("remove"), ""},
              {UFOReward::Remove, "UK", "icon_remove", Texts::Get("remove"), ""},
              {UFOReward::Renew, "FR", "icon_item_removeminors", Texts::Get("renew"), ""}};
    // The same widgets serve all cases, so the call has to clear texts too: after "20" and the
    // word for minutes, the amount must be empty again for Remove. The theme picks the picture, as
    // RU and UK show.
    for (const auto& [reward, theme, picture, nameText, amountText] : CASES) {
        SCOPED_TRACE(picture);
        GameUtils::SetWidgetByUFOReward(sprite, &name, reward, &amount, theme);
        EXPECT_EQ(sprite.SpriteName(), picture);
        EXPECT_EQ(name.Text(), nameText);
        EXPECT_EQ(amount.Text(), amountText);
    }
    // Both labels are optional; null leaves just the picture to be set.
    GameUtils::SetWidgetByUFOReward(sprite, nullptr, UFOReward::Swap, nullptr, "US");
    EXPECT_EQ(sprite.SpriteName(), "icon_swap");
}

}  // namespace
