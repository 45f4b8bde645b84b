/*
 * Plays swipes, undos, swaps and shuffles on small boards and compares the tile views with the
 * rules, both right after the action and once the animations have ended. Rules change at once
 * while views catch up over time, so most tests let a measured part of a second pass and look at
 * the state in between. Cells are (x, y) with y counted from the bottom, whereas Set lists the top
 * row first. The last tests check that a game depends only on its seed and that swipes allocate no
 * memory once pools and lists have grown.
 */
#include "engine/base/Log.h"
#include "game/model/sound/AudioController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/KeshLevelAimsController.h"
#include "game/themes/PassingScenery.h"
#include "tests/game/board/BoardFixture.h"
#include "tests/support/Allocations.h"

namespace {

using enum MoveDirection;
using BoardTest = BoardFixture;

// Records sounds and events of the board, with the seconds since the start.
class Diary : public Tracked {
public:
    // The start time is taken here, so a diary created after an action hears only what follows,
    // with times relative to its own creation.
    Diary() : d_begin(Clock::GameTime()) {
        AudioController::OnSFX.Add(this, [this](std::shared_ptr<const SoundClip> clip) {
            const std::string& name = clip->Name();  // ends with the number of a random variant
            // Cuts the digits at the end, so "move2" would be noted as "move" and the expected
            // text doesn't depend on which variant was drawn.
            Add(name.substr(0, name.find_last_not_of("0123456789") + 1));
        });
        TileViewController::OnMerge.Add(
            this, [this](SceneObject*, int level, bool) { Add(fmt::format("merge into {}", level)); });
    }
    // The events are static and outlive the diary. Their callbacks hold this, so both must be
    // removed before it is gone.
    ~Diary() override {
        AudioController::OnSFX.Remove(this);
        TileViewController::OnMerge.Remove(this);
    }
    std::string s_text;

private:
    void Add(const std::string& what) { s_text += fmt::format("{:.2f} {}; ", Clock::GameTime() - d_begin, what); }
    double d_begin;
};

TEST_F(BoardTest, SwipesMoveMergeAndSettle) {
    Set(". . . ./. . . ./3 . . ./3 . . .");
    // Taken before the swipe, because afterwards cell (0, 0) is empty in the grid and the sliding
    // view can't be looked up there any more.
    Ref<TileView> mover = Board().tileViews.Get(0, 0);
    const Diary diary;
    Swipe(UP);
    ExpectViewsMatchRules("the swipe");
    const TileView* merged = Board().tileViews.Get(0, 3);
    // The view of the merged tile exists at once, so that grid and rules agree, but it waits off
    // screen until the two old tiles meet. That happens at 0.15 seconds, between the two checks at
    // 0.1 and 0.2.
    EXPECT_GT(merged->Object().Position().x, 1000);  // off screen
    Seconds(0.1);
    const float way = mover->Object().Position().y;
    EXPECT_GT(way, Board().trans_tile(0, 0)->Position().y);
    EXPECT_LT(way, Board().trans_tile(0, 3)->Position().y);
    EXPECT_GT(merged->Object().Position().x, 1000);
    Seconds(0.1);
    EXPECT_LT(merged->Object().Position().x, 1000);
    EXPECT_FALSE(mover->Object().IsActiveSelf());
    EXPECT_EQ(Board().l_activeAnimations.size(), 1u);
    Seconds(1);
    ExpectAllAtRest("the swipe");
    // "new": the player's first building of level 4
    EXPECT_EQ(diary.s_text, "0.00 move; 0.15 merge into 4; 0.15 gem; 0.15 new; 0.15 merge; ");
}

TEST_F(BoardTest, ATileSlidesAndMergesInOneSwipe) {
    // Four equal tiles become two pairs, not one tile of level 4, since a merged tile doesn't
    // merge again in the same swipe. The lower pair has to slide up as well as merge.
    Set("2 . . ./2 . . ./2 . . ./2 . . .");
    Swipe(UP);
    ExpectViewsMatchRules("the swipe");
    EXPECT_EQ(Board().tileViews.Get(0, 3)->i_lvl, 3);
    EXPECT_EQ(Board().tileViews.Get(0, 2)->i_lvl, 3);
    Seconds(1.3);
    ExpectAllAtRest("the swipe");
}

TEST_F(BoardTest, EighteenMergesFindTheirViews) {
    // Each of the six rows holds three pairs, which gives 6 x 3 = 18 merges at once, the most a 6
    // x 6 board allows.
    Set("1 1 2 2 1 1/2 2 1 1 2 2/1 1 2 2 1 1/2 2 1 1 2 2/1 1 2 2 1 1/2 2 1 1 2 2");
    const int warnings = Log::Count(Log::Level::Warning);
    Swipe(RIGHT);
    ExpectViewsMatchRules("eighteen merges");
    Seconds(1.3);
    ExpectAllAtRest("eighteen merges");
    EXPECT_EQ(Log::Count(Log::Level::Warning), warnings);  // the pool was large enough
}

TEST_F(BoardTest, TilesInFrontCoverThoseBehind) {
    Board().i_startingDepth = 0;
    Set("1 1 1 1/1 1 1 1/1 1 1 1/1 1 1 1");
    EXPECT_EQ(Board().tileViews.Get(0, 0)->i_logicalDepth, 54);
    EXPECT_EQ(Board().tileViews.Get(3, 3)->i_logicalDepth, 0);
    EXPECT_EQ(Board().tileViews_base.Get(0, 0)->i_logicalDepth, 53);
    const TileView& front = *Board().tileViews.Get(0, 0);
    // A logical depth takes up three drawing orders: 54 x 3 = 162 for the tile, then one more each
    // for building and light. Neighbouring depths therefore don't mix their sprites.
    EXPECT_EQ(front.spr_tile->Order(), 162);
    EXPECT_EQ(front.spr_building->Order(), 163);
    EXPECT_EQ(front.spr_light->Order(), 164);

    TileView& view = *Board().tileViews.Get(2, 1);
    // Columns and rows get the same list, so the direction decides which one counts: x = 2 for
    // DOWN and y = 1 for LEFT. A moved line raises the depth by 9, from 21 to 30 and from 35 to
    // 44, but not for UP.
    const auto depth = [&view](MoveDirection direction, std::vector<int> lines) {
        MoveEvent move;
        move.direction = direction;
        move.l_movedCol = move.l_movedRow = std::move(lines);
        Board().UpdateLogicalDepth_Moving(move, view, false);
        return view.i_logicalDepth;
    };
    EXPECT_EQ(depth(DOWN, {2}), 30);
    EXPECT_EQ(depth(DOWN, {}), 21);
    EXPECT_EQ(depth(UP, {2}), 21);
    EXPECT_EQ(depth(UP, {}), 21);
    EXPECT_EQ(depth(LEFT, {1}), 44);
    EXPECT_EQ(depth(RIGHT, {}), 35);

    EXPECT_EQ(Board().trans_tile(3, 2)->Name(), "3_2");
    // The width follows from the length of the list, not from the rules' board. With 25 entries it
    // is 5, so (3, 2) is at 2 x 5 + 3 = 13; with 16 it would be at 11.
    Board().trans_tiles.resize(25);
    EXPECT_EQ(Board().trans_tile(3, 2), Board().trans_tiles[13]);
}

TEST_F(BoardTest, ABlockedSwipeShakes) {
    Set("1 . . ./2 . . ./3 . . ./4 . . .");
    const Diary diary;
    Swipe(LEFT);
    EXPECT_TRUE(Board().anim->IsPlaying("ShakeL"));
    EXPECT_EQ(diary.s_text, "0.00 move_blocked; ");
    // The settings object is shared by all tests, so the switch is turned back on right after the
    // swipe. The second before it lets the first shake end, or IsPlaying would still report that
    // one.
    DebugSettings::Instance().b_shakeWhenWrong = false;
    Seconds(1);
    Swipe(LEFT);
    DebugSettings::Instance().b_shakeWhenWrong = true;
    EXPECT_FALSE(Board().anim->IsPlaying("ShakeL"));
    EXPECT_EQ(diary.s_text, "0.00 move_blocked; ");
}

TEST_F(BoardTest, UndoingAMergeSeparatesTheTiles) {
    Set(". . . ./. . . ./3 . . ./3 . . .");
    Swipe(UP);
    Seconds(1.3);
    Rules().f_timer = 0;
    Game().Reverse();
    ExpectViewsMatchRules("the undo");
    const TileView &mover = *Board().tileViews.Get(0, 0), &standing = *Board().tileViews.Get(0, 1);
    // The view of the tile that stood still stays hidden while the other one leaves the merged
    // cell. It appears while the mover is still above its old cell (0, 0).
    EXPECT_FALSE(standing.Object().IsActiveSelf());
    Seconds(0.25);
    EXPECT_TRUE(standing.Object().IsActiveSelf());
    EXPECT_GT(mover.Object().Position().y, Board().trans_tile(0, 0)->Position().y);
    Seconds(0.2);
    ExpectAllAtRest("the undo");
}

TEST_F(BoardTest, AShuffleEndsWhereTheRulesSay) {
    Set("1 2 3 4/5 6 7 8/. . 9 ./. 1 . 2");
    Game().Shuffle();
    // The two checks enclose the end of the animation: still running after 0.65 seconds, at rest
    // after 0.75.
    Seconds(0.65);
    EXPECT_EQ(Board().l_activeAnimations.size(), 1u);
    Seconds(0.1);
    ExpectAllAtRest("the shuffle");
}

TEST_F(BoardTest, ASwipeDuringASwap) {
    Set(". 1 . ./. 2 . ./3 . . ./. . 4 .");
    Game().Swap({0, 1}, {2, 0});
    // The swap is still being animated when the swipe arrives. The views must then take their
    // targets from the rules after both actions, not from where they happen to be on screen.
    Seconds(0.1);
    Swipe(DOWN);
    ExpectViewsMatchRules("swap and swipe");
    Seconds(1.4);
    ExpectAllAtRest("swap and swipe");
}

TEST_F(BoardTest, ANewGameRemovesAllOldTiles) {
    Set("1 1 2 2/1 1 2 2/3 3 4 4/3 3 4 4");
    Swipe(LEFT);
    Seconds(0.1);
    Game().gc_save.ResetProgress();
    Game().Play(false);
    // Created after the new game has started, so anything it records would come from the
    // interrupted swipe, whose merges were still due.
    const Diary diary;
    ExpectViewsMatchRules("the new game");
    EXPECT_EQ(Board().d_tileViews.Count(), 2u);
    Seconds(2);
    ExpectAllAtRest("the new game");
    EXPECT_EQ(diary.s_text, "");
}

TEST_F(BoardTest, InvalidBoardsStayEmpty) {
    Rules().self_tileMap.size_x = Rules().self_tileMap.size_y = 7;
    const int errors = Log::Count(Log::Level::Error);
    GameController::OnGameStart_LoadFromProgress(Game().gc_save.progress);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    EXPECT_EQ(Board().d_tileViews.Count(), 0u);
    // Gives the map a valid size again before the fixture and later code use it.
    Rules().self_tileMap.Init(4, 4);
}

// Random actions while tiles are still moving: views and rules always agree, and in the end all tiles are on their
// cells.
TEST_F(BoardTest, RandomActionsWhileTilesMoveKeepViewsConsistent) {
    constexpr std::array BOARDS{
        "1 2 1 2/1 . 1 ./2 1 2 1/. 2 . 2",
        "1 . 2 1 1/2 2 . . 1/3 . 1 1 2/. . 2 . ./1 1 1 1 1",
        "1 1 2 2 1 1/. . 1 . 2 ./1 3 3 . 2 2/2 2 . 1 . 1/1 . 1 . 1 1/3 3 2 2 1 1",
    };
    // A fixed seed makes a failure repeatable, and the story passed to the checks lists the
    // actions that led to it.
    Random dice(7);
    for (int round = 0; round < 60; ++round) {
        Set(BOARDS[static_cast<size_t>(round) % BOARDS.size()]);
        std::string story;
        for (int step = 0; step < 8; ++step) {
            Rules().f_timer = 0;
            std::vector<Cell> filled;
            Rules().self_tileMap.GetBuildings(filled);
            if (filled.size() < 2) break;
            const Cell a = filled[static_cast<size_t>(dice.Int(0, static_cast<int>(filled.size())))],
                       b = filled.front();
            // The upper limit is exclusive, so this gives 0 to 11. Half of the actions are swipes,
            // and 10 does nothing when both cells are the same.
            const int what = dice.Int(0, 12);
            story += fmt::format("{} {},{}; ", what, a.x, a.y);
            if (what < 6)
                Game().Move(static_cast<MoveDirection>(what % 4));
            else if (what < 8)
                Game().Reverse();
            else if (what == 8)
                Game().Remove({a});
            else if (what == 9)
                Game().Upgrade(a.x, a.y, 0);
            else if (what == 10 && a != b)
                Game().Swap(a, b);
            else if (what == 11)
                Game().Shuffle();
            // Without this, a full board would leave the game waiting for an answer and the
            // remaining actions of the round would test nothing.
            if (Game().m_state == GameState::AskForContinue) Game().ChangeState(GameState::Playing);
            // After a shuffle the views match only once it has finished.
            if (story.find("11 ") == std::string::npos) {
                // A fatal failure in a helper leaves only that helper; the macro ends the test as
                // well. One shuffle switches this check off for the rest of the round, since the
                // whole story is searched.
                ASSERT_NO_FATAL_FAILURE(ExpectViewsMatchRules(story));
            }
            // Between 0 and 29 frames, less than half a second, so the next action often meets
            // tiles that are still moving.
            Frames(dice.Int(0, 30));
        }
        Seconds(1.5);
        ASSERT_NO_FATAL_FAILURE(ExpectAllAtRest(story));
    }
}

TEST_F(BoardTest, ASeedGivesTheSameGameWithoutAView) {
    const auto play = [] {
        Random::SeedAll(5);
        Game().ChangeState(GameState::Playing);
        std::string error;
        BoardText::Read("1 . . ./. . . ./. . 2 ./. . . .", Rules().self_tileMap, Rules().d_self_tileInstances, error);
        GameController::OnGameStart_LoadFromProgress(Game().gc_save.progress);
        for (int i = 0; i < 200; ++i) {
            // The directions repeat as 0, 3, 2, 1. Both games get the same swipes and the same
            // seed, so a difference could only come from the view, for example if it drew from the
            // random numbers of the rules.
            Swipe(static_cast<MoveDirection>(i * 7 % 4));
            Frames(1);
        }
        return BoardText::Write(Rules().self_tileMap);
    };
    const std::string withView = play();
    Board().Destroy();
    Frames(2);
    EXPECT_EQ(play(), withView);
}

// From the swipe until the board is at rest. The screens are left out, because a changing score creates new texts.
TEST_F(BoardTest, ASwipeAllocatesNothing) {
    Scenes::FindAnyObject("ThemeScreens")->DestroyNow();
    // The board is set up before counting starts, so only the swipe and the 90 frames after it are
    // measured.
    const auto swipe = [](int i) {
        std::string error;
        BoardText::Read("1 1 2 2/2 . 1 ./1 . 2 1/. 2 . 2", Rules().self_tileMap, Rules().d_self_tileInstances, error);
        Board().InitFromPlayer();
        Frames(5);
        const long before = Allocations::Count();
        Swipe(static_cast<MoveDirection>(i % 4));
        Frames(90);
        return Allocations::Count() - before;
    };
    Game().gc_save.b_pendingSave = false;
    // These 40 swipes let pools and lists reach their full size. The eight measured ones then use
    // each direction twice.
    for (int i = 0; i < 40; ++i) swipe(i);
    long count = 0;
    for (int i = 0; i < 8; ++i) count += swipe(i);
    EXPECT_EQ(count, 0);
}

// The stage contains ice, gaps, fixed tiles and goals.
TEST_F(BoardTest, ASwipeInAStageAllocatesNothing) {
    Scenes::FindAnyObject("ThemeScreens")->DestroyNow();
    for (PassingScenery* scenery : Scenes::FindAll<PassingScenery>(true)) scenery->Object().DestroyNow();
    EnvironmentController_Base::Instance->SetEnabled(false);  // the weather allocates, too
    SceneObject::Make("Aims").Add<KeshLevelAimsController>();
    RulesSession::cloudLevelsConfig.levels = {
        {1,
         "id=1@map=US,4@base=1,0.5@limit=t:9999@goal=s:999999|l:3,99|i:1#0=t:UNMOVABLE|l:1@1=@2=@3=t:UNFILLED|l:0@"
         "4=l:1@5=t:FREEZE|c:2|l:2@6=l:2@7=@8=@9=@10=l:1@11=@12=t:FREEZE|c:2|l:9@13=@14=@15=l:1"}};
    ASSERT_TRUE(Game().LoadLevelData(1));
    Game().SetGameMode(GameMode::Level);
    // Writing the preferences here keeps that work out of the next measurement.
    const auto begin = [] {
        Game().Play_Level();
        Seconds(4);
        Preferences::Flush();
    };
    begin();
    long taken = 0;
    int counted = 0;
    for (int i = 0; i < 400; ++i) {
        Game().gc_save.b_pendingSave = false;  // progress is saved periodically, not by the swipe
        Frames(1);
        const long before = Allocations::Count();
        Swipe(static_cast<MoveDirection>(i * 7 % 4));
        Frames(60);
        // A swipe that ended the stage is not counted, because the result and the restart may
        // allocate. Only swipes after number 300 count, at most 99, and the check for more than 50
        // makes sure that enough of them were measured.
        if (Game().m_state != GameState::Playing) {
            begin();
        } else if (i > 300) {
            taken += Allocations::Count() - before;
            ++counted;
        }
    }
    EXPECT_LE(taken, 1);  // a list may still grow beyond its previous maximum
    EXPECT_GT(counted, 50);
    // The configuration is static and would otherwise stay in place for later tests.
    RulesSession::cloudLevelsConfig = {};
}

}  // namespace
