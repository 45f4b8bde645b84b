// Everything that is sold, won or given for a video: whatever interrupts it, either the player has received the item or
// the offer is still available.

#include "game/model/ads/AdMediationController.h"
#include "game/model/economy/SignInController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/stages/AchievementController.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/KeshShopBuildingController.h"
#include "game/rules/GameUtilsBase.h"
#include "game/screens/GameComponent.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/economy/presents/HeadstartComponent.h"
#include "game/screens/economy/presents/SignViewComponent.h"
#include "game/screens/matches/MPComponent_Char.h"
#include "game/screens/matches/MPComponent_Result_Char.h"
#include "game/screens/matches/MPComponent_Skin.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/stages/achievements/AchievementComponent.h"
#include "game/screens/stages/milestones/KeshNewAchiComponent.h"
#include "game/screens/world/buildings/KeshBuyBuildingComponent.h"
#include "game/screens/world/map/TotalYieldPanel.h"
#include "game/screens/world/map/WorldMapPanel.h"
#include "game/session/milestones/KeshGameAchievementController.h"
#include "tests/game/screens/GameFixture.h"

namespace {

struct Offer {
    const char* s_name;
    const char* s_view;             // stays open after an interrupted video; null: doesn't need a video
    std::function<void()> a_open;   // opens the screen with the offer
    std::function<void()> a_press;  // presses its button
    std::function<double()> a_has;  // returns how much of it the player has
    double d_given;
};
void PrintTo(const Offer& offer, std::ostream* out) { *out << offer.s_name; }

class Offers : public GameFixture, public testing::WithParamInterface<Offer> {
public:
    using GameFixture::Frames, GameFixture::Press, GameFixture::Screens;
    static PlayerData& Player() { return PlayerData::Instance(); }
    static void Wait() { Settle(); }
    static void Play(const char* rows) {
        AdMediationController::Instance->b_hasVideo = false;  // otherwise a better start would be offered
        Session().Play(false);
        SetBoard(rows);
        Wait();
        AdMediationController::Instance->b_hasVideo = true;
    }
    static void PressIn(UIView view, const char* path) {
        Screens().FindScreen(view)->Object().Find(path)->Get<GenericMenuViewBtn>()->a_callback();
    }
    static void PressPrize(const char* path) {
        KeshNewAchiComponent::Instance->go_root->Find(path)->Get<GenericMenuViewBtn>()->clicked();
    }
    static RewardsData& Prizes() { return KeshGameAchievementController::Instance->rewardsData(); }
    static void OpenPrizeHouse() {
        Play("1 0 0 0 / 0 0 0 0 / 0 0 0 0 / 0 0 0 2");
        Prizes().rewards.assign(8, {.gems = 99});
        Prizes().gets.assign(8, false);
        KeshGameAchievementController::SetAchiADCount(1);
        Screens().ShowNewAchievementDialog();
        Frames(120);
    }
    // Collects a store of eight gems. After an interrupted video they are paid out once.
    static void OpenYield() {
        BuildingInfo& building = *Player().countryBuildingData->GetSingleBuildInfo("US", 0);
        building.SetIsBuildLock(false);
        building.SetTweenedBuilding();
        building.genNum = building.storeLimit = 8;
        building.lastCollectTime = 1;
        Screens().ViewToStart(true);
        Wait();
        for (int i = Session().GetLastLevelId() + 1; i <= 6; ++i) Session().UnlockLevel(i);
        StartComponent::Instance->btn_Earth->clicked();
        Frames(180);
        Click(WorldMapPanel::Instance->collectBtn);
    }
    // The account server is simulated and accepts everything.
    static UIController_MP& LoadMenus() {
        ClientServerController& server = *ClientServerController::Instance;
        server.b_dryRun = true;
        // Returning to the title screen unloads this scene.
        if (UIController_MP::Instance && Screens().FindScreen(UIView::MP_Char)) return *UIController_MP::Instance;
        for (int i = 1; i <= 8; ++i) server.cache_gameProfile.d_charProfile[fmt::format("c{}", i)] = {};
        for (const char* lesson : {"tut_mp_char_done", "tut_mp_skin_done"}) Preferences::SetInt(lesson, 1);
        ThemeController::Instance->AddMPScene(0);
        Frames(60);
        Wait();
        return *UIController_MP::Instance;
    }
    static void OpenCharacter(const char* cID) {
        LoadMenus().s_lastSelectedChar = cID;
        MPComponent_Char::Instance->Init(cID);
        Screens().AddViewOnTop(UIView::MP_Char, HIDE_PREVIOUS);
    }
    static void OpenOutfits(const char* cID, const char* sID) {
        LoadMenus().s_lastSelectedChar = cID;
        MPComponent_Skin::Instance->Init(MPType::Host, cID, sID);
        Screens().AddViewOnTop(UIView::MP_Skin, HIDE_PREVIOUS);
    }
    static CharData& UnlockCharacter(const char* cID) {
        if (!Player().GetCharData(cID)) Player().UnlockChar(cID);
        return *Player().GetCharData(cID);
    }
    // Returns 1 if the item was received and paid for, 0 if neither, and -1 otherwise.
    static double SaleResult(bool isThere, int purse, int price) {
        const bool isPaid = purse == INITIAL_COINS - price;
        return isThere == isPaid ? isThere : -1;
    }
    static constexpr int INITIAL_COINS = 90'000;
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
        SkipTutorials();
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
     [] { Offers::Screens().Shop_WatchAD(); }, [] { return Offers::Player().i_coins; }, 100},
    {"AHeart", "IAP", [] { Offers::Screens().AddViewOnTop(UIView::IAP); },
     [] { Offers::Screens().Shop_WatchAD_ForHeart(); }, [] { return Offers::Player().i_heartCount; }, 1},
    {"MissingGems", "Popup_Gem", [] { PopupManager::Instance->NewNotEnoughGemADPopup(80, {}); },
     [] { PopupGemComponent::Instance->btn_AD->a_callback(); }, [] { return Offers::Player().i_coins; }, 100},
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
    {"ADoubleYield", "Kesh_WorldMapPanel", &Offers::OpenYield,
     [] { WorldMapPanel::Instance->totalYield->adBtn->clicked(); },
     [] { return (Offers::Player().i_coins - 100) / 16; }, 1},
    {"AMedalsStar", "Achievement",
     [] {
         AchievementController::Instance->Add("a_s1", 250, false);
         Offers::Screens().Achievement();
     },
     [] { AchievementComponent::Instance->TrailPosition("a_s1").Get<GenericMenuViewBtn>()->a_callback(); },
     [] { return Offers::Player().rewind_count; }, 2},
    {"AMilestonesPrize", "Kesh_NewAchiDialog", &Offers::OpenPrizeHouse, [] { Offers::PressPrize("Plate/Video"); },
     [] { return Offers::Player().i_coins; }, 99},
    {"NewPrizes", "Kesh_NewAchiDialog", &Offers::OpenPrizeHouse,
     [] {
         Offers::PressPrize("Plate/New");
         Offers::PressPrize("Plate/Question/Video");
     },
     [] { return std::ranges::count(Offers::Prizes().rewards, 99, &KeshGameAchi1Reward::gems) == 8 ? 0 : 1; }, 1},
    {"ACharacter", nullptr,
     [] {
         Offers::Player().i_mpCoins = Offers::INITIAL_COINS;
         Offers::OpenCharacter("c4");
     },
     [] { MPComponent_Char::Instance->btn_char_unlock->clicked(); },
     [] { return Offers::SaleResult(Offers::Player().GetCharData("c4"), Offers::Player().i_mpCoins, 10'000); }, 1},
    {"Clothes", nullptr,
     [] {
         Offers::Player().i_coins = Offers::INITIAL_COINS;
         Offers::UnlockCharacter("c1");
         Offers::OpenOutfits("c1", "s1_2");
     },
     [] { Offers::LoadMenus().Skin_Buy("s1_2", false); },
     [] {
         return Offers::SaleResult(!Offers::Player().IsCharSkinLocked("c1", "s1_2"), Offers::Player().i_coins, 5000);
     },
     1},
    {"ClothesForVideos", "MP_Skin",
     [] {
         Offers::UnlockCharacter("c2");
         Offers::OpenOutfits("c2", "s2_2");
     },
     [] { Offers::LoadMenus().Skin_AD("s2_2", false); }, [] { return Offers::Player().GetCurrentAdCount("s2_2"); }, 1},
    {"ACharactersHearts", "MP_Char",
     [] {
         Offers::UnlockCharacter("c1").i_energyLeft = 0;
         Offers::OpenCharacter("c1");
     },
     [] { Offers::LoadMenus().Char_RefillEnergy("c1"); }, [] { return Offers::UnlockCharacter("c1").i_energyLeft; }, 3},
    {"AMatchsPrizeTwice", "MP_Result_Char",
     [] {
         UIController_MP& matches = Offers::LoadMenus();
         matches.s_lastSelectedChar = "c1";
         ResultData& result = matches.lastResultData;
         result.s_cID = "c1";
         result.s_sID = "s1_1";
         result.i_coin_gain_ad = 1250;
         matches.comp_result_char->Init(result);
         Offers::Screens().AddViewOnTop(UIView::MP_Result_Char, HIDE_PREVIOUS);
     },
     [] { Offers::LoadMenus().ResultChar_WatchAds(); }, [] { return Offers::Player().i_mpCoins; }, 1250},
    {"AWheelsPrize", nullptr, [] { Offers::Play("1 0 0 0 / 0 0 0 0 / 0 0 0 0 / 0 0 0 2"); },
     [] { UfoController::Instance->ShowSpecialWheel(UFOReward::gem_50); }, [] { return Offers::Player().i_coins; }, 50},
};

TEST_P(Offers, StayAvailableAfterAnInterruption) {
    const Offer& offer = GetParam();
    Open();
    if (!offer.s_view) {
        const double had = offer.a_has();
        offer.a_press();
        Settle();
        Press(Key::Escape);
        PressEnter();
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
    Frames(70);  // buttons ignore a second tap within one second
    offer.a_press();
    Settle();
    EXPECT_EQ(offer.a_has(), before + offer.d_given);
}

TEST_P(Offers, EarnedRewardsSurviveAKillAtAnyMoment) {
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
        Relaunch();
        EXPECT_EQ(offer.a_has(), before + offer.d_given) << "killed after " << frames << " frames";
    }
}

INSTANTIATE_TEST_SUITE_P(All, Offers, testing::ValuesIn(OFFERS), [](const auto& given) { return given.param.s_name; });

}  // namespace
