#include "game/model/themes/ThemeController.h"
#include "game/rules/GhostPlayer.h"
#include "tests/game/session/SessionFixture.h"
#include "tests/support/Allocations.h"

namespace {

using MoveTest = SessionFixture;
using enum MoveDirection;

TEST_F(MoveTest, TutorialAcceptsOnlyTheShownSwipes) {
    Game().Play(true);
    EXPECT_FALSE(Game().gc_save.b_wasPlayingSP());
    EventCounter moves(GameController::OnMove);
    EventCounter misses(GameController::OnDidNotMove);
    EXPECT_EQ(Board().GetFilledCount(), 2);
    EXPECT_EQ(LevelAt(2, 2) + LevelAt(1, 3), 2);

    Swipe(LEFT);
    EXPECT_EQ(moves.i_count + misses.i_count, 0);
    Swipe(UP);
    EXPECT_EQ(LevelAt(1, 3) + LevelAt(2, 3) + LevelAt(1, 0), 3);
    Swipe(RIGHT);
    EXPECT_EQ(LevelAt(3, 3), 2);
    EXPECT_EQ(LevelAt(3, 0) + LevelAt(1, 0), 2);
    EXPECT_EQ(Game().gc_score.score, 5);
    EXPECT_EQ(Player().i_coins, 2001);
    EXPECT_FALSE(Game().b_tutorial);  // an ordinary game from here on
    EXPECT_TRUE(Game().gc_save.b_wasPlayingSP());
    EXPECT_TRUE(Player().b_showedTutorial);
    Swipe(LEFT);
    EXPECT_EQ(moves.i_count, 3);
}

TEST_F(MoveTest, ATutorialWithoutAGameStaysAtItsSecondStep) {
    Game().PlayTutorial();
    Swipe(UP);
    EXPECT_FALSE(Player().b_showedTutorial);
    Swipe(RIGHT);
    EXPECT_TRUE(Player().b_showedTutorial);
    EventCounter moves(GameController::OnMove);
    Swipe(LEFT);
    EXPECT_EQ(moves.i_count, 0);
    Swipe(RIGHT);
    EXPECT_EQ(moves.i_count, 1);
    EXPECT_EQ(LevelAt(1, 0), 1);
}

TEST_F(MoveTest, OnlyTheNewestQueuedSwipeRuns) {
    Game().Play(false);
    Set(". . . . / . . . . / . . 1 . / . . . .");
    EventCounter moves(GameController::OnMove);
    SendSwipe(LEFT);
    Frames(10);
    SendSwipe(UP);
    Frames(10);
    SendSwipe(RIGHT);
    Frames(60);
    EXPECT_EQ(moves.i_count, 2);
    EXPECT_EQ(LevelAt(3, 1), 1);

    // A queued swipe expires after the duration of a move.
    Game().gc_tileMap.f_timer = 0.6f;
    SendSwipe(LEFT);
    Frames(60);
    EXPECT_EQ(moves.i_count, 2);
}

TEST_F(MoveTest, ListenersSeeEachStepDone) {
    Game().Play(false);
    Set(". . . . / . . . . / . . . . / 6 6 . 3");
    Player().SetCurrentHighestLevel(5, ThemeController::s_theme);
    std::vector<std::string> seen;
    const Tracked listener;
    const auto note = [&](const char* event) {
        seen.push_back(fmt::format("{} {} {} {}", event, Game().gc_score.score, Game().gc_stack.l_stack.size(),
                                   Game().gc_save.b_pendingSave));
    };
    GameController::OnNewHighestLevel.Add(&listener, [&](int level) { note(level == 7 ? "highest" : "wrong"); });
    GameController::OnMove.Add(&listener, [&](const MoveEvent& move) { note(move.b_new ? "new" : "old"); });
    BoardEvents::OnMerge.Add(&listener, [&](SceneObject*, int, bool) { note("merge"); });
    Swipe(LEFT);
    GameController::OnNewHighestLevel.Remove(&listener);
    GameController::OnMove.Remove(&listener);
    BoardEvents::OnMerge.Remove(&listener);
    EXPECT_EQ(seen, (std::vector<std::string>{"highest 50 0 false", "new 50 1 true", "merge 50 1 true"}));
    EXPECT_EQ(Player().l_mergedBuildings[7], 1);
}

constexpr const char* STUCK = "1 2 1 2 / 2 1 2 1 / 1 2 1 2 / 2 1 2 3";

TEST_F(MoveTest, StuckBoardsAreDetectedAndFreedByTools) {
    Game().Play(false);
    Set(STUCK);
    Frames(5);
    EXPECT_EQ(Game().m_state, GameState::Playing);

    bool wasStored = false;
    const Tracked listener;
    GameController::OnAskForContinue.Add(&listener, [&] { wasStored = Game().gc_save.b_hasSave(); });
    Swipe(LEFT);
    GameController::OnAskForContinue.Remove(&listener);
    EXPECT_TRUE(wasStored);
    EXPECT_EQ(Game().m_state, GameState::AskForContinue);

    Game().gc_power.FinishSelection(3, 0, Power::Type::Remove, true);
    EXPECT_EQ(Game().m_state, GameState::Playing);
    Game().Reverse();
    EXPECT_EQ(LevelAt(3, 0), 3);
}

TEST_F(MoveTest, EmptyBoardsAreRefilledAndCanBeUndone) {
    Game().Play(false);
    Set(". . . . / . 7 . . / . . . . / . . . .");
    const std::string before = Board().ToIDs();
    Game().gc_power.FinishSelection(1, 2, Power::Type::Remove, true);
    EXPECT_EQ(Board().GetFilledCount(), 0);
    Frames(1);
    EXPECT_EQ(Board().GetFilledCount(), 2);
    Game().Reverse();
    EXPECT_EQ(Board().ToIDs(), before);
}

TEST_F(MoveTest, MergesGiveScoreAndGems) {
    GameSettings code;  // the defaults of the code
    GameSettings::SetInstance(&code);
    Game().Play(false);
    int& score = Game().gc_score.score;
    const auto gemsFor = [&](int level) {
        const int before = Player().i_coins;
        Game().AddScore(score, level);
        return Player().i_coins - before;
    };
    gemsFor(4);
    EXPECT_EQ(score, 150);
    EXPECT_EQ(gemsFor(5), 120);
    Game().extraGem = 3;
    EXPECT_EQ(gemsFor(5), 123);
    EXPECT_EQ(gemsFor(3), 6);  // 3 from the table, 3 extra
    Player().b_doubleGem = true;
    EXPECT_EQ(gemsFor(5), 246);

    EventCounter levels(GameController::OnLevelChange);
    EXPECT_EQ(gemsFor(5) + gemsFor(-10), 246);  // not a new highest level; a stone
    EXPECT_EQ(levels.i_count, 0);

    Game().m_mode = GameMode::Survival;
    GhostPlayer other;
    const int gems = Player().i_coins, points = score;
    Game().AddScore(other.i_score, 9);
    EXPECT_EQ(Player().i_coins, gems);
    EXPECT_EQ(Game().gc_score.i_highestLvl, 5);
    EXPECT_EQ(levels.i_count, 0);
    EXPECT_EQ(gemsFor(4), 220);  // without the theme's extra gems
    EXPECT_EQ(score, points);
}

// Random swipes never allocate memory, and a fifth of the new tiles has level 2.
TEST_F(MoveTest, TenThousandSwipesDontAllocate) {
    Game().Play(false);
    Player().SetCurrentHighestLevel(16, ThemeController::s_theme);
    int moves = 0, high = 0;
    const Tracked listener;
    GameController::OnMove.Add(&listener, [&](const MoveEvent& move) {
        ++moves;
        high += move.l_creates.at(0).level == 2 ? 1 : 0;
    });
    long taken = 0;
    while (moves < 11000) {
        Game().gc_tileMap.f_timer = 0;
        const long before = Allocations::Count();
        const int movesBefore = moves;
        Game().Move(static_cast<MoveDirection>(Random::Effects().Int(0, 4)));
        if (moves > movesBefore && moves > 1000) taken += Allocations::Count() - before;
        if (Game().m_state == GameState::AskForContinue) {
            Game().ChangeState(GameState::Playing);
            Set(". . . . / . . . . / . . 1 . / . . . .");
        }
    }
    GameController::OnMove.Remove(&listener);
    EXPECT_EQ(taken, 0);
    EXPECT_NEAR(static_cast<double>(high) / moves, 0.2, 0.015);
}

}  // namespace
