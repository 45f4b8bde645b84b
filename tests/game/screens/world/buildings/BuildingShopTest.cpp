#include "game/model/ads/AdMediationController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/world/BuildShopCellData.h"
#include "game/model/world/KeshShopBuildingController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/world/buildings/KeshBuyBuildingComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

using ShopController = KeshShopBuildingController;

// The shop that sells buildings for the free cells of the current board.
class BuildingShop : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        Begin(9);
        Player().i_coins = 5000;
    }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static void Begin(int highestLevel) {
        Player().l_theme.clear();
        Player().SetCurrentHighestLevel(highestLevel, "US");
        Session().Reset(true);
        Session().Play(false);
        SetBoard("1 0 0 0 / 0 0 0 0 / 0 0 0 0 / 0 0 0 2");
        Settle();
    }
    static BuildShopCellData& Cell(int level) { return ShopController::cellDatas()[static_cast<size_t>(level - 5)]; }
    static void SetVideo(bool isThere, bool isBrokenOff = false) {
        AdMediationController::Instance->b_hasVideo = isThere;
        AdMediationController::Instance->b_isBrokenOff = isBrokenOff;
    }
    // Presses the card of a level. Afterwards either the purchase waits for a cell or the shop is still open.
    static void Press(int level) {
        Screens().Game_BuyBuild();
        Settle();
        ASSERT_EQ(View(), "Kesh_BuyBuilding");
        const auto cards =
            Screens().FindScreen(UIView::Kesh_BuyBuilding)->Object().GetAllInChildren<KeshBuyBuildingCell>();
        cards.at(static_cast<size_t>(level - 5))->btn_Click->a_callback();
        Settle();
    }
    static void PutOn(int x, int y) {
        Session().gc_power.FinishSelection(x, y, GC::GC_Power::Type::Add, false);
        GameComponent::Instance->ResetState();
        Settle();
    }
    static int LevelAt(int x, int y) { return Session().gc_tileMap.self_tileMap.GetTile(x, y).level; }
};

TEST_F(BuildingShop, PricesGrowByLevelAndPurchase) {
    const std::pair<int, std::vector<int>> expected[] = {{5, {600, 702, 821, 961}}, {6, {1200, 1404, 1643, 1922}}};
    for (const auto& [level, prices] : expected) {
        for (const int price : prices) {
            EXPECT_EQ(Cell(level).CurPrice(), price) << level;
            ++Cell(level)._buyCount;
        }
    }
    Begin(9);
    EXPECT_EQ(Cell(6).CurPrice(), 1200) << "prices are reset in a new game";
    Cell(13)._buyCount = 1000;
    EXPECT_EQ(Cell(13).CurPrice(), 1000000000);
}

TEST_F(BuildingShop, IgnoresInvalidSettings) {
    const std::pair<const char*, int> settings[] = {
        {"1000,3,1.5,0", 3000},  {"700,2,1.17", 3000},    {"700,2,1.17,0.2,5", 3000}, {"700,x,2,1.17,0.2", 3000},
        {"700,0,1.17,0", 3000},  {"700,2,-1,0", 3000},    {"700,2,1.17,1.5", 3000},   {"700,2,nan,0.2", 3000},
        {"-700,2,1.17,0", 3000}, {"700,2,inf,0.2", 3000}, {"700,2,1.17,0.2", 1400},
    };
    for (const auto& [text, price] : settings) {
        DraveloData::config["Construction_buy"] = text;
        DraveloData::OnFetchFinish();
        ShopController::Instance->CalCellDatas();
        EXPECT_EQ(Cell(6).CurPrice(), price) << text;
    }
}

// A video is never offered for the highest level reached.
TEST_F(BuildingShop, AVideoPaysForSomeLevels) {
    for (const auto& [highest, count] : {std::pair{4, 0}, {5, 0}, {7, 1}, {11, 1}, {12, 2}, {13, 2}}) {
        Begin(highest);
        for (int second = 0; second < 20; ++second) {
            Frames(7);  // changes the random seed, which is the time
            ShopController::Instance->CalCellDatas();
            EXPECT_EQ(std::ranges::count_if(ShopController::cellDatas(), &BuildShopCellData::isAd), count) << highest;
            EXPECT_FALSE(highest >= 5 && Cell(highest).isAd()) << highest;
        }
    }
}

TEST_F(BuildingShop, PaysOnlyWhenTheBuildingIsPlaced) {
    Press(6);
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(Session().gc_power.b_openedSelection);
    EXPECT_EQ(Player().i_coins, 5000);
    PutOn(0, 3);
    EXPECT_EQ(Player().i_coins, 5000) << "that cell isn't free";

    Press(6);
    PutOn(2, 2);
    EXPECT_EQ(LevelAt(2, 2), 6);
    EXPECT_EQ(Player().i_coins, 3800);
    EXPECT_EQ(Cell(6).buyCount(), 1);
    PutOn(1, 2);
    EXPECT_EQ(LevelAt(1, 2), 0) << "one building per purchase";

    Session().Reverse();
    Settle();
    EXPECT_EQ(LevelAt(2, 2), 0);
    EXPECT_EQ(Player().i_coins, 3800) << "undo removes the building without a refund";
}

TEST_F(BuildingShop, ShowsTheMissingAmount) {
    Player().i_coins = 500;
    Press(5);
    EXPECT_EQ(View(), "Popup_Gem");
    Screens().Back();
    Settle();
    EXPECT_EQ(View(), "Kesh_BuyBuilding");
    Screens().Back();

    Player().i_coins = 600;
    Press(5);
    Player().i_coins = 599;  // spent before the cell was chosen
    PutOn(2, 2);
    EXPECT_EQ(LevelAt(2, 2), 0);
    EXPECT_EQ(Player().i_coins, 599);
    EXPECT_EQ(View(), "Popup_Gem");
}

TEST_F(BuildingShop, OnAFullBoardTheShopStaysAndNoVideoRuns) {
    SetBoard("1 2 1 2 / 2 1 2 1 / 1 2 1 2 / 2 1 2 1");
    SetVideo(true);
    for (BuildShopCellData& cell : ShopController::cellDatas()) cell._isAd = true;
    Press(5);
    EXPECT_EQ(View(), "Popup");
    EXPECT_EQ(CountReports("ads_watched"), 0u);
    Screens().Back();
    Settle();
    EXPECT_EQ(View(), "Kesh_BuyBuilding");
}

TEST_F(BuildingShop, CardsCostGemsWhenTheVideoIsGone) {
    Cell(5)._isAd = true;
    SetVideo(true);
    Screens().Game_BuyBuild();
    Settle();
    SetVideo(false);
    Frames(31);
    Screens()
        .FindScreen(UIView::Kesh_BuyBuilding)
        ->Object()
        .GetInChildren<KeshBuyBuildingCell>()
        ->btn_Click->a_callback();
    Settle();
    ASSERT_EQ(View(), "Game");
    PutOn(2, 2);
    EXPECT_EQ(Player().i_coins, 5000 - 600);
}

// When no video is available, the same card costs gems.
TEST_F(BuildingShop, AVideoPaysWhenItWasWatched) {
    for (BuildShopCellData& cell : ShopController::cellDatas()) cell._isAd = cell.level() == 5;
    SetVideo(true, true);
    Press(5);
    EXPECT_EQ(View(), "Kesh_BuyBuilding") << "interrupted video";
    Screens().Back();
    Settle();
    SetVideo(true);
    Press(5);
    EXPECT_EQ(View(), "Game");
    EXPECT_FALSE(ShopController::HaveADCell()) << "the shop's button shows no video if no card does";
    GameFixture::Press(Key::Escape);
    Settle();
    SetVideo(false);
    KeshShopBuildingController::Instance->CalCellDatas();  // called when a new game begins
    Press(5);
    PutOn(1, 1);
    EXPECT_EQ(LevelAt(1, 1), 5) << "the watched video is remembered until the building is placed";
    EXPECT_EQ(Player().i_coins, 5000);

    Cell(5)._isAd = true;
    SetVideo(false);
    Press(5);
    PutOn(2, 1);
    EXPECT_EQ(LevelAt(2, 1), 5);
    EXPECT_EQ(Player().i_coins, 5000 - 702);
}

}  // namespace
