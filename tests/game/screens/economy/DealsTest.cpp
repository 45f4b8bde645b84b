#include "engine/data/DateTime.h"
#include "game/model/economy/DealsOfTheDay.h"
#include "game/model/player/DraveloData.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

class Deals : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Start();
        setenv("TZ", "XXX-5", 1);  // five hours ahead
        tzset();
    }
    void TearDown() override {
        unsetenv("TZ");
        tzset();
        DraveloData::config.erase("dailydeals");
        RecordFixture::TearDown();
    }
    static void SetDeals(const char* deals) { DraveloData::config["dailydeals"] = deals; }
    static PlayerData& Player() { return PlayerData::Instance(); }
};

TEST_F(Deals, AreDrawnOnceADay) {
    SetDeals(R"([{"Index": 0, "Item": "Rewind", "Value": 10, "Min": 1, "Max": 4},
              {"Index": 1, "Item": "Ticket", "Value": 10, "Min": 1, "Max": 4},
              {"Index": 2, "Item": "Swap", "Value": 10, "Min": 1, "Max": 4},
              {"Index": 3, "Item": "Remove", "Value": 10, "Min": 4, "Max": 1},
              {"Index": 4, "Item": "Remove", "Value": -10, "Min": 1, "Max": 4},
              {"Index": 5, "Item": "Remove", "Value": 2000000000, "Min": 2, "Max": 2}])");
    std::set<int> prices;
    for (int day = 0; day < 40; ++day) {
        DealsOfTheDay::Begin(3);
        ASSERT_EQ(Player().RandomResult.size(), 2u) << "invalid deals are skipped";
        EXPECT_NE(Player().RandomResult[0].Item, Player().RandomResult[1].Item);
        for (const DailyDeals& deal : Player().RandomResult) prices.insert(deal.Price);
    }
    EXPECT_EQ(prices, (std::set<int>{10, 30, 60}));
    const int price = Player().RandomResult[0].Price;
    SetDeals("nothing");
    DealsOfTheDay::PickIfDue(3);
    ASSERT_FALSE(Player().RandomResult.empty());
    EXPECT_EQ(Player().RandomResult[0].Price, price) << "today's deals stay";
    DealsOfTheDay::Begin(3);
    EXPECT_TRUE(Player().RandomResult.empty());
}

TEST_F(Deals, EndAtLocalMidnight) {
    DealsOfTheDay::SetEnd();  // 22:13:20 UTC is 03:13:20 local time
    EXPECT_EQ(DealsOfTheDay::TicksLeft(), ((20 * 60 + 46) * 60 + 40) * DateTime::TICKS_PER_SECOND);
    Player().tickes_dailyDealsEndTime *= 2;  // saved while the clock was wrong
    EXPECT_LT(DealsOfTheDay::TicksLeft(), 24 * 60 * 60 * DateTime::TICKS_PER_SECOND);
}

TEST_F(Deals, AreSoldOnce) {
    Player().i_coins = 60;
    Player().RandomResult = {{.Item = "Ticket", .Times = 3, .Price = 60}, {.Item = "Renew", .Times = 2, .Price = 1}};
    EXPECT_TRUE(DealsOfTheDay::Buy(Player().RandomResult[0]));
    EXPECT_FALSE(DealsOfTheDay::Buy(Player().RandomResult[0]));
    EXPECT_FALSE(DealsOfTheDay::Buy(Player().RandomResult[1]));
    Restart();
    EXPECT_EQ(Player().i_coins, 0);
    EXPECT_EQ(Player().i_Ticket, 3);
    EXPECT_TRUE(Player().RandomResult[0].Selected);
    EXPECT_FALSE(Player().RandomResult[1].Selected);
}

}  // namespace
