#include "tests/game/match/MatchFixture.h"
#include "tests/support/Allocations.h"

#include <gtest/gtest.h>

namespace {

using enum MoveDirection;

class ComputerOpponentsTest : public MatchFixture {
protected:
    static GC::GC_AI& AI() { return *Game().gc_ai; }
    static TileMap Read(const char* rows) {
        TileMap tileMap;
        TileInstances tileInstances;
        std::string error;
        EXPECT_TRUE(BoardText::Read(rows, tileMap, tileInstances, error)) << error;
        return tileMap;
    }
    static constexpr const char* PAIR = ". . . . / . . . . / . . . . / 2 2 . .";
    static constexpr const char* STUCK = "1 2 1 2 / 2 1 2 1 / 1 2 1 2 / 2 1 2 1";
};

TEST_F(ComputerOpponentsTest, TheBestMergeWinsThenTheFavouriteDirection) {
    const struct {
        const char* s_rows;
        int i_type;
        MoveDirection m_choice;
        size_t i_merging;
    } cases[] = {
        {PAIR, 0, RIGHT, 2},
        {PAIR, 1, LEFT, 2},
        {"3 . . . / . . . . / 3 . . . / 2 2 . .", 0, UP, 2},
        {"2 . . . / 2 . . . / 2 . . . / 2 . . .", 3, DOWN, 4},
        {"1 2 1 2 / 2 1 2 1 / 1 2 1 2 / . . . .", 0, DOWN, 0},  // the only possible move
        {"s2 . . s3 / . . . . / . . . . / . . . .", 1, LEFT, 2},
        {PAIR, 7, UP, 0},
    };
    for (const auto& test : cases) {
        std::vector<std::string> merging;
        EXPECT_EQ(GC::GC_AI::GetNextBestMove(Read(test.s_rows), test.i_type, 2, &merging), test.m_choice)
            << test.s_rows;
        EXPECT_EQ(merging.size(), test.i_merging) << test.s_rows;
    }
    for (const MoveDirection direction : {LEFT, RIGHT})
        EXPECT_EQ(GC::GC_AI::GetMoveScore(Read(PAIR), direction, nullptr), 30);
    EXPECT_EQ(GC::GC_AI::GetMoveScore(Read(PAIR), DOWN, nullptr), -1);
}

TEST_F(ComputerOpponentsTest, ThinkingTimeGrowsWithTheBoardAndQuillersSkill) {
    Begin();
    Seat(2).b_AI = true;
    const auto longest = [](int aiType, bool isChain) {
        AI().d_thinkTimer["p2"].aiType = aiType;
        float shortest = 10, most = 0;
        for (int i = 0; i < 500; ++i) {
            AI().ResetTimer("p2", isChain);
            shortest = std::min(shortest, AI().d_thinkTimer["p2"].timer);
            most = std::max(most, AI().d_thinkTimer["p2"].timer);
        }
        return fmt::format("{:.1f}-{:.1f}", shortest, most);
    };
    SetBoard("p2", STUCK);
    EXPECT_EQ(longest(1, false), "0.2-0.7");
    EXPECT_EQ(longest(2, false), "0.2-1.4");
    EXPECT_EQ(longest(3, false), "0.4-1.2");
    SetBoard("p2", ". . . . / . . . . / . . . . / . . . .");
    EXPECT_EQ(longest(3, false), "0.1-0.7");
    Game().gc_skill->ReceiveSkill("p1", Skill::quiller, 1, {});
    EXPECT_EQ(longest(2, true), "0.9-1.0");
}

TEST_F(ComputerOpponentsTest, TheHostPlaysForAbsentPlayersAndSendsTheMoveFirst) {
    Begin({"c5", "c4", "c5", "c5"});
    DisableIdlePenalty();
    Seat(2).b_AI = Seat(3).b_disconnected = true;
    SetBoard("p2", ". . . . / . . . . / . . . . / 6 6 . .");
    SetBoard("p3", PAIR);
    AI().Move("p2", LEFT);
    EXPECT_EQ(TakeSent(), "board2 bomb2:2>3 rnk ");
    Match().room.l_pass.clear();

    Match().b_private = true;
    b_isHost = false;
    Frames(120);
    EXPECT_EQ(TakeSent(), "");
    b_isHost = true;
    Frames(120);
    const std::string asHost = TakeSent();
    EXPECT_NE(asHost.find("board2"), std::string::npos);
    EXPECT_EQ(asHost.find("board3"), std::string::npos)
        << "in a private match the board of an absent player isn't played";
    Match().b_private = false;
    Frames(120);
    EXPECT_NE(TakeSent().find("board3"), std::string::npos);

    SetBoard("p2", STUCK);
    AI().NextMove("p2", 0, 2);
    EXPECT_TRUE(Seat(2).b_finished);
}

TEST_F(ComputerOpponentsTest, IdleFramesDontAllocate) {
    Begin();
    DisableIdlePenalty();
    for (const int seat : {2, 3, 4}) Seat(seat).b_AI = true;
    Frames(300);  // their first moves
    for (auto& [uID, thinking] : AI().d_thinkTimer) thinking.timer = 1000;
    Frames(1);
    const long before = Allocations::Count();
    Frames(30);
    EXPECT_EQ(Allocations::Count(), before);
}

}  // namespace
