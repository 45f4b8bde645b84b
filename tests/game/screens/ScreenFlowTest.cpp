#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/platform/Platform.h"
#include "engine/widgets/Pictures.h"
#include "game/model/services/UnavailableService.h"
#include "game/model/shell/LoadController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/sound/AudioController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/TitleTown.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/UIController_Global.h"
#include "game/screens/world/globe/PortPoint.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/game/ui/EveryView.h"
#include "tests/support/Allocations.h"

namespace {

class ScreenFlow : public GameFixture {};

// --- The start

class FirstFrames : public RecordFixture {
protected:
    static bool HasMusic() {
        const AudioController* sounds = AudioController::_Instance;
        return sounds && sounds->audioSource_music->IsPlaying();
    }
};

TEST_F(FirstFrames, TheGameBeginsFourFramesAfterItsTheme) {
    Scenes::Load("first");
    while (!GameController::Instance) Frames(1);
    ASSERT_FALSE(ThemeController::IsPending());
    // The theme was loaded at the beginning of this frame.
    Frames(2);
    EXPECT_FALSE(TimeController::Instance->b_isAvailable);
    Frames(1);
    EXPECT_TRUE(TimeController::Instance->b_isAvailable || TimeController::Instance->IsRequesting());
    EXPECT_EQ(GameController::Instance->m_state, GameState::Init);
    Frames(1);
    EXPECT_EQ(GameController::Instance->m_state, GameState::Start);
    EXPECT_FALSE(HasMusic());
    Frames(1);
    EXPECT_TRUE(HasMusic());
}

// --- All screens

TEST_F(ScreenFlow, EveryRegisteredScreenOpensAndCloses) {
    const int problems = Log::Count(Log::Level::Error);
    EveryView::CheckEveryView(*Screens().viewController);
    EXPECT_GE(Screens().viewController->l_menuViewClasses.size(), 14u);
    EXPECT_EQ(Log::Count(Log::Level::Error), problems);
}

// Otherwise the old country's atlas would stay in memory beside the new one.
TEST_F(ScreenFlow, TitleReleasesItsPicturesWhileChangingCountries) {
    SkipTutorials();
    SceneObject& town = Scenes::FindFirst<TitleTown>()->Object();
    const size_t parts = town.Children().size();
    EXPECT_GT(parts, 0u);
    LoadController::OnStartCleanup();
    Frames(1);
    EXPECT_EQ(town.Children().size(), 0u);
    ThemeController::OnFinishChangingTheme();
    Frames(1);
    EXPECT_EQ(town.Children().size(), parts);
}

TEST_F(ScreenFlow, NightAlsoFallsOverTheTownOfTheTitle) {
    const auto pictures = Scenes::FindFirst<TitleTown>()->Object().GetAllInChildren<Sprite2DWidget>();
    ASSERT_GT(pictures.size(), 2u);
    const auto seeAt = [&pictures](float moment) {
        Screens().tileView->lights.sky->SetIndex(moment);
        Frames(3);
        return std::pair(pictures[0]->GetColour().r, pictures[2]->Alpha());  // the ground, and the light in windows
    };
    const auto [noon, windowsAtNoon] = seeAt(1);
    const auto [night, windowsAtNight] = seeAt(5);
    EXPECT_LT(night, noon - 0.1f);
    EXPECT_EQ(windowsAtNoon, 0);
    EXPECT_EQ(windowsAtNight, 1);
}

// --- Unavailable features

TEST_F(ScreenFlow, UnavailableFeaturesChangeNothing) {
    SkipTutorials();
    Frames(120);  // until the free flying saucers of the day are counted
    const std::string record = Stored();
    const size_t reports = EventRecorder::All().size();
    UnavailableService::OnRequested();
    EXPECT_EQ(View(), "Popup");
    EXPECT_EQ(EventRecorder::All().size(), reports);
    EXPECT_EQ(Session().m_mode, GameMode::Normal);
    EXPECT_EQ(Session().m_state, GameState::Start);
    EXPECT_FALSE(Preferences::Has("new_stage") || Preferences::Has("new_Earth"));
    EXPECT_FALSE(UIController_Global::Instance->OpenSurivalMode);
    EXPECT_EQ(Stored(), record);
}

// --- The title screen

TEST_F(ScreenFlow, NewPlayersChooseACountryAndGetTheTutorial) {
    Press(Key::Left);
    PressEnter();
    Settle();
    ASSERT_EQ(View(), "Theme");
    TakeTheFirstCountry();
    EXPECT_EQ(View(), "Game");
    const PlayerData& player = PlayerData::Instance();
    EXPECT_TRUE(player.SelectedDefaultMap && !player.b_pendingTheme && player.IsThemeUnlocked("US"));
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.GetTile(2, 2).level, 1);
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.GetTile(1, 3).level, 1);
    EXPECT_TRUE(Session().b_tutorial);
}

TEST_F(ScreenFlow, PausedGamesCanBeContinued) {
    SkipTutorials();
    Click(Title().btn_sp);
    ASSERT_EQ(View(), "Game");  // no paused game to continue
    const std::string board = Session().gc_tileMap.self_tileMap.ToIDs();
    Screens().Game_Home();
    Settle();
    ASSERT_EQ(View(), "Start");

    Click(Title().btn_sp);
    EXPECT_TRUE(Title().b_showingCont);
    EXPECT_FALSE(Title().go_title->IsActiveSelf());
    Press(Key::Escape);
    Settle();
    EXPECT_FALSE(Title().b_showingCont);
    EXPECT_FALSE(Title().go_sp->IsActiveSelf());
    EXPECT_EQ(View(), "Start");

    Click(Title().btn_sp);
    Press(Key::Down);  // "continue"
    Press(Key::Down);
    EXPECT_TRUE(Title().btn_sp_new->Object().Find("Focus")->IsActiveSelf());
    Press(Key::Up);
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.ToIDs(), board);
}

TEST_F(ScreenFlow, LandscapeIsVisibleWhilePlaying) {
    SkipTutorials();
    SceneObject* plate = EnvironmentController_Base::Instance->BaseEnvBg;
    ASSERT_TRUE(plate);
    EXPECT_TRUE(plate->IsActiveInHierarchy());
    Click(Title().btn_sp);
    EXPECT_FALSE(plate->IsActiveInHierarchy());
    Screens().Game_Home();
    Settle();
    EXPECT_TRUE(plate->IsActiveInHierarchy());
}

TEST_F(ScreenFlow, ReplacingAGoodGameNeedsConfirmation) {
    SkipTutorials();
    for (const int score : {300, 301}) {
        SCOPED_TRACE(score);
        Session().Play(false);
        Settle();
        Session().gc_score.score = score;
        Session().gc_save.UpdateProgress();
        Screens().Game_Home();
        Relaunch();  // also after a restart
        Screens().RemoveAllViews(UIView::DailySignIn);
        Settle();
        Click(Title().btn_sp);
        Click(Title().btn_sp_new);
        EXPECT_EQ(View(), score > 300 ? "Popup" : "Game");
    }
    Press(Key::Escape);
    Settle();
    EXPECT_TRUE(View() == "Start" && Session().gc_save.Load()->i_score == 301);
    Click(Title().btn_sp_new);
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(Session().gc_score.score, 0);
}

TEST_F(ScreenFlow, QuickTogglingLeavesOnePanel) {
    Title().ShowCont(true);
    Frames(5);
    Title().ShowCont(false);
    Frames(60);
    EXPECT_TRUE(Title().go_title->IsActiveSelf());
    EXPECT_FALSE(Title().go_sp->IsActiveSelf());
}

// Ending the program can't be undone, so this runs in a process of its own.
TEST_F(ScreenFlow, BackTwiceLeavesAndEnterStays) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Popup");
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Start");
    EXPECT_FALSE(Platform::IsEnding());
    EXPECT_EXIT(
        {
            Press(Key::Escape);
            Settle();
            Press(Key::Escape);
            std::_Exit(Platform::IsEnding() ? 0 : 1);
        },
        testing::ExitedWithCode(0), "");
}

TEST_F(ScreenFlow, RepeatedBackFromAPageStaysOnTheTitle) {
    constexpr int FRAMES_BETWEEN_PRESSES = 10;
    Screens().AddViewOnTop(UIView::Settings);
    Settle();
    for (int i = 0; i < 8; ++i) {
        Press(Key::Escape);
        Frames(FRAMES_BETWEEN_PRESSES);
    }
    EXPECT_EQ(View(), "Start");
    Settle();
    Press(Key::Escape);
    EXPECT_EQ(View(), "Popup");
}

TEST_F(ScreenFlow, InterruptedGamesContinueAtOnce) {
    SkipTutorials();
    Click(Title().btn_sp);
    Session().ForceSave();
    const std::string board = Session().gc_tileMap.self_tileMap.ToIDs();
    Relaunch();
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.ToIDs(), board);
    EXPECT_EQ(CountReports("game_start_game"), 0u);  // without the title screen in between
}

// Departing ships and planes allocate, so the ports are disabled. On a busy machine a late event may still allocate
// once, so one quiet interval out of three is enough.
TEST_F(ScreenFlow, IdleTitleDoesntAllocate) {
    for (PortPoint* port : Scenes::FindAll<PortPoint>()) port->SetEnabled(false);
    for (const auto& [width, height] : {std::pair{720, 1280}, {1280, 720}}) {
        SCOPED_TRACE(width);
        ::Screen::SetSizeWithoutWindow(width, height);
        Frames(60 * 6);  // until the title has freed unused pictures
        bool isQuiet = false;
        for (int attempt = 0; attempt < 3 && !isQuiet; ++attempt) {
            const long before = Allocations::Count();
            Frames(120);
            isQuiet = Allocations::Count() == before;
        }
        EXPECT_TRUE(isQuiet);
    }
}

// --- The rating question

TEST_F(ScreenFlow, RatingIsAskedOnceAfterEnoughGames) {
    SkipTutorials();
    Settings::Set("store.address", "https://store.example");
    struct Case {
        const char* s_name;
        int i_games;
        bool b_wasAsked, b_later;
        double d_hours;
        bool b_expectsQuestion;
    };
    const Case cases[] = {
        {"too few games", 9, false, false, 0, false},          {"enough", 10, false, false, 0, true},
        {"asked before", 50, true, false, 0, false},           {"later, too early", 50, true, true, 23, false},
        {"later, a day has passed", 50, true, true, 24, true},
    };
    for (const Case& row : cases) {
        SCOPED_TRACE(row.s_name);
        PlayerData& player = PlayerData::Instance();
        player.i_completedGamesThisVersion = row.i_games;
        player.b_askedRating = row.b_wasAsked;
        player.b_ratingLater = row.b_later;
        player.d_askForRatingTime = TimeController::d_currentTime() - row.d_hours * 3600;
        Session().Play(false);
        Settle();
        Screens().Game_Home();
        Settle();
        EXPECT_EQ(View(), row.b_expectsQuestion ? "Popup" : "Start");
        if (row.b_expectsQuestion) Screens().Back();
        Settle();
    }
    Settings::Set("store.address", "");
}

// --- The end of a game

TEST_F(ScreenFlow, StuckBoardsOfferATool) {
    SkipTutorials();
    for (const auto& [tools, gems] : {std::pair{0, 2000}, {1, 0}, {0, 0}}) {
        SCOPED_TRACE(fmt::format("{} tools, {} gems", tools, gems));
        const bool hasChance = tools + gems > 0;
        PlayerData::Instance().i_coins = gems;
        PlayerData::Instance().SetPropItem(UFOReward::Remove, tools);
        Session().Play(false);
        Settle();
        Session().ChangeState(GameState::AskForContinue);
        Frames(70);
        Settle();
        EXPECT_EQ(View(), "Reorder_Building");
        Press(Key::Escape);
        Settle();
        if (hasChance) {
            EXPECT_TRUE(PopupComponent::Instance->go_double->IsActiveSelf());
            PressEnterLater();
            Settle();
        }
        EXPECT_EQ(Session().m_state, hasChance ? GameState::Playing : GameState::GameOver);
        EXPECT_EQ(View(), !hasChance ? "GameOver" : tools > 0 ? "Game" : "IAP");
        Screens().Result_Home();
        Settle();
    }
}

TEST_F(ScreenFlow, TheLastQuestionLeavesTheToolsInReach) {
    StartGame();
    PlayerData::Instance().SetPropItem(UFOReward::Remove, 1);
    Session().ChangeState(GameState::AskForContinue);
    Screens().ShowUseItem();
    Settle();
    Frames(60);
    Tap(*PopupComponent::Instance->Object().Find("Root/Tools/Remove")->Get<GenericMenuViewBtn>());
    Settle();
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(Session().m_state, GameState::Playing);
    EXPECT_TRUE(GameComponent::Instance->Object().Find("Root/Foot/Tools/Confirm")->IsActiveInHierarchy());
}

TEST_F(ScreenFlow, TheLastQuestionTakesTheKeysOfTools) {
    StartGame();
    PlayerData::Instance().SetPropItem(UFOReward::Remove, 1);
    Session().ChangeState(GameState::AskForContinue);
    Screens().ShowUseItem();
    Settle();
    Press(Key::Digit2);
    Settle();
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(GameComponent::Instance->IsConfirmingTool());
}

TEST_F(ScreenFlow, TheButtonsReturnAfterTheLastQuestionAndTheShop) {
    StartGame();
    PlayerData::Instance().i_coins = 2000;
    const Panel& buttons = *TopComponent::Instance->go_root->Get<Panel>();
    const Vec3 place = TopComponent::Instance->btn_home->Object().Position();
    Session().ChangeState(GameState::AskForContinue);
    Screens().ShowUseItem();
    Settle();
    PressEnterLater();
    Settle();
    EXPECT_EQ(View(), "IAP");
    EXPECT_EQ(buttons.Alpha(), 0);
    Screens().Back();
    Settle();
    EXPECT_EQ(View(), "Game");
    EXPECT_EQ(buttons.Alpha(), 1);
    EXPECT_EQ(TopComponent::Instance->btn_home->Object().Position(), place);
}

// The question appears without a further swipe, also after returning to a stuck board. It waits while a tool or another
// screen is active.
TEST_F(ScreenFlow, AStuckBoardAsksAfterASecond) {
    SkipTutorials();
    Click(Title().btn_sp);
    SetBoard("1 2 3 4 / 4 3 2 1 / 1 2 3 4 / 4 3 2 1");
    Screens().AddViewOnTop(UIView::Settings);
    Settle();
    Frames(120);
    EXPECT_EQ(View(), "Settings");
    Screens().Back();
    Settle();
    Session().ForceSave();
    Relaunch();
    EXPECT_EQ(View(), "Game");  // only 40 frames have passed
    Frames(10);
    EXPECT_EQ(View(), "Game");
    Frames(30);
    EXPECT_EQ(View(), "Reorder_Building");
    Screens().Back();
    Settle();
    Session().Finish();
    Settle();
    EXPECT_EQ(View(), "GameOver");
    EXPECT_FALSE(Session().gc_save.b_hasSave());
    Screens().Result_Retry();
    Settle();
    EXPECT_EQ(View(), "Game");
    Screens().Result_Home();
    Settle();
    Screens().RemoveAllViews(UIView::DailySignIn);
    Settle();
    EXPECT_EQ(View(), "Start");
}

}  // namespace
