#include "game/records/Chars.h"
#include "game/rules/BoardText.h"
#include "game/rules/FollowedBoard.h"

namespace {

// Lunard exchanges his board with another one, and takes it as he has seen it last. Messages that are on their way may
// have changed it meanwhile.
class FollowedBoardTest : public testing::Test {
protected:
    FollowedBoardTest() {
        for (int seat = 1; seat <= 3; ++seat) {
            PlayerState player;
            player.s_cID = Chars::lunard;
            BoardIn(seat).Begin(player, 0, seat);
            const std::string tower = std::to_string(seat + 2);
            BoardIn(seat).Show(Rows(tower));
            EXPECT_TRUE(Tell(seat, tower));
        }
    }

    FollowedBoard& BoardIn(int seat) { return l_boards[static_cast<size_t>(seat - 1)]; }
    // A board with this row at the top.
    static GhostSync Rows(std::string top) {
        for (size_t cells = static_cast<size_t>(std::ranges::count(top, ' ')) + 1; cells < 4; ++cells) top += " .";
        TileMap board;
        TileInstances tiles;
        std::string error;
        EXPECT_TRUE(BoardText::Read(top + " / . . . . / . . . . / . . . .", board, tiles, error)) << error;
        GhostSync sync;
        board.ToData(sync);
        return sync;
    }
    bool Tell(int seat, const std::string& top) {
        GhostData data;
        data.sync = Rows(top);
        return BoardIn(seat).Follow(data);
    }
    // Its player was idle, and gets a building in the second cell of the top row.
    void Build(int seat) {
        GhostData data;
        data.ev.emplace().cr.emplace().l_creates.push_back({.ID = "9", .level = 1, .x = 1, .y = 3});
        ASSERT_TRUE(BoardIn(seat).Follow(data));
    }

    std::array<FollowedBoard, 3> l_boards;
};

TEST_F(FollowedBoardTest, LunardTakesABoardThatTheServerHasTold) {
    BoardIn(2).Show(Rows("6"));
    Build(2);
    FollowedBoard::Exchange(BoardIn(1), BoardIn(2));
    EXPECT_FALSE(Tell(1, "6 2")) << "nobody has seen this one";
    EXPECT_TRUE(Tell(1, "6"));
    EXPECT_TRUE(Tell(2, "3"));
}

// Seat 3 has seen that the boards are exchanged, but not yet which one seat 1 has got.
TEST_F(FollowedBoardTest, LunardTakesABoardThatIsBeingExchanged) {
    Build(2);
    FollowedBoard::Exchange(BoardIn(1), BoardIn(2));
    ASSERT_TRUE(Tell(1, "4"));
    FollowedBoard::Exchange(BoardIn(3), BoardIn(1));
    EXPECT_TRUE(Tell(3, "4 1"));
}

// Seat 2 uses the skill before it knows that seat 1 has done so.
TEST_F(FollowedBoardTest, ExchangesMayCross) {
    FollowedBoard::Exchange(BoardIn(1), BoardIn(2));
    ASSERT_TRUE(Tell(1, "4"));
    FollowedBoard::Exchange(BoardIn(2), BoardIn(3));
    EXPECT_TRUE(Tell(2, "5"));
    EXPECT_TRUE(Tell(2, "3")) << "now it knows";
    EXPECT_FALSE(Tell(2, "5")) << "each exchange brings one board";
}

}  // namespace
