#include "game/match/GC_Multiplayer.h"
#include "tests/game/session/SessionFixture.h"

namespace {

using LifecycleTest = SessionFixture;
using enum MoveDirection;

TEST_F(LifecycleTest, BoardSizes) {
    Player().b_expand_use_6_6 = true;
    Game().Play(false);
    EXPECT_EQ(Board().size_x, 6);
    Game().Reset(false);
    Player().b_isTrial5_5 = true;
    Game().Play(false);
    EXPECT_EQ(Board().size_x, 5);
}

TEST_F(LifecycleTest, StateChangesAreReportedOnce) {
    std::string states;
    const Tracked listener;
    GameController::OnStateChange.Add(&listener, [&](GameState, GameState to) {
        states += NamesOf(to)[static_cast<size_t>(to)];
        states += ' ';
    });
    Game().Play(false);
    Game().ResumeFromGameOver();  // no effect: the game is running
    Game().FullReset(true);
    Game().FullReset(false);
    Game().FullResetWithLevelMode();
    GameController::OnStateChange.Remove(&listener);
    EXPECT_EQ(states, "Playing Start Start ");
}

TEST_F(LifecycleTest, TheClockOfAMatch) {
    GC::GC_Time& time = Game().gc_time;
    Game().Play(false);
    time.Start(Game().gc_multiplayer->Clock() - 2);
    EXPECT_NEAR(time.f_time_wait, 4, 1e-3);
    EXPECT_EQ(time.f_time, 0);
    EXPECT_FALSE(Game().AllowInput());
    Frames(60);
    EXPECT_EQ(time.f_time, 0);
    time.Start(Game().gc_multiplayer->Clock() - 10);
    EXPECT_EQ(time.f_time_wait, 0);
    EXPECT_NEAR(time.f_time, 4, 1e-3);
    EXPECT_TRUE(Game().AllowInput());

    time.Start(Game().gc_multiplayer->Clock());
    Game().Play(false);  // the countdown of an earlier match doesn't block a new game
    EXPECT_TRUE(Game().AllowInput());
}

TEST_F(LifecycleTest, ASecondSessionReplacesTheFirstTemporarily) {
    Game().Play(false);
    Set("1,1,0,0/0,0,0,0/0,0,0,0/0,0,0,0");
    GameController& first = Game();
    first.Object().SetActive(false);
    SceneObject& match = SceneObject::Make("Match");
    GameController& second = match.Add<GameController>();
    Frames(1);
    EXPECT_EQ(&Game(), &second);
    EXPECT_EQ(RulesSession::Current(), &second);
    Game().Play(false);
    Swipe(LEFT);
    SendSwipe(RIGHT);  // still queued when the match ends
    first.Object().SetActive(true);
    match.Destroy();
    Frames(2);
    ASSERT_EQ(&Game(), &first);
    ASSERT_EQ(RulesSession::Current(), &first);
    EXPECT_EQ(LevelAt(0, 3), 1);
    EXPECT_EQ(LevelAt(1, 3), 1);
    Swipe(LEFT);
    EXPECT_EQ(LevelAt(0, 3), 2);
    EXPECT_GT(Game().gc_score.score, 0);
}

TEST_F(LifecycleTest, ThereAreNoMatchesAndStagesYet) {
    Game().Start_Survival(0, "");
    Game().Play_Level();
    EXPECT_EQ(Game().m_state, GameState::Start);
}

}  // namespace
