#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/economy/PendingPrizes.h"
#include "game/model/player/GameSettings.h"
#include "game/screens/DebugTestUIPowerBtn.h"
#include "game/screens/GameComponent.h"
#include "game/screens/TopBarBaseController.h"
#include "game/screens/TopComponent.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/HintManager.h"
#include "game/session/milestones/KeshGameAchievementController.h"
#include "game/ui/TweenTransformVariant.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"

namespace {

class InGame : public GameFixture {
protected:
    static GameComponent& Screen() { return *GameComponent::Instance; }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static SceneObject& Part(const char* path) {
        SceneObject* part = Screen().go_root->Find(path);
        EXPECT_TRUE(part) << path;
        return *part;
    }
    static std::string TextOf(const char* path) { return Part(path).Get<Label>()->Text(); }
    static bool IsShown(const char* path) { return Part(path).IsActiveInHierarchy(); }
    static int LevelAt(int x, int y) { return Session().gc_tileMap.self_tileMap.GetTile(x, y).level; }
    static void SetToolCount(UFOReward tool, int count) {
        Player().SetPropItem(tool, count);
        Screen().UpdatePower();
    }
    static void SelectCell(int x, int y) { InputController::Instance->SelectedCell(x, y); }
    // By a merge, in a new game whose player owns a tool.
    static void MakeNewBuilding() {
        StartGame();
        SetToolCount(UFOReward::Remove, 1);
        SetBoard("7 7 . . / . . . . / . . . . / 1 . . .");
        Screens().tileView->InitFromPlayer();
        Session().Move(MoveDirection::RIGHT);
    }
};

// --- The tutorial

TEST_F(InGame, TutorialTeachesTwoSwipes) {
    Click(Title().btn_sp);
    TakeTheFirstCountry();
    const auto text = [] { return Part("Foot/Lesson/Plate/Text").Get<LocalizedLabel>()->Key(); };
    EXPECT_EQ(text(), "tutorial1");
    EXPECT_TRUE(IsShown("Foot/Lesson/First") && !IsShown("Foot/Lesson/Second"));
    GameComponent::Instance->Game_Remove();  // tools are disabled
    Settle();
    EXPECT_EQ(View(), "Popup");
    Screens().Back();
    Settle();

    Session().Move(MoveDirection::UP);
    EXPECT_EQ(text(), "tutorial2");
    EXPECT_TRUE(IsShown("Foot/Lesson/Second") && !IsShown("Foot/Lesson/First"));
    Frames(60);
    Session().Move(MoveDirection::RIGHT);
    EXPECT_EQ(text(), "tutorial3");
    EXPECT_FALSE(IsShown("Foot/Lesson/Second"));
    EXPECT_TRUE(Player().b_showedTutorial);

    InputController::OnAnyInput();
    EXPECT_TRUE(IsShown("Foot/Lesson")) << "nobody has read it yet";
    Frames(100);
    InputController::OnAnyInput();
    EXPECT_FALSE(IsShown("Foot/Lesson"));
    EXPECT_EQ(View(), "Game");
}

TEST_F(InGame, ATutorialFromTheTitleTellsTheWayBack) {
    for (const char* last : {"tutorialBack", "tutorialOver"}) {
        Click(Title().btn_tutorial);
        Session().Move(MoveDirection::UP);
        Frames(60);
        Session().Move(MoveDirection::RIGHT);
        EXPECT_EQ(Part("Foot/Lesson/Plate/Text").Get<LocalizedLabel>()->Key(), last);
        Frames(100);
        Press(Key::S);
        Settle();
        EXPECT_EQ(View(), "Settings");
        Press(Key::Escape);
        InputController::OnAnyInput();  // was meant for the settings
        Settle();
        EXPECT_EQ(View(), "Game");
        Frames(100);
        InputController::OnAnyInput();
        Settle();
        EXPECT_EQ(View(), "Start");
        EXPECT_FALSE(Session().gc_save.b_hasSave());
    }
}

// --- Numbers

// The rules add the gems at once, but the counter rises only when the flying gem arrives.
TEST_F(InGame, GemsAreCountedWhenTheyLand) {
    StartGame();
    const auto shown = [] { return TopBarBaseController::Instance->lbl_diamonds->Text(); };
    const std::string before = shown();
    SetBoard("3,3,0,0/0,0,0,0/0,0,0,0/0,0,0,0");
    Frames(60);
    Session().Move(MoveDirection::RIGHT);
    const int gems = Player().i_coins;
    Frames(46);
    EXPECT_EQ(shown(), before);
    Frames(60);
    EXPECT_EQ(shown(), Format::Number(gems, "N0"));
    EXPECT_NE(shown(), before);

    // Payments in the meantime are shown at once.
    SetBoard("3,3,0,0/0,0,0,0/0,0,0,0/0,0,0,0");
    Session().gc_tileMap.f_timer = 0;
    Session().Move(MoveDirection::RIGHT);
    Frames(1);
    Player().i_coins -= 1000;
    Frames(40);
    EXPECT_EQ(shown(), Format::Number(gems - 1000, "N0"));
}

TEST_F(InGame, CountersContinueFromTheShownValue) {
    StartGame();
    Session().gc_score.score = 8260;
    Frames(10);
    const std::string onTheWay = TextOf("Head/Numbers/Score/Number");
    EXPECT_NE(onTheWay, "0");
    EXPECT_NE(onTheWay, "8,260");
    Frames(40);
    EXPECT_EQ(TextOf("Head/Numbers/Score/Number"), "8,260");
    Session().gc_score.score = 8264;
    Frames(2);
    EXPECT_EQ(TextOf("Head/Numbers/Score/Number").substr(0, 4), "8,26");
}

TEST_F(InGame, AHighBuildingOpensTheShopWithATip) {
    StartGame();
    EXPECT_FALSE(IsShown("Foot/Corners/Shop"));
    Player().SetCurrentHighestLevel(5, "US");
    Frames(60);
    EXPECT_TRUE(IsShown("Foot/Corners/Shop/Tip"));
    Frames(6 * 60);
    EXPECT_TRUE(IsShown("Foot/Corners/Shop"));
    EXPECT_FALSE(IsShown("Foot/Corners/Shop/Tip"));
}

TEST_F(InGame, TheTipOfTheShopWaitsForTheShop) {
    StartGame();
    SceneObject& shop = Part("Foot/Corners");
    shop.SetActive(false);  // as in a stage
    Player().SetCurrentHighestLevel(5, "US");
    Frames(60);
    shop.SetActive(true);
    Frames(2);
    EXPECT_TRUE(IsShown("Foot/Corners/Shop/Tip"));
}

TEST_F(InGame, NewBuildingsAreShownUntilThePlayerContinues) {
    const auto merge = [](int level) {
        SetBoard(fmt::format("0,0,{0},{0}/0,0,0,0/0,0,0,0/0,0,0,0", level));
        ViewController::Instance->tileView_self->InitFromPlayer();
        Frames(60);
        Session().Move(MoveDirection::RIGHT);
    };
    const auto isShown = [] { return IsShown("Head/NewBuilding/Plate"); };
    StartGame();
    merge(6);
    Frames(7);
    EXPECT_FALSE(isShown()) << "not while tiles are moving";
    EXPECT_FALSE(HintManager::CanShowHint()) << "no hint may take its place";
    Frames(5);
    EXPECT_TRUE(isShown());
    EXPECT_EQ(TextOf("Head/NewBuilding/Plate/Name/Text"), Texts::Get("building_name_7_us"));
    InputController::OnAnyInput();
    Frames(40);
    EXPECT_TRUE(isShown()) << "stays long enough to be read, even if the player swipes at once";
    Frames(40);
    InputController::OnAnyInput();
    Frames(30);
    EXPECT_FALSE(isShown());
    merge(5);  // not a new level
    Frames(30);
    EXPECT_FALSE(isShown());
    merge(7);
    Frames(5 * 60);
    EXPECT_FALSE(isShown()) << "hides by itself";
    const int tallest = GameSettings::Instance().i_levels;
    Player().SetCurrentHighestLevel(tallest, "US");
    merge(tallest);
    Frames(30);
    EXPECT_FALSE(isShown()) << "it looks like the tallest building";
}

TEST_F(InGame, TheLastMilestonesStayWithATick) {
    KeshGameAchievementController::Instance->scores = {5};
    const auto isMarked = [](const char* target) {
        const std::string path = fmt::format("Foot/Corners/Milestones/Plate/{}/Done", target);
        return Part(path.c_str()).Get<Label>()->Alpha() > 0;
    };
    StartGame();
    EXPECT_FALSE(isMarked("Target1") || isMarked("Target2"));
    Session().gc_score.score = 5;
    Session().gc_score.i_highestLvl = GameSettings::Instance().i_levels;
    GameController::OnScoreChange();
    GameController::OnLevelChange();
    Frames(60 * 8);
    EXPECT_TRUE(isMarked("Target1") && isMarked("Target2"));
    Session().Reset(true);
    Settle();
    Session().Play(false);
    Settle();
    EXPECT_FALSE(isMarked("Target1") || isMarked("Target2"));
}

// --- Tools

TEST_F(InGame, OnlyTheCellPickedLastIsRemoved) {
    StartGame();
    SetToolCount(UFOReward::Remove, 2);
    Press(Key::Digit2);
    EXPECT_TRUE(IsShown("Foot/Tools/Confirm/No") && !IsShown("Foot/Tools/Confirm/Yes") && !IsShown("Foot/Tools/Power"));
    PressEnter();  // no cell is selected
    Press(Key::Digit1);
    EXPECT_EQ(View(), "Game");
    EXPECT_TRUE(IsShown("Foot/Tools/Confirm"));

    const int kept = LevelAt(1, 2);
    ASSERT_GT(LevelAt(0, 3), 0);
    SelectCell(1, 2);
    SelectCell(0, 3);
    PressEnterLater();
    EXPECT_EQ(LevelAt(1, 2), kept);
    EXPECT_EQ(LevelAt(0, 3), 0);
    EXPECT_TRUE(IsShown("Foot/Tools/Power") && !IsShown("Foot/Tools/Confirm"));
    EXPECT_EQ(TextOf("Foot/Tools/Power/Remove/Count/Text"), "1");
}

TEST_F(InGame, ArrowKeysOnlyPickABuildingWhileNothingCoversIt) {
    StartGame();
    SetToolCount(UFOReward::Remove, 1);
    Press(Key::Digit2);
    Screens().AddViewOnTop(UIView::Settings);
    Settle();
    Press(Key::Down);
    Press(Key::Escape);
    Settle();
    ASSERT_EQ(View(), "Game");
    EXPECT_TRUE(IsShown("Foot/Tools/Confirm/No") && !IsShown("Foot/Tools/Confirm/Yes"));
    Press(Key::Down);
    EXPECT_TRUE(IsShown("Foot/Tools/Confirm/Yes"));
}

TEST_F(InGame, CancelledToolsIgnoreSelections) {
    StartGame();
    SetToolCount(UFOReward::Remove, 1);
    SetToolCount(UFOReward::Upgrade, 1);
    GameComponent::Instance->Game_Upgrade();
    SelectCell(0, 0);
    Press(Key::Escape);
    EXPECT_TRUE(IsShown("Foot/Tools/Power"));
    const int level = LevelAt(1, 1);
    GameComponent::Instance->Game_Remove();
    SelectCell(1, 1);
    PressEnter();
    EXPECT_EQ(LevelAt(1, 1), 0) << "was " << level;
    EXPECT_EQ(Player().GetPropItem(UFOReward::Upgrade, 0), 1);
}

// The first use of "Undo" and "Clean up" is explained. Nothing is offered meanwhile, not even on a stuck board.
TEST_F(InGame, PlayingOnDeclinesAToolUnlessItWaitsForItsCell) {
    StartGame();
    for (const char* tool : {"rewind", "renew"}) Preferences::Delete(std::string("seen_tool_") + tool);
    const std::vector<std::tuple<Key, UFOReward, bool>> tools{{Key::Digit1, UFOReward::Rewind, false},
                                                              {Key::Digit2, UFOReward::Remove, true},
                                                              {Key::Digit3, UFOReward::Renew, false},
                                                              {Key::Digit4, UFOReward::Upgrade, true}};
    SetBoard("1 2 1 2 / 2 1 2 1 / 1 2 1 7 / 2 1 3 3");
    Press(Key::Left);  // something to undo
    Frames(30);
    for (const auto& [key, tool, needsCell] : tools) {
        SCOPED_TRACE(static_cast<int>(tool));
        SetToolCount(tool, 1);
        SetBoard("1 2 1 2 / 2 1 2 1 / 1 2 1 7 / 2 1 2 3");
        Press(key);
        Frames(60 * 12);
        EXPECT_EQ(View(), "Game");
        EXPECT_TRUE(Screen().IsConfirmingTool());

        SetBoard("1 2 1 2 / 2 1 2 1 / 1 2 1 7 / 2 1 3 3");
        const size_t moves = Session().gc_stack.l_stack.size();
        Press(Key::Left);
        EXPECT_EQ(Screen().IsConfirmingTool(), needsCell);
        EXPECT_EQ(Session().gc_stack.l_stack.size(), moves + (needsCell ? 0 : 1));
        EXPECT_EQ(Player().GetPropItem(tool, 0), 1);
        Press(Key::Escape);
    }
}

TEST_F(InGame, LeavingEndsAToolThatWaitsForItsCell) {
    StartGame();
    SetToolCount(UFOReward::Remove, 1);
    GameComponent::Instance->Game_Remove();
    SelectCell(1, 1);
    Screens().Game_Home();
    Settle();
    SelectCell(1, 1);
    EXPECT_FALSE(Session().gc_power.b_openedSelection);
    Screens().Title_Continue();
    Settle();
    EXPECT_TRUE(IsShown("Foot/Tools/Power") && !IsShown("Foot/Tools/Confirm"));
    EXPECT_EQ(Player().GetPropItem(UFOReward::Remove, 0), 1);
}

TEST_F(InGame, NoCornerButtonsReturnBelowTheQuestionOfATool) {
    StartGame();
    SetToolCount(UFOReward::Remove, 1);
    GameComponent::Instance->Game_Remove();
    GameController::OnGemAdditional();  // refreshes what surrounds the board
    EXPECT_FALSE(IsShown("Foot/Corners"));
    Press(Key::Escape);
    EXPECT_TRUE(IsShown("Foot/Corners"));
}

// The question about a stuck board has no veil, but shares its popup with all other messages.
TEST_F(InGame, AMessageAfterTheQuestionOfAStuckBoardHasAVeil) {
    StartGame();
    SetToolCount(UFOReward::Remove, 1);
    SetToolCount(UFOReward::Rewind, 1);
    Screens().ShowUseItem();
    Settle();
    const auto veil = [] {
        return Screens().FindScreen(UIView::Popup)->Object().Find("Root/Veil")->Get<Widget>()->Alpha();
    };
    ASSERT_EQ(View(), "Popup");
    EXPECT_EQ(veil(), 0);
    Press(Key::Digit1);  // there is nothing to undo
    Settle();
    EXPECT_EQ(View(), "Popup");
    EXPECT_GT(veil(), 0.5f);
}

TEST_F(InGame, AToolEndsTheCelebrationOfANewBuilding) {
    MakeNewBuilding();
    Frames(60);
    ASSERT_TRUE(Screen().IsNewBuildingShown());
    Screen().Game_Remove();
    Frames(60);
    EXPECT_FALSE(Screen().IsNewBuildingShown()) << "it covers cells";
}

TEST_F(InGame, ANewBuildingIsntCelebratedWhileAToolWaitsForItsCell) {
    MakeNewBuilding();
    Screen().Game_Remove();  // before the tiles have merged
    for (int i = 0; i < 60; ++i) {
        Frames(1);
        ASSERT_FALSE(Screen().IsNewBuildingShown()) << i;
    }
}

TEST_F(InGame, TheHintOfAToolFollowsTheLanguage) {
    StartGame();
    SetToolCount(UFOReward::Remove, 1);
    Screen().Game_Remove();
    for (const char* language : {"german", "english"}) {
        Texts::SetLanguage(language);
        Frames(1);
        EXPECT_EQ(TextOf("Foot/Tools/Hint/Text"), Texts::Get("select_remove"));
    }
}

TEST_F(InGame, TheBoxOfAMilestoneDisappearsWithItsBar) {
    MakeNewBuilding();
    SceneObject& box = Flights::Instance->trail_AchiBox->Object();
    for (int i = 0; i < 120 && !box.IsActiveSelf(); ++i) Frames(1);
    Frames(2);
    auto* picture = box.GetInChildren<Widget>();
    ASSERT_TRUE(picture);
    EXPECT_GT(picture->FinalAlpha(), 0.5f);
    Screen().Game_Remove();
    Frames(15);
    ASSERT_TRUE(box.IsActiveSelf());
    EXPECT_EQ(picture->FinalAlpha(), 0);
}

// The saucer may bring the next prize while the last one still waits for its cell.
TEST_F(InGame, AWonToolIsKeptWhenTheNextOneIsUsed) {
    StartGame();
    SetToolCount(UFOReward::Remove, 0);
    for (const UFOReward prize : {UFOReward::Remove, UFOReward::Upgrade}) {
        PendingPrizes::Add(prize);
        Screen().UsePowerForFree(prize, true);
    }
    EXPECT_EQ(Player().GetPropItem(UFOReward::Remove, 0), 1);
    EXPECT_EQ(Player().l_pendingPrizes, std::vector{static_cast<int>(UFOReward::Upgrade)});
    EXPECT_TRUE(IsShown("Foot/Tools/Confirm"));
}

TEST_F(InGame, BackTakesTheLastPickOfASwapFirst) {
    StartGame();
    Screen().UsePowerForFree(UFOReward::Swap, true);
    EXPECT_FALSE(IsShown("Foot/Tools/Confirm/Yes"));
    SelectCell(0, 0);
    EXPECT_FALSE(IsShown("Foot/Tools/Confirm/Yes"));
    SelectCell(1, 1);
    EXPECT_TRUE(IsShown("Foot/Tools/Confirm/Yes"));
    Frames(1);
    EXPECT_TRUE(TextOf("Foot/Tools/Hint/Text").ends_with("(2/2)"));

    const InputController& input = *InputController::Instance;
    Press(Key::Escape);
    EXPECT_FALSE(IsShown("Foot/Tools/Confirm/Yes"));
    EXPECT_TRUE(input.v2_selectedCell_1 == (Cell{0, 0}) && input.v2_selectedCell_2 == InputController::NO_CELL);
    Press(Key::Escape);
    EXPECT_TRUE(input.v2_selectedCell_1 == InputController::NO_CELL && Screen().b_swapping);
    Press(Key::Escape);
    EXPECT_FALSE(Screen().b_swapping || input.b_selectingTwoCells || IsShown("Foot/Tools/Confirm"));

    const int first = LevelAt(0, 0), second = LevelAt(1, 0);
    ASSERT_NE(first, second);
    Screen().UsePowerForFree(UFOReward::Swap, true);
    SelectCell(0, 0);
    SelectCell(1, 0);
    PressEnter();
    EXPECT_TRUE(LevelAt(0, 0) == second && LevelAt(1, 0) == first);
}

TEST_F(InGame, ARewindNeedsAMoveToTakeBack) {
    StartGame();
    SetToolCount(UFOReward::Rewind, 1);
    const std::string board = Session().gc_tileMap.self_tileMap.ToIDs();
    Press(Key::Digit1);
    Settle();
    EXPECT_EQ(View(), "Popup");
    EXPECT_EQ(TextOf("Foot/Tools/Power/Rewind/Count/Text"), "1");
    Screens().Back();
    Settle();

    Session().Move(MoveDirection::RIGHT);
    Frames(60);
    ASSERT_NE(Session().gc_tileMap.self_tileMap.ToIDs(), board);
    Press(Key::Digit1);
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.ToIDs(), board);
    EXPECT_EQ(TextOf("Foot/Tools/Power/Rewind/Count/Text"), "0");
}

TEST_F(InGame, ToolsAreExplainedBeforeTheirFirstUse) {
    StartGame();
    SetToolCount(UFOReward::Renew, 2);
    Preferences::Delete("seen_tool_renew");
    const std::string board = Session().gc_tileMap.self_tileMap.ToIDs();
    Press(Key::Digit3);
    EXPECT_EQ(TextOf("Foot/Tools/Hint/Text"), Texts::Get("renew_desc"));
    Press(Key::Escape);
    EXPECT_TRUE(IsShown("Foot/Tools/Power"));
    Press(Key::Digit3);
    EXPECT_EQ(Session().gc_tileMap.self_tileMap.ToIDs(), board);
    PressEnter();
    EXPECT_NE(Session().gc_tileMap.self_tileMap.ToIDs(), board);
    EXPECT_EQ(TextOf("Foot/Tools/Power/Renew/Count/Text"), "1");
}

TEST_F(InGame, PerksCountAsUses) {
    StartGame();
    Player().b_freeItemFiveTimes = true;
    Session().gc_power.i_used_rewind_free = 2;
    SetToolCount(UFOReward::Rewind, 0);
    EXPECT_EQ(TextOf("Foot/Tools/Power/Rewind/Count/Text"), "3");
}

TEST_F(InGame, TabShowsTheLevelsWhileItIsHeldAtTheBoard) {
    StartGame();
    const TileViewController& board = *Screens().tileView;
    Input::Press(Key::Tab, true);
    Frames(2);
    EXPECT_TRUE(board.b_showLevel);
    Screens().AddViewOnTop(UIView::Settings);
    Settle();
    Input::Press(Key::Tab, false);
    Frames(2);
    Screens().Back();
    Settle();
    EXPECT_FALSE(board.b_showLevel);
}

// --- At rest

TEST_F(InGame, BackDoesNothingWithoutATool) {
    StartGame();
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Game");
}

TEST_F(InGame, IdleFramesDontAllocate) {
    StartGame();
    Frames(120);
    const long before = Allocations::Count();
    Frames(60);
    EXPECT_EQ(Allocations::Count(), before);
}

TEST_F(InGame, TheLampsAreExplainedForAWhileOrUntilTheFirstMilestone) {
    const char* const rule = "Foot/Corners/Milestones/Plate/Rule";
    const auto begin = [] {
        Preferences::SetInt("told_milestones", 0);
        Screen().Object().SetActive(false);
        Screen().Object().SetActive(true);
    };
    StartGame();
    EXPECT_FALSE(IsShown(rule));  // known
    begin();
    Frames(60 * 4);
    EXPECT_TRUE(IsShown(rule));
    Frames(60 * 2);
    EXPECT_FALSE(IsShown(rule));
    EXPECT_EQ(Preferences::Int("told_milestones", 0), 1);

    begin();
    EXPECT_TRUE(IsShown(rule));
    EXPECT_FALSE(Part(rule).Get<Collider>()) << "swipes can begin there";
    Frames(60);
    Hint& hint = *Part("Foot/Corners/Levels/Tip").Get<Hint>();
    ASSERT_TRUE(HintManager::Show(&hint, HintManager::For(HintManager::TIP_SECONDS)));
    Frames(30);
    EXPECT_EQ(Part(rule).Get<Widget>()->Alpha(), 0) << "gives way to a hint, which needs the same place";
    hint.Hide();
    Frames(30);
    EXPECT_EQ(Part(rule).Get<Widget>()->Alpha(), 1);
    KeshGameAchievementController::OnNewScoreAchievement(1);
    EXPECT_FALSE(IsShown(rule));
}

TEST_F(InGame, AFingerPointsAtTheShopUntilTheNextMove) {
    SkipTutorials();
    Player().l_theme = {{.s_key = "US", .i_hLevel = 9}};
    Click(Title().btn_sp);
    KeshGameAchievementController::SetAchiADCount(1);
    const auto isShown = [] { return IsShown("Foot/Corners/Shop/Finger"); };
    EXPECT_FALSE(isShown());
    Frames(60 * 40);
    EXPECT_TRUE(isShown());
    for (int i = 0; i < 4; ++i) Session().Move(static_cast<MoveDirection>(i));
    Frames(2);
    EXPECT_FALSE(isShown());
}

TEST_F(InGame, TheBoxOfPrizesJumpsOnlyAtFirst) {
    StartGame();
    const SceneObject& box = Part("Foot/Corners/Milestones/Plate/Above/Box");
    const auto jumps = [&] {
        const Vec3 place = box.LocalPosition();
        for (int i = 0; i < 60 * 3; ++i) {
            Frames(1);
            if (!(box.LocalPosition() == place)) return true;
        }
        return false;
    };
    EXPECT_FALSE(jumps());
    KeshGameAchievementController::SetAchiStageCount(KeshGameAchievementController::LAMPS);
    EXPECT_TRUE(jumps());
    Frames(60 * 10);
    EXPECT_FALSE(jumps());
    EXPECT_TRUE(IsShown("Foot/Corners/Milestones/Plate/Glow"));
}

TEST_F(InGame, TheFingerPointsAtTheBoxInEachWindow) {
    SkipTutorials();
    Click(Title().btn_sp);
    for (const auto& [width, height] : {std::pair{720, 1280}, std::pair{1280, 720}}) {
        ::Screen::SetSizeWithoutWindow(width, height);
        Frames(3);
        const Rect plate = Part("Foot/Corners/Milestones/Plate").Get<WidgetRect>()->Area();
        Screen().ActiveAdBoxFinger(true);
        Frames(3);
        const Vec3 tip =
            Part("Foot/Corners/Milestones/Plate")
                .PointToLocal(Part("Foot/Corners/AtMilestones/BoxFinger").Get<WidgetRect>()->WorldCorners()[1]);
        EXPECT_TRUE(tip.x > plate.x && tip.x < plate.Right() && std::abs(tip.y) < plate.height) << width;
        Screen().ActiveAdBoxFinger(false);
    }
    ::Screen::SetSizeWithoutWindow(720, 1280);
}

}  // namespace
