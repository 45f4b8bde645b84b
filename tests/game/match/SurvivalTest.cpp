#include "tests/game/match/MatchFixture.h"

namespace {

using SurvivalTest = MatchFixture;
using enum MoveDirection;

TEST_F(SurvivalTest, InactivePlayersLoseWhenTheirBoardIsFull) {
    for (const int frameRate : {30, 60}) {
        Clock::SetManualStep(1.0 / frameRate);
        Begin();
        Frames(44 * frameRate + frameRate / 2);
        EXPECT_FALSE(Seat(1).b_finished);
        Frames(frameRate);
        EXPECT_TRUE(Seat(1).b_finished) << frameRate;
        EXPECT_NEAR(Seat(1).f_finish, 45, 0.1);
        EXPECT_EQ(Game().m_state, GameState::GameOver_MP);
    }
    Clock::SetManualStep(1.0 / 60);
}

TEST_F(SurvivalTest, StonesFallFasterAndFaster) {
    Begin();
    DisableIdlePenalty();
    SetTime(49.5f);
    EventCounter warnings(GameController::OnAddIndicator_Pass);
    Frames(20);
    EXPECT_EQ(warnings.i_count, 0);
    Frames(20);
    EXPECT_EQ(warnings.i_count, 1);

    struct Case {
        float f_time, f_interval;
    };
    for (const Case& test : {Case{60.01f, 10}, Case{75, 60 / 7.0f}, Case{125, 5}, Case{300, 2}}) {
        SetTime(test.f_time);
        Survival().f_timer_dropStone = 0;
        Frames(1);
        EXPECT_FLOAT_EQ(Survival().f_timer_dropStone_total, test.f_interval);
        // A player who joins now gets the same rhythm.
        const float expected = Survival().f_timer_dropStone;
        Survival().SyncTimers();
        EXPECT_LE(Survival().f_timer_dropStone, test.f_interval);
        EXPECT_GT(Survival().f_timer_dropStone, 0);
        if (test.f_time < 61) {
            EXPECT_NEAR(Survival().f_timer_dropStone, expected, 0.1);
        }
    }
}

TEST_F(SurvivalTest, StonesReplaceOrDamageTiles) {
    struct Case {
        const char* s_cell;
        int i_after;
    };
    Begin();
    for (const Case& test : {Case{".", -5}, Case{"3", -5}, Case{"s14", -19}, Case{"s15", -98}, Case{"D", -98}}) {
        SetBoard("p1", fmt::format("{} . . . / . . . . / . . . . / 1 . . .", test.s_cell));
        Survival().AddStone("p1", 0, 3, 5, 2, CreateType::Normal);
        EXPECT_EQ(LevelAt(0, 3), test.i_after) << test.s_cell;
    }
}

TEST_F(SurvivalTest, HitBombsExplodeWithTheirNeighbours) {
    Begin();
    SetBoard("p1", ". . . . / . . . . / . . . . / . . . .");
    Survival().AddBomb("p1", 0, 0, 2, 0, CreateType::Pass);
    Survival().AddBomb("p1", 1, 0, 6, 0, CreateType::Pass);
    EventCounter bangs(GC::GC_Survival::OnExplodeBomb);
    Survival().AddStone("p1", 0, 0, 5, 1, CreateType::Normal);
    EXPECT_EQ(bangs.i_count, 2);
    EXPECT_EQ(Match().room.l_bombs.size(), 0u);
    EXPECT_EQ(LevelAt(0, 0), -5);  // from the neighbouring bomb
    EXPECT_EQ(LevelAt(0, 1), -5);
    EXPECT_EQ(LevelAt(1, 1), -5);
    EXPECT_EQ(LevelAt(2, 0), -5);
    EXPECT_EQ(Board().GetTile(0, 1).belong, 2);
    EXPECT_EQ(Count(Board(), -5), 4);
}

TEST_F(SurvivalTest, BombTimersDependOnTheCreatorsLevel) {
    Begin({"c5", "c5", "c5", "c5"}, 3);
    DisableIdlePenalty();
    EXPECT_EQ(Survival().GetBombInterval(2), 20);
    SetBoard("p1", ". . . . / . . . . / . . . . / . . . .");
    Survival().AddBomb("p1", 3, 3, 2, 19.5f, CreateType::Pass);
    Frames(28);
    EXPECT_EQ(LevelAt(3, 3), Tile::LEVEL_BOMB);
    Frames(4);
    EXPECT_EQ(Count(Board(), -5), 2);
    EXPECT_EQ(Count(Board(), Tile::LEVEL_BOMB), 0);
}

// A board that runs on another client changes only by that client's messages. Stones on their way to it still
// disappear.
TEST_F(SurvivalTest, NothingLandsOnCopiesOfBoards) {
    Begin();
    const std::string before = BoardOf("p2").ToIDs();
    NetMessage_SRV_PASS_STONE stone;
    stone.time = Game().gc_time.f_time;
    stone.i_from = 3;
    stone.i_to = 2;
    stone.level = 5;
    Survival().ReceivePassStone(stone);
    Survival().AddStone("p2", 1, 1, 5, 1, CreateType::Normal);
    EXPECT_EQ(Match().room.l_pass.size(), 1u);
    Frames(121);
    EXPECT_EQ(Match().room.l_pass.size(), 0u);
    EXPECT_EQ(BoardOf("p2").ToIDs(), before);
}

TEST_F(SurvivalTest, PassesLandTwoSecondsAfterTheyWereSent) {
    Begin();
    DisableIdlePenalty();
    SetTime(20);
    SetBoard("p1", ". . . . / . . . . / . . . . / . . . .");
    NetMessage_SRV_PASS_STONE stone;
    stone.i_from = 2;
    stone.i_to = 1;
    stone.level = 5;
    stone.time = 19.5f;  // sent half a second ago
    Survival().ReceivePassStone(stone);
    stone.x_to = 3;
    stone.time = 500;  // the sender's clock is wrong
    Survival().ReceivePassStone(stone);
    Frames(88);
    EXPECT_EQ(LevelAt(0, 0), 0);
    Frames(4);
    EXPECT_EQ(LevelAt(0, 0), -5);
    EXPECT_EQ(LevelAt(3, 0), 0);
    Frames(30);
    EXPECT_EQ(LevelAt(3, 0), -5);
}

TEST_F(SurvivalTest, TheDirectionOfPassingChanges) {
    Begin();
    for (const auto& [time, seat] : {std::pair{10.0f, 2}, std::pair{20.0f, 4}, std::pair{50.0f, 2}}) {
        SetTime(time);
        EXPECT_EQ(Survival().GetNextPlayer(Seat(1))->i_index, seat);
    }
    Seat(2).b_finished = Seat(3).b_finished = true;
    EXPECT_EQ(Survival().GetNextPlayer(Seat(1))->i_index, 4);
    Seat(4).b_finished = true;
    EXPECT_EQ(Survival().GetNextPlayer(Seat(1)), nullptr);
}

TEST_F(SurvivalTest, LargeMergesDamageStones) {
    Begin();
    SetBoard("p1", "2 2 . . / 2 2 . . / s2 . . . / s7 . . .");
    Swipe(RIGHT);
    EXPECT_EQ(Count(Board(), -2), 0);
    EXPECT_EQ(Count(Board(), -5), 1);
    EXPECT_EQ(Count(Board(), 3), 2);
}

TEST_F(SurvivalTest, BombsArePassedOnAfterTenMovesOnceTheMoveIsSent) {
    Begin();
    SetBoard("p1", "1 . . . / . . . . / . . . . / . . . .");
    Survival().AddBomb("p1", 0, 0, 2, 3, CreateType::Pass);
    Match().GetBombByID(2)->i_charge = 8;
    TakeSent();
    Swipe(RIGHT);
    EXPECT_EQ(TakeSent(), "board1 ");
    l_sentBoards.clear();
    Swipe(LEFT);
    EXPECT_EQ(TakeSent(), "board1 bomb2:1>2 board1 ");
    ASSERT_EQ(l_sentBoards.size(), 2u);
    EXPECT_TRUE(l_sentBoards[0].ev->mv);
    ASSERT_TRUE(l_sentBoards[1].ev->rm);
    EXPECT_EQ(l_sentBoards[1].ev->rm->x, 0);
    EXPECT_EQ(Count(Board(), Tile::LEVEL_BOMB), 0);
    EXPECT_TRUE(Survival().IsPassingBomb(2));
}

}  // namespace
