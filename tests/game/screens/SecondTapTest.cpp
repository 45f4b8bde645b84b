// The second tap of a double tap must not press a button that has just appeared: it must never spend, discard or leave
// anything.

#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/platform/Device.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Collider.h"
#include "game/screens/GameComponent.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/themes/ThemeComponent2.h"
#include "game/screens/world/map/BuildingDetailDialog.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class SecondTap : public GameFixture {
protected:
    void SetUp() override {
        ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
        Window::SetSize(720, 1280);
        GameFixture::SetUp();
    }

    static Vec2 PlaceOf(const Component& button) { return InputCommands::locate(button.Object().Path()); }
    static void TapAt(Vec2 place, bool activatesWindow = false) {
        Input::HandleTouch(0, TouchPhase::Began, place, activatesWindow);
        Input::HandleTouch(0, TouchPhase::Ended, place);
        Frames(2);
    }
    // Opens a question and counts the answers "yes".
    void OpenQuestion() {
        PopupManager::Instance->NewPopup("?", "yes", "no", [this] { ++i_answers; }, {});
        while (!Yes().Object().IsActiveInHierarchy()) Frames(1);
    }
    static constexpr Key ENTER = Key::None;
    static constexpr int LOOK = 18;  // frames that a player needs to see a new screen
    static GenericMenuViewBtn& Yes() { return *PopupComponent::Instance->btn_yes; }

    int i_answers = 0;
};

TEST_F(SecondTap, CountsAtAnotherPositionOrAfterASecond) {
    constexpr int LESS_THAN_A_SECOND = 50, A_SECOND = 61;  // frames
    const float centimetre = Device::DotsPerInch() / 2.54f;
    Title().btn_Earth->SetPressable(false);  // so that the first taps hit nothing
    OpenQuestion();
    const Vec2 place = PlaceOf(Yes());
    UIController::Instance->RemoveViewOnTop();
    Settle();

    struct Case {
        float f_centimetres;
        int i_frames, i_answers;
    };
    for (const Case& one : {Case{0, LESS_THAN_A_SECOND, 0}, Case{0.9f, LESS_THAN_A_SECOND, 0},
                            Case{1.1f, LESS_THAN_A_SECOND, 1}, Case{0, A_SECOND, 1}}) {
        SCOPED_TRACE(fmt::format("{} cm, {} frames", one.f_centimetres, one.i_frames));
        i_answers = 0;
        TapAt(place + Vec2{0, one.f_centimetres * centimetre});
        OpenQuestion();
        Frames(one.i_frames);
        TapAt(place);
        EXPECT_EQ(i_answers, one.i_answers);
        UIController::Instance->RemoveViewOnTop();
        Settle();
    }
}

// A player who returns to the window decides nothing by that, but starts a game.
TEST_F(SecondTap, IsNeededAfterAnotherWindowUnlessTheButtonIsHarmless) {
    constexpr bool ACTIVATES = true;
    OpenQuestion();
    Frames(90);
    const Vec2 yes = PlaceOf(Yes());
    TapAt(yes, ACTIVATES);
    EXPECT_EQ(i_answers, 0);
    TapAt(yes);
    EXPECT_EQ(i_answers, 1);

    UIController::Instance->RemoveViewOnTop();
    Settle();
    SkipTutorials();
    TapAt(PlaceOf(*Title().btn_sp), ACTIVATES);
    Settle();
    EXPECT_EQ(View(), "Game");
}

TEST_F(SecondTap, EnterCountsAgainAfterASecond) {
    PressEnter();
    OpenQuestion();
    Frames(30);
    PressEnter();
    EXPECT_EQ(i_answers, 0);
    Frames(45);
    PressEnter();
    EXPECT_EQ(i_answers, 1);
}

// The player was sliding tiles, and then pressed Enter for something else.
TEST_F(SecondTap, EnterAnswersNoQuestionThatHasJustAppeared) {
    for (const auto& [frames, answers] : {std::pair{0, 0}, {12, 0}, {20, 1}}) {
        i_answers = 0;
        Press(Key::Left);
        OpenQuestion();
        Frames(frames);
        PressEnter();
        EXPECT_EQ(i_answers, answers) << frames << " frames";
        Screens().RemoveAllViews(UIView::Popup);
        Settle();
    }
}

TEST_F(SecondTap, IsNeededForNoToolUsedByKeys) {
    StartGame();
    PlayerData& player = PlayerData::Instance();
    const auto press = [](std::initializer_list<Key> keys, int pace) {
        for (const Key key : keys) {
            key == ENTER ? PressEnter() : Press(key);
            Frames(pace - 2);
        }
    };
    for (const int pace : {6, 9, 12, 18, 27, 36}) {
        SCOPED_TRACE(fmt::format("{} frames between keys", pace));
        SetBoard("1,2,3,4/3,1,2,1/2,3,4,2/1,2,1,0");
        Screens().tileView->InitFromPlayer();
        player.remove_count = player.upgrade_count = player.renew_count = 5;
        GameComponent::Instance->UpdatePower();
        press({Key::Digit2, Key::Up, ENTER}, pace);
        EXPECT_EQ(player.remove_count, 4);
        Frames(90);
        press({Key::Digit4, Key::Up, Key::Down, ENTER}, pace);
        EXPECT_EQ(player.upgrade_count, 4);
        Frames(90);
        GameComponent::Instance->Swap(true);
        press({Key::Up, ENTER, Key::Down, ENTER}, pace);
        EXPECT_FALSE(GameComponent::Instance->b_swapping);
        Frames(90);
        press({Key::Digit3, Key::Digit3}, pace);
        EXPECT_EQ(player.renew_count, 4) << "a hurried double press";
        Frames(90);
    }
}

TEST_F(SecondTap, IsNeededForNoGameStartedByKeys) {
    StartGame();
    for (const int pace : {6, 18, 36}) {
        SCOPED_TRACE(fmt::format("{} frames between keys", pace));
        Press(Key::H);
        while (View() != "Start" || Title().btn_sp->Object().Get<Collider>()->IsAppearing()) Frames(1);
        Frames(LOOK);
        Press(Key::Up);
        Frames(pace - 2);
        PressEnter();
        EXPECT_TRUE(Title().b_showingCont);
        Settle();
        Click(Title().btn_sp_cont);
        ASSERT_EQ(View(), "Game");
    }
}

// As a click at another place does. But whoever presses all keys at once has seen nothing.
TEST_F(SecondTap, EnterCountsAtOnceAfterAnotherKey) {
    for (const auto& [frames, answers] : {std::pair{4, 0}, {20, 1}}) {
        i_answers = 0;
        PressEnter();
        OpenQuestion();
        Frames(frames);
        Press(Key::Left);
        PressEnter();
        EXPECT_EQ(i_answers, answers) << "Enter, an arrow after " << frames << " frames, Enter";
        Screens().RemoveAllViews(UIView::Popup);
        Settle();
    }
}

// Whatever the time between the taps, the paused game is never replaced by a new one.
TEST_F(SecondTap, OnPlayNeverReplacesThePausedGame) {
    SkipTutorials();
    Session().Play(false);
    Settle();
    const std::string board = Session().gc_tileMap.self_tileMap.ToIDs();
    for (const int frames : {10, 30, 48, 80, 200}) {
        SCOPED_TRACE(fmt::format("{} frames", frames));
        Screens().Game_Home();
        Settle();
        const Vec2 place = PlaceOf(*Title().btn_sp);
        TapAt(place);
        Frames(frames);
        TapAt(place);
        Settle();
        Frames(60);
        EXPECT_TRUE(Title().b_showingCont || Session().gc_tileMap.self_tileMap.ToIDs() == board);
        EXPECT_TRUE(Session().gc_save.Load());
        if (View() == "Start") Session().Play(false), Settle();
    }
}

TEST_F(SecondTap, PaysNoSecondLevelOfALandmark) {
    while (Session().GetLastLevelId() < 6) Session().UnlockLevel(Session().GetLastLevelId() + 1);
    Title().btn_Earth->clicked();
    Frames(180);
    BuildingInfo& building = *PlayerData::Instance().countryBuildingData->GetSingleBuildInfo("US", 0);
    building.SetIsBuildLock(false);
    BuildingDetailDialog& dialog = *BuildingDetailDialog::Instance;
    dialog.Init(&building);
    Screens().AddViewOnTop(UIView::Kesh_BuildingUpgrade);
    Settle();
    Frames(60);

    const Vec2 place = PlaceOf(*dialog.upgradeLevelBtn);
    for (const auto& [taps, distance] : {std::pair{3, 24}, {3, 33}, {5, 21}}) {
        SCOPED_TRACE(fmt::format("{} taps, every {} frames", taps, distance));
        int& gems = PlayerData::Instance().i_coins = 100'000;
        const int price = building.upgradeLevelGemPrice;
        for (int i = 0; i < taps; ++i) {
            TapAt(place);
            EXPECT_EQ(dialog.lbl_priceUPNormal->Text(), Format::Number(building.upgradeLevelGemPrice, "N0"))
                << "updated at once";
            Frames(distance - 2);
        }
        EXPECT_EQ(gems, 100'000 - price);
        EXPECT_GT(building.upgradeLevelGemPrice, price);
        Frames(60);
    }
}

TEST_F(SecondTap, ChoosesALanguageOnlyAfterASecond) {
    for (const auto& [frames, language] : {std::pair{18, "english"}, {36, "english"}, {54, "english"}, {70, ""}}) {
        SCOPED_TRACE(frames);
        Screens().AddViewOnTop(UIView::Settings);
        Settle();
        Frames(60);
        const Vec2 place = InputCommands::locate("Interface/Screens/Settings/Root/Sheet/Rows/Language");
        TapAt(place);
        Frames(frames - 2);
        TapAt(place);
        Settle();
        EXPECT_EQ(Texts::Language() == "english", *language != 0);
        while (View() != "Start") Screens().Back(), Settle();
    }
}

// Buttons without a mark ignore what was meant for the screen before, however often it is tapped.
TEST_F(SecondTap, OfABurstPressesNothingNew) {
    GenericMenuViewBtn& lesson = *Title().btn_tutorial;
    lesson.b_ignoresSecondTap = false;
    int presses = 0;
    lesson.SetCallback([&presses] { ++presses; });
    const Vec2 place = PlaceOf(lesson);
    for (const auto& [distance, expected] : {std::pair{20, 0}, {40, 0}, {50, 3}}) {
        SCOPED_TRACE(distance);
        presses = 0;
        lesson.Object().SetActive(false);
        TapAt(place);
        lesson.Object().SetActive(true);
        for (int i = 0; i < 3; ++i) Frames(distance - 2), TapAt(place);
        EXPECT_EQ(presses, expected);
        Frames(60);
    }
}

// Somebody who goes on tapping means a button that has been there for two seconds.
TEST_F(SecondTap, CountsAfterTwoSecondsOfABurst) {
    GenericMenuViewBtn& lesson = *Title().btn_tutorial;
    const Vec2 place = PlaceOf(lesson);
    for (const bool ignoresSecondTap : {false, true}) {
        int presses = 0;
        lesson.SetCallback([&presses] { ++presses; });
        lesson.b_ignoresSecondTap = ignoresSecondTap;
        lesson.Object().SetActive(false);
        TapAt(place);
        lesson.Object().SetActive(true);
        for (int i = 1; i <= 4; ++i) {
            Frames(34);
            TapAt(place);
            EXPECT_EQ(presses, i == 4) << i;  // after 2.4 s
        }
        Frames(60);
    }
}

TEST_F(SecondTap, EnterAlsoCountsAfterTwoSecondsOfABurst) {
    PressEnter();
    OpenQuestion();
    for (int i = 1; i <= 4; ++i) {
        Frames(34);
        PressEnter();
        EXPECT_EQ(i_answers, i == 4) << i;
    }
}

TEST_F(SecondTap, OfAnArrowCounts) {
    SkipTutorials();
    Screens().Title_Theme("US");
    Settle();
    const Vec2 place = InputCommands::locate("Interface/Screens/Theme/Root/Body/Row/Cards/Front/Next");
    for (int i = 0; i < 3; ++i) TapAt(place), Frames(12);
    EXPECT_EQ(ThemeComponent2::Instance->i_index, 3);
}

SceneObject& Tool(const char* name) {
    return *GameComponent::Instance->Object().Find(std::string("Root/Foot/Tools/") + name);
}

// The first tap closes the confirmation and shows the tools again. None of them may be at the same position.
TEST_F(SecondTap, OnConfirmOrCancelHitsNoTool) {
    StartGame();
    Tool("Confirm").SetActive(true);
    Frames(2);
    for (const char* name : {"Power/Rewind", "Power/Remove", "Power/Renew", "Power/Upgrade"}) {
        const Rect tool = Tool(name).Get<Collider>()->WorldBounds();
        for (const char* answer : {"Confirm/Yes/Button", "Confirm/No/Button"}) {
            const Rect other = Tool(answer).Get<Collider>()->WorldBounds();
            const bool isBeside = other.x >= tool.Right() || other.Right() <= tool.x;
            EXPECT_TRUE(isBeside || other.y >= tool.Top() || other.Top() <= tool.y) << answer << " covers " << name;
        }
    }
}

TEST_F(SecondTap, UsesAnUndoAgainButNoOtherTool) {
    StartGame();
    SetBoard("1,0,0,0/0,1,0,0/0,5,0,0/0,0,0,6");
    Screens().tileView->InitFromPlayer();
    PlayerData& player = PlayerData::Instance();
    player.rewind_count = player.renew_count = 5;
    for (const Key way : {Key::Up, Key::Left, Key::Up, Key::Left}) Press(way), Frames(60);
    const auto tapTwice = [](const char* tool) {
        for (int i = 0; i < 2; ++i) TapAt(PlaceOf(*Tool(tool).Get<Collider>())), Frames(45);
    };
    tapTwice("Power/Rewind");
    EXPECT_EQ(player.rewind_count, 3);
    tapTwice("Power/Renew");
    EXPECT_EQ(player.renew_count, 4);
}

}  // namespace
