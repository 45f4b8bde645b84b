#include "engine/base/Log.h"
#include "engine/widgets/Label.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/economy/DealsOfTheDay.h"
#include "game/model/economy/IAPController.h"
#include "game/model/player/DraveloData.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/PopupNotes.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/economy/GemPackStore.h"
#include "game/screens/economy/shop/PopupPackageComponent.h"
#include "game/screens/economy/shop/ShopComponent.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"
#include "tests/support/Pace.h"

namespace {

class Shop : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
    }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static void OpenShop(ShopTarget::EnumScroll page = ShopTarget::EnumScroll::none) {
        Screens().OpenShop(page);
        Settle();
    }
    static SceneObject* FindCard(const std::string& shelf, const std::string& pack) {
        return Scenes::FindObject("Interface/Screens/IAP/Root/Sheet/List/Shelves/" + shelf + "/Cards/" + pack);
    }
    static void Press(const std::string& shelf, const std::string& pack) {
        SceneObject* card = FindCard(shelf, pack);
        ASSERT_TRUE(card) << pack;
        Click(card->Get<GenericMenuViewBtn>());
    }
    static PopupPackageComponent& Dialog() { return *PopupPackageComponent::Instance; }
    static GemPackStore& Store() { return *Scenes::FindObject("Interface/Store")->Get<GemPackStore>(); }
    static int Tools() {
        return Player().rewind_count + Player().remove_count + Player().renew_count + Player().upgrade_count;
    }
};

TEST_F(Shop, SellsToolsForGems) {
    Player().i_coins = 1349;
    OpenShop();
    Press("Tools", "itemPack2");
    ASSERT_EQ(View(), "Popup_Bundle");
    EXPECT_EQ(Dialog().lbl_ok->Text(), "1,350");
    Click(Dialog().btn_ok);
    ASSERT_EQ(View(), "Popup_Gem");
    EXPECT_EQ(PopupGemComponent::Instance->lbl_gem->Text(), "1") << "the missing amount";
    Screens().Back();
    Settle();

    Player().i_coins = 1350;
    Press("Tools", "itemPack2");
    Click(Dialog().btn_no);
    EXPECT_EQ(View(), "IAP");
    EXPECT_EQ(Player().i_coins, 1350);
    Press("Tools", "itemPack2");
    Click(Dialog().btn_ok);
    ASSERT_EQ(View(), "Kesh_Popup_ItemBuySus");
    EXPECT_EQ(Player().i_coins, 0);
    EXPECT_EQ(Tools(), 12);

    const auto* note = dynamic_cast<PopupNote*>(Screens().FindScreen(UIView::Kesh_Popup_ItemBuySus));
    EXPECT_EQ(note->lbl_num->Text(), "× 3");
    note->btn_confirm->clicked();
    int hopping = 0;
    for (int frame = 0; frame < 60; ++frame) {
        Frames(1);
        for (const char* pack : {"itemPack1", "itemPack2", "itemPack3"}) {
            const bool isHopping = FindCard("Tools", pack)->Get<UITweenerAnimation>()->Get("buyItem")->IsPlaying();
            EXPECT_FALSE(isHopping && std::string(pack) != "itemPack2");
            hopping += isHopping;
        }
    }
    EXPECT_GT(hopping, 10);
}

TEST_F(Shop, FadesOutTheDialogThatOpenedIt) {
    StartGame();
    Screens().AddViewOnTop(UIView::Kesh_BuyBuilding);
    Settle();
    const Panel& dialog = *Screens().FindScreen(UIView::Kesh_BuyBuilding)->go_root->Get<Panel>();
    const Panel& bar = *TopComponent::Instance->Object().Find("Root")->Get<Panel>();
    EXPECT_EQ(dialog.Alpha(), 1);
    OpenShop();
    EXPECT_EQ(dialog.Alpha(), 0);
    EXPECT_EQ(bar.Alpha(), 0);
    Screens().Back();
    Settle();
    EXPECT_EQ(View(), "Kesh_BuyBuilding");
    EXPECT_EQ(dialog.Alpha(), 1);
    EXPECT_EQ(bar.Alpha(), 1);
}

TEST_F(Shop, WaitsForASlowStore) {
    OpenShop();
    const struct {
        const char* outcome;
        float seconds;
        int hearts;
    } CASES[]{{"refused", 0, 5}, {"calledOff", 0, 5}, {"bought", 3, 15}};
    for (const auto& [outcome, seconds, hearts] : CASES) {
        SCOPED_TRACE(outcome);
        Store().SetNext(outcome, seconds);
        Press("Hearts", "heartsPack10");
        if (seconds > 0) {
            EXPECT_EQ(View(), "Connecting");
            GameFixture::Press(Key::Escape);
            EXPECT_EQ(View(), "Connecting");
            EXPECT_EQ(Player().i_heartCount, 5);
            Frames(200);
        }
        EXPECT_EQ(Player().i_heartCount, hearts);
    }
    Settle();
    EXPECT_EQ(View(), "Popup_Gem");
}

// Closing the dialog from outside, for example by a change of country, cancels the purchase, so the next one isn't
// blocked.
TEST_F(Shop, ClosingTheDialogCancelsThePurchase) {
    OpenShop();
    std::vector<PackStore::Outcome> outcomes;
    for (int i = 0; i < 2; ++i) {
        IAPController::Purchase("itemPack1", [&](PackStore::Outcome outcome) { outcomes.push_back(outcome); });
        Settle();
        ASSERT_EQ(View(), "Popup_Bundle");
        Screens().RemoveAllViews(UIView::Popup_Bundle);
        Settle();
    }
    EXPECT_EQ(outcomes, (std::vector{PackStore::Outcome::Cancelled, PackStore::Outcome::Cancelled}));
}

TEST_F(Shop, OffersVideosAsSoonAsOneIsReady) {
    std::optional<bool>& hasVideo = AdMediationController::Instance->b_hasVideo;
    hasVideo = false;
    OpenShop();
    const auto cards = [] {
        return Scenes::FindObject("Interface/Screens/IAP/Root/Sheet/List/Shelves")
            ->Find("Free")
            ->GetAllInChildren<GenericMenuViewBtn>();
    };
    EXPECT_EQ(cards().size(), 0u);
    hasVideo = true;
    Frames(60);
    ASSERT_EQ(cards().size(), 2u);
    hasVideo = false;  // until the next video is loaded
    Frames(60);
    ASSERT_EQ(cards().size(), 2u);
    EXPECT_FALSE(cards()[0]->IsPressable());
}

TEST_F(Shop, PermanentItemsAreSoldOnce) {
    Player().i_coins = 12000;
    OpenShop();
    const std::string config = DraveloData::config["special_offer"];
    DraveloData::config["special_offer"] = "(1,3)|(2,3)|(5,1)|(4,1)";
    Press("Chests", "special_offer");
    Click(Dialog().btn_ok);
    EXPECT_EQ(Tools(), 0);
    EXPECT_TRUE(FindCard("Chests", "special_offer"));
    DraveloData::config["special_offer"] = config;
    Press("Chests", "special_offer");
    Click(Dialog().btn_ok);
    EXPECT_EQ(Tools(), 8);
    EXPECT_FALSE(FindCard("Chests", "special_offer"));

    Press("Lasting", "expand_board_5and6");
    Click(Dialog().btn_ok);
    EXPECT_FALSE(FindCard("Lasting", "expand_board_5and6"));
    for (const DailyDeals& deal : DealsOfTheDay::Today()) EXPECT_GT(deal.Price, 0);
    EXPECT_EQ(Scenes::FindAll<ShopDailyDealsBtn>(false).size(), 3u) << "the deals stay";
    Relaunch();
    OpenShop();
    EXPECT_FALSE(FindCard("Chests", "special_offer") || FindCard("Lasting", "expand_board_5and6"));
    EXPECT_TRUE(FindCard("Lasting", "doubleGem"));
}

TEST_F(Shop, TheArrowKeysContinueWhereSomethingWasBought) {
    Player().i_coins = 100000;
    OpenShop();
    const KeyboardMenu& keys = Screens().FindScreen(UIView::IAP)->m_keys;
    const auto selected = [&keys] { return keys.Selected() ? keys.Selected()->Object().Name() : ""; };
    for (int i = 0; i < 10 && selected() != "doubleGem"; ++i) GameFixture::Press(Key::Down);
    ASSERT_EQ(selected(), "doubleGem");
    GameFixture::Press(Key::Down);
    const std::string next = selected();
    GameFixture::Press(Key::Up);
    ASSERT_EQ(selected(), "doubleGem");

    Press("Lasting", "doubleGem");
    Click(Dialog().btn_ok);
    Frames(60);
    EXPECT_FALSE(FindCard("Lasting", "doubleGem"));
    EXPECT_EQ(selected(), next);
}

// The world's chest contains most lasting packs, so many shelves disappear with it.
TEST_F(Shop, TheListEndsInSightAfterALargePurchase) {
    Player().i_coins = 1'000'000;
    OpenShop();
    ScrollView& list = *Scenes::FindObject("Interface/Screens/IAP/Root/Sheet/List")->Get<ScrollView>();
    list.CentreOn(FindCard("Chests", "bundle3")->Position(), true);
    Press("Chests", "bundle3");
    Click(Dialog().btn_ok);
    Frames(120);
    EXPECT_FALSE(FindCard("Chests", "bundle3"));
    list.InvalidateBounds();
    EXPECT_FALSE(list.RestrictWithinBounds(true));
}

TEST_F(Shop, ADealIsSoldOnceADayAndNewOnesComeAtMidnight) {
    Player().i_coins = 100000;
    OpenShop();
    ShopDailyDealsBtn& deal = *Scenes::FindAll<ShopDailyDealsBtn>(false).front();
    const int price = DealsOfTheDay::Today()[0].Price;
    ++DealsOfTheDay::Today()[0].Price;
    EXPECT_FALSE(deal.BuyItem()) << "the card still shows another price";
    --DealsOfTheDay::Today()[0].Price;
    EXPECT_TRUE(deal.BuyItem());
    EXPECT_FALSE(deal.BuyItem());
    EXPECT_EQ(Player().i_coins, 100000 - price);
    Relaunch();
    EXPECT_TRUE(DealsOfTheDay::Today()[0].Selected);

    // The deals change at midnight even if the shop isn't opened.
    Player().bShowTipDailyDeals = false;
    Player().tickes_dailyDealsEndTime = 1;
    Frames(70);
    ASSERT_EQ(DealsOfTheDay::Today().size(), 3u);
    EXPECT_FALSE(DealsOfTheDay::Today()[0].Selected);
    EXPECT_GT(DealsOfTheDay::TicksLeft(), 0);
    EXPECT_TRUE(Player().bShowTipDailyDeals);
}

TEST_F(Shop, OpensAtTheRequestedShelf) {
    const auto top = [](const char* shelf) {
        const SceneObject* object =
            Scenes::FindObject(std::string("Interface/Screens/IAP/Root/Sheet/List/Shelves/") + shelf);
        return object->Parent()->Parent()->Parent()->PointToLocal(object->Position()).y;
    };
    OpenShop();
    const float begin = top("Deals"), gems = top("Gems");
    Screens().Back();
    Settle();
    OpenShop(ShopTarget::EnumScroll::gems);
    Frames(120);
    EXPECT_GT(top("Gems"), gems + 300);
    EXPECT_EQ(ShopTarget::TargetScroll, ShopTarget::EnumScroll::none);
    Screens().Back();
    Settle();
    OpenShop();
    Frames(60);
    EXPECT_NEAR(top("Deals"), begin, 1);

    // While the shop is open, it only scrolls: the next opening begins at the top again.
    Screens().OpenShop(ShopTarget::EnumScroll::gems);
    Frames(120);
    EXPECT_GT(top("Gems"), gems + 300);
    EXPECT_EQ(ShopTarget::TargetScroll, ShopTarget::EnumScroll::none);
}

TEST_F(Shop, OnlyItsClockAllocates) {
    OpenShop();
    Frames(180);
    Pace::WaitForThreads();  // for pictures that are still being decoded
    Frames(360);             // until unused ones have been freed
    int busy = 0;
    for (int frame = 0; frame < 120; ++frame) {
        const long before = Allocations::Count();
        Frames(1);
        busy += Allocations::Count() != before;
    }
    EXPECT_LE(busy, 4);
}

TEST_F(Shop, TheOlderListOpensToo) {
    const int errors = Log::Count(Log::Level::Error);
    ShopComponent::Instance->useNewVerison = false;
    OpenShop();
    EXPECT_GT(Scenes::FindObject("Interface/Screens/IAP/Root/Sheet/OldList/Table")->Children().size(), 6u);
    Screens().Back();
    Settle();
    EXPECT_EQ(View(), "Start");
    EXPECT_EQ(Log::Count(Log::Level::Error), errors);
}

}  // namespace
