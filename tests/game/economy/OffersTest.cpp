// What is offered for a video or won: whatever comes between, the player has the thing, or the offer is still there.

#include "game/ads/model/AdMediationController.h"
#include "game/core/rules/GameUtilsBase.h"
#include "game/data/PlayerDataController.h"
#include "game/economy/UfoController.h"
#include "game/economy/model/SignInController.h"
#include "game/economy/presents/HeadstartComponent.h"
#include "game/economy/presents/SignViewComponent.h"
#include "game/shell/TimeController.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/PopupGemComponent.h"
#include "game/ui/screens/root/Questions.h"
#include "game/world/buildings/KeshBuyBuildingComponent.h"
#include "game/world/model/KeshShopBuildingController.h"
#include "tests/game/ui/screens/GameFixture.h"

namespace {

struct Offer {
    const char* s_name;
    const char* s_view;             // stays open after a video that was broken off; none: it is won, not watched for
    std::function<void()> a_open;   // the screen with the offer
    std::function<void()> a_press;  // its button
    std::function<double()> a_has;  // how much of it the player has
    double d_given;
};
void PrintTo(const Offer& offer, std::ostream* out) { *out << offer.s_name; }

class Offers : public GameFixture, public testing::WithParamInterface<Offer> {
public:
    using GameFixture::Frames, GameFixture::Press, GameFixture::Screens;
    static PlayerData& Player() { return PlayerData::Instance(); }
    static void Wait() { Settle(); }
    static void Play(const char* rows) {
        AdMediationController::Instance->b_hasVideo = false;  // else a new game offers a better beginning
        Session().Play(false);
        Put(rows);
        Wait();
        AdMediationController::Instance->b_hasVideo = true;
    }
    static void PressIn(UIView view, const char* path) {
        Screens().FindScreen(view)->Object().Find(path)->Get<GenericMenuViewBtn>()->a_callback();
    }
    static double IsInOrder() {
        int last = 0;
        const TileMap& board = Session().gc_tileMap.self_tileMap;
        for (const int number : Session().gc_tileMap.ShuffleInOrder()) {
            const int level = board.GetTile(GameUtilsBase::Int2Tile(number)).level;
            if (level < last) return 0;
            last = level;
        }
        return 1;
    }
    static double Highest() {
        int highest = 0;
        for (const auto& column : Session().gc_tileMap.self_tileMap.ll_tiles) {
            for (const Tile& tile : column) highest = std::max(highest, tile.level);
        }
        return highest;
    }

protected:
    void SetUp() override {
        GameFixture::SetUp();
        KnowTheGame();
        Player().b_new_player_free = false;
        Player().i_coins = 100;
        Player().i_heartCount = 2;
        Player().l_theme = {{.s_key = "US", .i_hLevel = 9}};
        PlayerData::SaveAndWrite();
    }
    static void SetVideo(bool isBrokenOff) {
        AdMediationController::Instance->b_hasVideo = true;
        AdMediationController::Instance->b_isBrokenOff = isBrokenOff;
    }
    void Open() {
        SetVideo(false);
        Screens().RemoveAllViews();
        Wait();
        GetParam().a_open();
        Wait();
    }
};

const Offer OFFERS[]{
    {"GemsOfTheShop", "IAP", [] { Offers::Screens().AddViewOnTop(UIView::IAP); },
     [] { Offers::Screens().Shop_WatchAD(); }, [] { return Offers::Player().i_coins; }, 500},
    {"AHeart", "IAP", [] { Offers::Screens().AddViewOnTop(UIView::IAP); },
     [] { Offers::Screens().Shop_WatchAD_ForHeart(); }, [] { return Offers::Player().i_heartCount; }, 1},
    {"MissingGems", "Popup_Gem", [] { Questions::Instance->NewNotEnoughGemADPopup(430, {}); },
     [] { PopupGemComponent::Instance->btn_AD->a_callback(); }, [] { return Offers::Player().i_coins; }, 500},
    {"AStuckBoard", "Reorder_Building",
     [] {
         Offers::Play("1 2 1 2 / 2 1 2 1 / 1 2 1 7 / 2 1 2 3");
         Offers::Press(Key::Up);
         Offers::Frames(70);
     },
     [] { Offers::PressIn(UIView::Reorder_Building, "Root/Plate/Free"); }, Offers::IsInOrder, 1},
    {"ABuildingToPlace", "Kesh_BuyBuilding",
     [] {
         Offers::Play("1 0 0 0 / 0 0 0 0 / 0 0 0 0 / 0 0 0 2");
         KeshShopBuildingController::cellDatas()[0]._isAd = true;
         Offers::Screens().Game_BuyBuild();
     },
     [] {
         const SceneObject& shop = Offers::Screens().FindScreen(UIView::Kesh_BuyBuilding)->Object();
         shop.GetAllInChildren<KeshBuyBuildingCell>().at(0)->btn_Click->a_callback();
     },
     [] { return KeshShopBuildingController::cellDatas()[0].b_isWatched ? 1 : 0; }, 1},
    {"ADoubleDay", "DailySignIn", [] { Offers::Screens().AddViewOnTop(UIView::DailySignIn); },
     [] {
         dynamic_cast<SignViewComponent*>(Offers::Screens().FindScreen(UIView::DailySignIn))
             ->adGetRewardtn->a_callback();
     },
     [] { return Preferences::Int("SignInTimes") == 0 ? 0
                 : Offers::Player().i_coins > 100     ? 1
                                                      : -1; }, 1},
    {"DoubleGems", "Headstart_DC",
     [] {
         Offers::Play("1 0 0 0 / 0 0 0 0 / 0 0 0 0 / 0 0 0 2");
         Offers::Screens().Game_Headstart_DC();
     },
     [] { Offers::Screens().comp_headstart_dc->btn_ok->clicked(); },
     [] { return Offers::Player().d_doubleCoin > TimeController::d_currentTime() ? 1 : 0; }, 1},
    {"ATallBuilding", "Headstart_Upgrade",
     [] {
         Offers::Play("1 0 0 0 / 0 0 0 0 / 0 0 0 0 / 0 0 0 2");
         Offers::Screens().Game_Headstart_Upgrade();
     },
     [] { Offers::Screens().comp_headstart_up->btn_ok->clicked(); }, Offers::Highest, 7},
    {"AWheelsPrize", nullptr, [] { Offers::Play("1 0 0 0 / 0 0 0 0 / 0 0 0 0 / 0 0 0 2"); },
     [] { UfoController::Instance->ShowSpecialWheel(UFOReward::gem_50); }, [] { return Offers::Player().i_coins; }, 50},
};

TEST_P(Offers, BrokenOffMinimisedOrDeclinedTheyCanBeHadAgain) {
    const Offer& offer = GetParam();
    Open();
    if (!offer.s_view) {
        const double had = offer.a_has();
        offer.a_press();
        Settle();
        Press(Key::Escape);
        Enter();
        Press(Key::Escape);
        Frames(600);
        EXPECT_EQ(offer.a_has(), had + offer.d_given);
        return;
    }
    ASSERT_EQ(View(), offer.s_view);
    const double before = offer.a_has();
    SetVideo(true);
    offer.a_press();
    Settle();
    EXPECT_EQ(View(), offer.s_view);
    Screens().OnPause(true);
    Screens().OnPause(false);
    Settle();
    EXPECT_EQ(View(), offer.s_view);
    EXPECT_EQ(offer.a_has(), before);

    Press(Key::Escape);
    Settle();
    EXPECT_EQ(offer.a_has(), before);
    Open();
    ASSERT_EQ(View(), offer.s_view);
    Frames(70);  // fingers tap twice: for a second a button is deaf
    offer.a_press();
    Settle();
    EXPECT_EQ(offer.a_has(), before + offer.d_given);
}

TEST_P(Offers, OnceWatchedOrWonTheyOutliveAKillAtAnyMoment) {
    const Offer& offer = GetParam();
    for (const int frames : {1, 20, 90}) {
        if (frames > 1) {
            TearDown();
            SetUp();
        }
        Open();
        const double before = offer.a_has();
        offer.a_press();
        Frames(frames);
        OpenAgain();
        EXPECT_EQ(offer.a_has(), before + offer.d_given) << "killed after " << frames << " frames";
    }
}

INSTANTIATE_TEST_SUITE_P(All, Offers, testing::ValuesIn(OFFERS), [](const auto& given) { return given.param.s_name; });

}  // namespace
