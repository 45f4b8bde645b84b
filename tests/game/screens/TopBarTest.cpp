#include <set>

#include "engine/data/Settings.h"
#include "engine/widgets/Pictures.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/PriceController.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/economy/ShopTarget.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/StageAims.h"
#include "tests/game/screens/GameFixture.h"

namespace {

// --- Buttons

class TopBar : public GameFixture {
protected:
    using Names = std::set<std::string>;

    static Names ShownButtons() {
        Names shown;
        for (const GenericMenuViewBtn* button :
             TopComponent::Instance->Object().GetAllInChildren<GenericMenuViewBtn>()) {
            shown.insert(button->Object().Name());
        }
        return shown;
    }
};

TEST_F(TopBar, EachViewHasItsButtons) {
    SkipTutorials();
    TopComponent::Instance->_UpdateView(UIView::Start);  // updates the buttons now that a theme is chosen
    EXPECT_EQ(ShownButtons(), (Names{"Shop", "SignIn", "Theme", "Achievements", "Settings"}));
    Click(Title().btn_sp);
    ASSERT_EQ(View(), "Game");
    EXPECT_EQ(ShownButtons(),
              (Names{"Home", "WorldMap", "Shop", "Gallery", "Theme", "Achievements", "Settings", "Daily"}));
    Click(TopComponent::Instance->btn_home);
    EXPECT_EQ(View(), "Start");
    EXPECT_EQ(ShownButtons(), (Names{"Shop", "SignIn", "Theme", "Achievements", "Settings", "Daily"}));
}

TEST_F(TopBar, OffersOnlyVideosThatCanPlay) {
    SkipTutorials();
    AdMediationController::Instance->b_hasVideo = true;
    Frames(31);
    EXPECT_TRUE(ShownButtons().contains("Video"));
    Http::SetReachability(Reachability::None);
    Frames(31);
    EXPECT_FALSE(ShownButtons().contains("Video"));
}

// A banner moves the goals of a stage down, but not the present beside them.
TEST_F(TopBar, ThePresentIsNotCoveredByTheGoalsOfAStage) {
    SkipTutorials();
    PlayerData::Instance().b_playedOnce = true;
    while (Session().GetLastLevelId() < 12) Session().UnlockLevel(Session().GetLastLevelId() + 1);  // with a score
    Window::SetSize(768, 1024);  // another test may have left one
    Screen::SetSizeWithoutWindow(768, 1024);
    Click(Title().btn_stage);
    Frames(60 * 4);  // the map scrolls to the stage
    PressEnter();
    Settle();
    ASSERT_EQ(View(), "Kesh_Stage");
    KeshStageGameComponent::Instance->StartStage();
    Frames(60 * 5);
    Settings::Set("advertising.banner", "clips");
    AdsController::HideBanner();
    AdsController::ShowBanner();
    Frames(60);
    ASSERT_GT(AdsController::GetAdBannerHeight(), 0);
    const Rect goals = StageAims::OnAskAreas()->m_all;
    const SceneObject* present = Scenes::FindObject("Interface/Screens/Top/Root/Body/Row/Second/Place/Table/Daily");
    ASSERT_TRUE(present && present->IsActiveInHierarchy());
    const Rect button = present->Get<Widget>()->WorldBounds();
    const Rect covered = goals.Intersection(button);
    EXPECT_LT(covered.width * covered.height, 0.1f * button.width * button.height) << "more than its shadow";
    AdsController::HideBanner();
    Settings::Set("advertising.banner", "");
}

// Together they would cover the board.
TEST_F(TopBar, BelowABannerTheSaleWaitsUntilThePresentWasTaken) {
    SkipTutorials();
    Window::SetSize(720, 1280);
    Screen::SetSizeWithoutWindow(720, 1280);
    PlayerData::Instance().b_playedOnce = true;
    PriceController::Instance->d_themeDiscountInfo_coin["FR"] = {
        .ID = "FR", .f_priceOff_pc = 30, .b_isCoin = true, .b_forever = true};
    AdMediationController::Instance->b_hasVideo = true;
    Click(Title().btn_sp);
    Frames(60);
    for (const char* name : {"Daily", "Video", "Sale"}) EXPECT_TRUE(ShownButtons().contains(name)) << name;
    Settings::Set("advertising.banner", "clips");
    AdsController::HideBanner();
    AdsController::ShowBanner();
    Frames(60);
    EXPECT_FALSE(ShownButtons().contains("Sale"));
    Press(Key::D);
    Frames(60);
    EXPECT_TRUE(ShownButtons().contains("Sale"));
    AdsController::HideBanner();
    Settings::Set("advertising.banner", "");
    PriceController::Instance->d_themeDiscountInfo_coin = {};
}

// Before the map is open, it only tells when it will be.
TEST_F(TopBar, OnlyAnOpenWorldMapNeedsAHeart) {
    SkipTutorials();
    Click(Title().btn_sp);
    PlayerData::Instance().i_heartCount = 0;
    const auto buttons = TopComponent::Instance->Object().GetAllInChildren<GenericMenuViewBtn>();
    const auto map =
        std::ranges::find(buttons, "WorldMap", [](const GenericMenuViewBtn* one) { return one->Object().Name(); });
    ASSERT_NE(map, buttons.end());
    for (const char* expected : {"Kesh_Popup_2", "Kesh_Game_Over"}) {
        Click(*map);
        EXPECT_EQ(View(), expected);
        Screens().RemoveViewOnTop();
        Settle();
        while (!Screens().CanShowEarth()) Session().UnlockLevel(Session().GetLastLevelId() + 1);
    }
}

TEST_F(TopBar, NoTwoButtonsShareAPlace) {
    SkipTutorials();
    Click(Title().btn_sp);
    std::set<std::pair<int, int>> places;
    for (const GenericMenuViewBtn* button : TopComponent::Instance->Object().GetAllInChildren<GenericMenuViewBtn>()) {
        const Vec3 place = button->Object().PointToWorld({}) * 1000;
        places.insert({static_cast<int>(place.x), static_cast<int>(place.y)});
    }
    EXPECT_EQ(places.size(), ShownButtons().size());
}

TEST_F(TopBar, KeepsItsPlacesBehindDialogs) {
    SkipTutorials();
    Window::SetSize(1280, 720);
    Screen::SetSizeWithoutWindow(1280, 720);
    TopComponent::Instance->_UpdateView(UIView::Start);
    Settle();
    const SceneObject& settings = *Scenes::FindObject("Interface/Screens/Top/Root/Body/Row/Corner/Settings/Settings");
    const Vec3 place = settings.Position();
    Screens().AddViewOnTop(UIView::Popup);
    Settle();
    ASSERT_EQ(View(), "Popup");
    EXPECT_EQ(settings.Position(), place);
}

TEST_F(TopBar, TheThemesButtonShowsItsCountry) {
    const std::string before = std::exchange(ThemeController::s_theme, "HK");
    SkipTutorials();
    TopComponent::Instance->UpdateGrid();
    const SceneObject* icon = Scenes::FindObject("Interface/Screens/Top/Root/Body/Row/Ways/Doors/Theme/Icon");
    ASSERT_TRUE(icon);
    EXPECT_EQ(icon->Get<SpriteWidget>()->SpriteName(), "themeflag_hk");
    ThemeController::s_theme = before;
}

TEST_F(TopBar, HiddenButtonsIgnoreTheirKey) {
    SkipTutorials();
    for (const Key key : {Key::H, Key::G, Key::D}) {
        Press(key);
        Settle();
        EXPECT_EQ(View(), "Start");
    }
    Press(Key::S);
    Settle();
    EXPECT_EQ(View(), "Settings");
    Press(Key::A);  // the bar isn't shown in that view
    EXPECT_EQ(View(), "Settings");
}

// --- Hearts, gems, tickets

class Strip : public GameFixture {
protected:
    static TopBarBaseController& Bar() { return *TopBarBaseController::Instance; }
};

TEST_F(Strip, HeartsBeyondFiveAreANumber) {
    struct Case {
        int hearts, icons;
        bool hasMore;
        std::string more;
        bool isCounting;
    };
    const Case cases[] = {
        {0, 0, false, "", true}, {3, 3, false, "", true}, {5, 5, false, "", false}, {7, 5, true, "+2", false}};
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.hearts);
        PlayerDataController& player = *PlayerDataController::Instance;
        player.ConsumeHeart(player.GetCurtHeartsCount(), false);
        player.GainHeart(expected.hearts, true);
        Frames(2);
        int icons = 0;
        for (const SceneObject* place : Bar().heartGrid->Object().Children())
            icons += place->Child(0)->IsActiveInHierarchy();
        EXPECT_EQ(icons, expected.icons);
        EXPECT_EQ(Bar().heartRight->IsActiveSelf(), expected.hasMore);
        EXPECT_EQ(Bar().lbl_multiHeart->Text(), expected.more);
        EXPECT_EQ(Bar().lbl_HeartTime->Text() != "--:--", expected.isCounting);
    }
}

TEST_F(Strip, NoNegativeTimeIsShownAfterTheComputerSlept) {
    constexpr double NIGHT = 8 * 3600;
    constexpr int FRAMES_UNTIL_FULL = 60;
    PlayerDataController::Instance->ConsumeHeart(3, true);
    Frames(2);
    const std::string before = Bar().lbl_HeartTime->Text();
    Clock::UseManual(Clock::WallTime() + NIGHT);
    std::set<std::string> shown;
    for (int i = 0; i < FRAMES_UNTIL_FULL; ++i) {
        Frames(1);
        shown.insert(Bar().lbl_HeartTime->Text());
    }
    EXPECT_EQ(shown, (std::set<std::string>{before, "--:--"}));
}

TEST_F(Strip, CountersReturnToRestAfterTwoJumps) {
    const Vec3 rest = Bar().lbl_diamonds->Object().LocalPosition();
    PlayerData::Instance().i_coins += 1;
    Bar().UpdateDiamonds(true);
    Frames(8);
    EXPECT_GT(Bar().lbl_diamonds->Object().LocalPosition().y, rest.y);
    PlayerData::Instance().i_coins += 1;
    Bar().UpdateDiamonds(true);
    Frames(40);
    EXPECT_EQ(Bar().lbl_diamonds->Object().LocalPosition(), rest);
    Bar().UpdateDiamonds(true);  // unchanged: no animation
    Frames(5);
    EXPECT_EQ(Bar().lbl_diamonds->Object().LocalPosition(), rest);
}

TEST_F(Strip, TimesAreMinutesAndSeconds) {
    EXPECT_EQ(TopBarBaseController::GetTime(65), "01:05");
    EXPECT_EQ(TopBarBaseController::GetTime(600), "10:00");
    EXPECT_EQ(TopBarBaseController::GetTime(7200), "120:00");
}

TEST_F(Strip, ThePlusButtonsLeadToTheShop) {
    Bar().btn_addHeart->OnClick();
    Settle();
    EXPECT_EQ(View(), "IAP");
    EXPECT_EQ(Bar().btn_addDiamond->state(), ButtonColorsBase::State::Disabled);
    Bar().btn_addDiamond->OnClick();  // already open
    Settle();
    EXPECT_EQ(Screens().viewController->l_menuStack().size(), 2u);
    Screens().Back();
    Settle();
    EXPECT_EQ(Bar().btn_addDiamond->state(), ButtonColorsBase::State::Normal);
}

}  // namespace
