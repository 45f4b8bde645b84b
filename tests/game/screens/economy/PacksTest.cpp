#include "game/model/economy/PackGrants.h"
#include "game/model/economy/PackPrices.h"
#include "game/model/services/ClientServerController.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/game/screens/economy/ScopedStore.h"

namespace {

class Packs : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Start();
        SceneObject::Make("Grants").Add<PackGrants>();
    }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static void Grant(const char* id, int amount = 0) { PackGrants::Give({.ID = id, .amount = amount}); }
};

TEST_F(Packs, GiveTheirContents) {
    PlayerData& player = Player();
    player.i_coins = 100;
    Grant("coinPack1", 500);
    EXPECT_EQ(player.i_coins, 600);
    Grant("itemPack2", 3);
    EXPECT_EQ(player.rewind_count + player.remove_count + player.renew_count + player.upgrade_count, 12);
    Grant("continuePack1", 2);
    EXPECT_EQ(player.reorderBuilding_count, 2);
    Grant("heartsPack10", 10);
    EXPECT_EQ(player.i_heartCount, 15);
    Grant("freeItemTwoTimesUpgrade");
    EXPECT_TRUE(player.b_freeItemFiveTimes && !player.b_freeItemTwoTimes);
    player.l_purchasedThemes.clear();
    for (const char* id : {"theme_HK", "theme_HK", "theme_XX", "bundle3"}) Grant(id);
    EXPECT_EQ(player.l_purchasedThemes, std::vector<std::string>{"HK"});
    EXPECT_TRUE(player.b_headstartBuilding && player.b_doubleGem && player.b_tripleDaily && player.b_bundle1 &&
                player.b_bundle2 && player.b_bundle3 && player.b_allTheme);
    player.i_coins = std::numeric_limits<int>::max() - 1;
    Grant("specialCoinPack1", 500);
    EXPECT_EQ(player.i_coins, std::numeric_limits<int>::max());
}

TEST_F(Packs, ArePaidForOnce) {
    const auto price = [](const char* id) { return PackPrices::Of(id).value_or(PackPrices::Price{}).i_gems; };
    PlayerData& player = Player();
    EXPECT_EQ(price("itemPack2"), 1350);
    EXPECT_EQ(PackPrices::Of("coinPack2")->i_tickets, 30);
    EXPECT_FALSE(PackPrices::Of("nothing"));

    EXPECT_EQ(PackPrices::OfBundle({"headstartBuilding", "doubleGem", "tripleDaily"}), 52800);
    player.b_doubleGem = true;
    EXPECT_EQ(PackPrices::OfBundle({"headstartBuilding", "doubleGem", "tripleDaily"}), 28800);
    player.b_headstartBuilding = true;
    EXPECT_EQ(PackPrices::OfBundle({"headstartBuilding", "doubleGem", "tripleDaily"}), 16000);
    player.b_freeItemTwoTimes = true;
    EXPECT_EQ(PackPrices::OfBundle({"freeItemFiveTimes"}), 12000);
    player.l_purchasedThemes = {"US", "RU", "UK", "HK"};
    EXPECT_EQ(PackPrices::OfBundle({"countries"}), 800000);
}

TEST_F(Packs, ABundleIsOwnedWithItsParts) {
    Grant("bundle2");
    Player().l_purchasedThemes = {"US", "RU", "UK", "HK", "FR"};
    for (const char* part : {"bundle1", "freeItemFiveTimes", "freeItemTwoTimes"})
        EXPECT_TRUE(PackPrices::IsOwned(part)) << part;
    EXPECT_FALSE(PackPrices::IsOwned("bundle3"));
    Player().UnlockTheme("CN");
    EXPECT_TRUE(PackPrices::IsOwned("bundle3")) << "nothing in it is new";
}

// The payment and the purchased goods must be saved together.
TEST_F(Packs, PaymentAndGoodsAreSavedTogether) {
    const ScopedStore open({"doubleGem"});
    Player().i_coins = 50000;
    PlayerData::SaveAndWrite();
    int calls = 0;
    IAPController::Purchase("doubleGem", [&](PackStore::Outcome) { ++calls; });
    IAPController::Purchase("doubleGem", [&](PackStore::Outcome outcome) {
        EXPECT_EQ(outcome, PackStore::Outcome::Cancelled) << "one purchase at a time";
    });
    ASSERT_EQ(open.m_store.l_callbacks.size(), 1u);

    const std::string before = Stored();
    {
        const PlayerData::SaveBatch together;
        Player().i_coins -= 30000;
        open.m_store.l_callbacks[0]({.m_outcome = PackStore::Outcome::Bought});
        open.m_store.l_callbacks[0]({.m_outcome = PackStore::Outcome::Bought});  // a repeated response has no effect
        EXPECT_EQ(Stored(), before);
    }
    EXPECT_EQ(calls, 1);
    Restart();
    EXPECT_EQ(Player().i_coins, 20000);
    EXPECT_TRUE(Player().b_doubleGem);
}

TEST_F(Packs, ARefusalSaysWhyAndGivesNothing) {
    const ScopedStore open({"itemPack1"});
    std::string told;
    const EventCounter bought(IAPController::OnPurchaseSuccess);
    IAPController::OnPurchaseFail.Add(
        this, std::function<void(const std::string&, const std::string&)>(
                  [&](const std::string& id, const std::string& reason) { told = id + reason; }));
    IAPController::Purchase("itemPack1");
    open.m_store.l_callbacks[0]({.m_outcome = PackStore::Outcome::Refused, .s_reason = " gems"});
    EXPECT_EQ(told, "itemPack1 gems");
    EXPECT_EQ(bought.i_count, 0);
    IAPController::OnPurchaseFail.Remove(this);
}

}  // namespace
