#include "engine/base/Random.h"
#include "engine/widgets/Label.h"
#include "game/board/InputController.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/TimeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/economy/presents/HeadstartComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class Headstart : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        Player().i_completedGames = 1;
        DraveloData::config["Headstart_gem"] = "1";
    }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static void SetVideo(bool isThere, bool isBrokenOff = false) {
        AdMediationController::Instance->b_hasVideo = isThere;
        AdMediationController::Instance->b_isBrokenOff = isBrokenOff;
    }
    static void SetHighestLevel(int level) { Player().l_theme = {{.s_key = "US", .i_hLevel = level}}; }
    static void PlayAnew() {
        Screens().Title_New();
        Settle();
    }
    static int HighestOnBoard() {
        int highest = 0;
        for (const auto& column : Session().gc_tileMap.self_tileMap.ll_tiles) {
            for (const Tile& tile : column) highest = std::max(highest, tile.level);
        }
        return highest;
    }
    // Returns the view with the current offer and closes it again.
    static std::string OfferedView() {
        Screens().Game_Headstart();
        const std::string view = View();
        Screens().RemoveAllViews(UIView::Headstart_DC);
        Screens().RemoveAllViews(UIView::Headstart_Upgrade);
        return view;
    }
    static Vec2 Place(const HeadstartComponent& offer, const char* part) {
        return InputCommands::locate(offer.Object().Find(part)->Path());
    }
    static constexpr Vec2 WAY{130, 70};
    static void SwipeByFinger(Vec2 start) {
        Input::HandleTouch(0, TouchPhase::Began, start);
        Frames(2);
        for (const float part : {0.3f, 0.7f, 1.0f}) {
            Input::HandleTouch(0, TouchPhase::Moved, start + WAY * part);
            Frames(1);
        }
        Input::HandleTouch(0, TouchPhase::Ended, start + WAY);
        Frames(2);
    }
    static void SwipeByMouse(Vec2 start) {
        Input::MoveMouse(start);
        Frames(2);
        Input::Press(MouseButton::Primary, true);
        Frames(2);
        Input::MoveMouse(start + WAY);
        Frames(2);
        Input::Press(MouseButton::Primary, false);
        Frames(2);
    }
    static void SetTimeLeft(double seconds) { Player().d_doubleCoin = TimeController::d_currentTime() + seconds; }
};

TEST_F(Headstart, OwnersGetABuildingAtOnce) {
    Player().b_headstartBuilding = true;
    for (const auto& [reached, least, most] :
         std::vector<std::array<int, 3>>{{5, 1, 2}, {6, 6, 6}, {9, 9, 9}, {12, 12, 12}, {13, 12, 13}, {20, 12, 20}}) {
        SetHighestLevel(reached);
        PlayAnew();
        EXPECT_EQ(View(), "Game");
        EXPECT_GE(HighestOnBoard(), least) << reached;
        EXPECT_LE(HighestOnBoard(), most) << reached;
        Session().Reset(true);
        Settle();
    }
}

TEST_F(Headstart, WaitsForAToolThatWasChosenWhileTheGameOpened) {
    SetVideo(true);
    Player().SetPropItem(UFOReward::Remove, 1);
    Screens().Title_New();
    for (int i = 0; i < 60 && !GameComponent::Instance->IsConfirmingTool(); ++i) Press(Key::Digit2);
    Settle();
    EXPECT_EQ(View(), "Game");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Headstart_DC");
}

TEST_F(Headstart, IsOfferedOnlyInNewClassicGames) {
    SetVideo(true);
    Player().i_completedGames = 0;
    PlayAnew();
    EXPECT_EQ(View(), "Game") << "the first game";
    Session().Reset(true);
    Settle();
    Player().i_completedGames = 1;
    PlayAnew();
    EXPECT_EQ(View(), "Headstart_DC");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Game");
    Screens().Game_SaveAndHome();
    Settle();
    Screens().Title_Continue();
    Settle();
    EXPECT_EQ(View(), "Game") << "the game continues";
    Screens().Game_SaveAndHome();
    Settle();
    Screens().Title_Tutorial();
    Settle();
    EXPECT_EQ(View(), "Game") << "no offer during the tutorial";
}

TEST_F(Headstart, PlayingOnDeclines) {
    SetVideo(true);
    SetHighestLevel(9);
    using Offer = HeadstartComponent;
    const std::pair<const char*, void (*)(const Offer&)> WAYS[]{
        {"arrow key", [](const Offer&) { Press(Key::Right); }},
        {"finger beside its text", [](const Offer& offer) { SwipeByFinger(Place(offer, "Root/Plate")); }},
        {"finger on its button", [](const Offer& offer) { SwipeByFinger(Place(offer, "Root/Plate/Video")); }},
        {"mouse beside its text", [](const Offer& offer) { SwipeByMouse(Place(offer, "Root/Plate")); }},
        {"mouse on its button", [](const Offer& offer) { SwipeByMouse(Place(offer, "Root/Plate/Video")); }},
    };
    for (const auto& [width, height] : {std::pair{720, 1280}, std::pair{1280, 720}}) {
        Screen::SetSizeWithoutWindow(width, height);
        for (const auto& [name, swipe] : WAYS) {
            for (const bool isBuilding : {false, true}) {
                SCOPED_TRACE(fmt::format("{}, width {}, building {}", name, width, isBuilding));
                PlayAnew();
                Screens().RemoveAllViews(UIView::Headstart_DC);
                Screens().RemoveAllViews(UIView::Headstart_Upgrade);
                Settle();
                isBuilding ? Screens().Game_Headstart_Upgrade() : Screens().Game_Headstart_DC();
                Settle();
                SetBoard("0,0,0,0/0,1,0,0/0,0,2,0/0,0,0,0");
                Screens().tileView->InitFromPlayer();
                EventRecorder::Clear();
                swipe(isBuilding ? static_cast<Offer&>(*Screens().comp_headstart_up) : *Screens().comp_headstart_dc);
                Settle();
                EXPECT_EQ(Session().gc_stack.l_stack.size(), 1) << "it is already a move";
                EXPECT_EQ(View(), "Game");
                EXPECT_EQ(CountReports("headstartclick"), 1) << "one answer";
                EXPECT_EQ(Player().d_doubleCoin, 0);
                Session().Reset(true);
                Settle();
            }
        }
    }
    Screen::SetSizeWithoutWindow(720, 1280);
}

TEST_F(Headstart, OtherButtonsAndTheirKeysDeclineAndWork) {
    SetVideo(true);
    const struct {
        const char* name;
        std::function<void()> press;
        const char* view;
    } CASES[]{
        {"a tool",
         [] { Tap(*Screens().Object().Find("Game/Root/Foot/Tools/Power/Upgrade")->Get<GenericMenuViewBtn>()); },
         "Kesh_NoItemLeft"},
        {"its key", [] { Press(Key::Digit4); }, "Kesh_NoItemLeft"},
        {"the sign beside the gems", [] { Tap(*TopBarBaseController::Instance->btn_addDiamond); }, "IAP"},
        {"its key", [] { Press(Key::Plus); }, "IAP"},
    };
    for (const auto& [name, press, view] : CASES) {
        PlayAnew();
        ASSERT_EQ(View(), "Headstart_DC") << name;
        EventRecorder::Clear();
        press();
        Settle();
        EXPECT_EQ(View(), view) << name;
        Press(Key::Escape);
        Settle();
        EXPECT_EQ(View(), "Game") << name;
        EXPECT_EQ(CountReports("headstartclick"), 1) << name;
        Session().Reset(true);
        Settle();
    }
}

TEST_F(Headstart, ATapOrEnterTakesIt) {
    SetVideo(true);
    const std::pair<const char*, void (*)()> WAYS[]{
        {"tap", [] { Tap(*Screens().comp_headstart_dc->btn_ok); }},
        {"Enter", [] { PressEnter(); }},
    };
    for (const auto& [name, take] : WAYS) {
        Player().d_doubleCoin = 0;
        PlayAnew();
        ASSERT_EQ(View(), "Headstart_DC") << name;
        take();
        Settle();
        EXPECT_EQ(View(), "Game") << name;
        EXPECT_GT(Player().d_doubleCoin, 0) << name;
        Session().Reset(true);
        Settle();
    }
}

TEST_F(Headstart, WaitsWhileAnotherScreenCoversTheBoard) {
    SetVideo(true);
    Screens().Title_New();
    Frames(5);
    Screens().AddViewOnTop(UIView::IAP);  // before the game has opened
    Settle();
    EXPECT_EQ(View(), "IAP");
    Screens().Back();
    Settle();
    EXPECT_EQ(View(), "Headstart_DC");
}

TEST_F(Headstart, WhatCanBeOffered) {
    PlayAnew();
    EXPECT_EQ(OfferedView(), "Game") << "no offer without a video";
    SetVideo(true);
    SetHighestLevel(5);
    SetTimeLeft(599.5);
    EXPECT_EQ(OfferedView(), "Headstart_DC");
    SetTimeLeft(600);
    EXPECT_EQ(OfferedView(), "Game");
    SetHighestLevel(6);
    EXPECT_EQ(OfferedView(), "Headstart_Upgrade");
    SetTimeLeft(-1);
    Player().b_headstartBuilding = true;
    EXPECT_EQ(OfferedView(), "Headstart_DC");
    Player().b_doubleGem = true;
    EXPECT_EQ(OfferedView(), "Game");
    Player().b_headstartBuilding = Player().b_doubleGem = false;
    DraveloData::config["Headstart_gem"] = "0";
    EXPECT_EQ(OfferedView(), "Headstart_Upgrade");

    DraveloData::config["Headstart_gem"] = "1";
    Random::Shared().Seed(1);
    int doubled = 0;
    for (int i = 0; i < 1000; ++i) doubled += OfferedView() == "Headstart_DC";
    EXPECT_NEAR(doubled, 500, 60);
}

TEST_F(Headstart, DoubleGemsLastUntilTheLaterEnd) {
    PlayAnew();
    const int usual = GameSettings::Instance().i_headstart_dc_min;
    GameSettings::Instance().i_headstart_dc_min = 5;
    for (const auto& [left, then] : {std::pair{480.0, 480.0}, {100.0, 300.0}}) {
        SetVideo(true, true);
        SetTimeLeft(left);
        Screens().Game_Headstart_DC();
        Settle();
        PressEnter();
        Settle();
        EXPECT_EQ(View(), "Headstart_DC") << "stays open after an interrupted video";
        SetVideo(true);
        Frames(70);  // the button ignores a second press within a second
        SetTimeLeft(left);
        const double end = TimeController::d_currentTime() + then;
        PressEnter();
        EXPECT_NEAR(Player().d_doubleCoin, end, 1);
        Settle();
        EXPECT_EQ(View(), "Game");
    }
    GameSettings::Instance().i_headstart_dc_min = usual;
    const double stored = Player().d_doubleCoin;
    Relaunch();
    EXPECT_EQ(Player().d_doubleCoin, stored);
}

TEST_F(Headstart, TheBuildingIsTheOneThatWasDrawn) {
    SetVideo(true);
    PlayAnew();
    Screens().RemoveAllViews(UIView::Headstart_DC);
    Settle();
    SetHighestLevel(9);
    Screens().Game_Headstart_Upgrade();
    Settle();
    EXPECT_NE(Screens().comp_headstart_up->lbl_desc->Text().find("9)"), std::string::npos);
    SetHighestLevel(11);  // after the offer was made
    Screens().comp_headstart_up->btn_ok->clicked();
    Screens().comp_headstart_up->btn_ok->clicked();
    Settle();
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(HighestOnBoard(), 9);

    Screens().comp_headstart_up->Init(20, {}, {});
    EXPECT_NE(Screens().comp_headstart_up->lbl_desc->Text().find("16)"), std::string::npos)
        << "limited to the highest building";
}

}  // namespace
