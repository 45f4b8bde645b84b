#include "game/model/economy/PackPrices.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/TimeController.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

class Prices : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Start();
        m_clock = &SceneObject::Make("Clock").Add<TimeController>();
        m_clock->b_isAvailable = false;
        m_prices = &SceneObject::Make("Prices").Add<PriceController>();
    }
    void TearDown() override {
        Configure({});
        RecordFixture::TearDown();
    }
    static void Configure(std::vector<AppCustomDataUnit> texts) {
        AppConfigController::GetInstance()->updateAppConfig({}, {}, {}, AppCustomData{std::move(texts)}, {});
    }
    static SaleData Sale(const char* id, double until, int gems = 0) {
        return {.d_startTime = 0, .d_endTime = until, .ID = id, .type = SaleType::Gem, .i_coin = gems};
    }
    PriceController* m_prices = nullptr;
    TimeController* m_clock = nullptr;
};

TEST(Discounts, AreRoundedAsTheyAreShown) {
    EXPECT_EQ(PriceController::Discounted(150, 25), 112);
    EXPECT_EQ(PriceController::Discounted(500000, 30), 350000);
    EXPECT_EQ(PriceController::Discounted(500000, 70), 150000);
}

TEST_F(Prices, ASaleEndsWithItsLastSecond) {
    PlayerData& player = PlayerData::Instance();
    const double now = TimeController::d_currentTime();
    player.l_sales = {Sale("x", now, 1)};
    player.l_globalSales = {Sale("x", now + 100, 2), Sale("y", now - 1)};
    EXPECT_TRUE(m_prices->IsOnSale("x"));
    EXPECT_EQ(m_prices->GetSaleData("x")->i_coin, 1) << "the player's own sale takes precedence";
    EXPECT_FALSE(m_prices->IsOnSale("y"));
    player.l_globalSales.clear();
    Frames(60);
    EXPECT_FALSE(m_prices->IsOnSale("x"));
    EXPECT_TRUE(m_prices->GetSaleData("x"));
    TimeController::OnRefreshed();
    EXPECT_FALSE(m_prices->GetSaleData("x"));
}

TEST_F(Prices, DiscountsOfCountries) {
    Configure({{"themeDiscountInfo", R"([
        {"ID": "FR", "f_priceOff_pc": 10, "b_isCoin": true, "b_forever": true},
        {"ID": "FR", "f_priceOff_pc": 70, "b_isCoin": true, "b_forever": true},
        {"ID": "CN", "f_priceOff_pc": 30, "b_isCoin": true, "d_from": 1, "d_to": 4000000000},
        {"ID": "HK", "f_priceOff_pc": 30, "b_forever": true},
        {"ID": "RU", "f_priceOff_pc": 101, "b_isCoin": true, "b_forever": true}])"}});
    m_prices->RefreshConfig();
    EXPECT_EQ(PriceController::GetThemePrice_Coin("FR"), 150000) << "the later sale takes precedence";
    EXPECT_EQ(PriceController::GetThemePrice_Coin("HK"), 500000);
    EXPECT_EQ(PriceController::GetThemePrice_Coin("RU"), 500000)
        << "an invalid discount must not make the price negative";
    EXPECT_EQ(PriceController::GetThemePrice_Coin("CN"), 500000) << "no sale while the time is unknown";
    PlayerData::Instance().l_purchasedThemes = {"US", "RU", "UK", "HK"};
    EXPECT_EQ(PackPrices::OfBundle({"countries"}), (150000 + 500000) * 4 / 5);
    m_clock->Request();
    Frames(2);
    EXPECT_EQ(PriceController::GetThemePrice_Coin("CN"), 350000);

    Configure({{"themeDiscountInfo", "{"}, {"gameConfig", "["}});
    m_prices->RefreshConfig();
    EXPECT_EQ(PriceController::GetThemePrice_Coin("FR"), 150000) << "an invalid text changes nothing";
}

TEST_F(Prices, OfAServerThatKnowsOnlySome) {
    ClientServerController& server = SceneObject::Make("Server").Add<ClientServerController>();
    EXPECT_EQ(PriceController::GetCharSkinPrice("c1", "s").i_coin, 5000) << "packaged price";
    GameProfile& profile = server.cache_gameProfile;
    CharProfile& character = profile.d_charProfile["c5"];
    character.priceType = PriceType::Free;
    character.l_upCoin = {0, 70};
    SkinProfile& skin = profile.d_skinProfile["s"];
    skin.unlockType = PriceType::Coin;
    skin.i_coin = 9;
    skin.sale.saleType = SaleType::AD;
    skin.sale.d_end = 4e9;

    profile.playerProfile.l_exps = {0, 40};
    server.b_isLoggedIn = false;  // after the server is lost, its last prices stay valid
    EXPECT_EQ(PriceController::GetCharUnlockPrice("c5").type, PriceType::Free);
    EXPECT_EQ(PriceController::GetCharLvlUpPrice("c5", 1).i_coin, 70);
    EXPECT_EQ(PriceController::GetCharLvlUpPrice("c5", 2).type, PriceType::Free) << "the server has no such level";
    EXPECT_EQ(PriceController::GetCharUnlockPrice("c2").i_coin, 25000);
    EXPECT_EQ(PriceController::GetCharSkinPrice("c1", "s").i_coin, 9) << "a sale for videos doesn't change the price";
    EXPECT_EQ(PriceController::GetCharSkinPrice("c1", "s1_3").i_adCount, 5);
    EXPECT_EQ(PriceController::GetSkinSaleData("unknown").ID, "");
}

}  // namespace
