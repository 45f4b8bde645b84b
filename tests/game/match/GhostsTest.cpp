#include "tests/game/match/MatchFixture.h"

#include <gtest/gtest.h>

namespace {

// Board updates received from other clients, and those sent for the boards that run here.
class GhostsTest : public MatchFixture {
protected:
    void SetUp() override {
        MatchFixture::SetUp();
        b_isHost = false;
    }
    static void Receive(int seat, const GhostEvent& event, const char* board = nullptr) {
        GhostData data;
        data.index = seat;
        data.ev = event;
        if (board) {
            TileMap tileMap;
            TileInstances tileInstances;
            std::string error;
            ASSERT_TRUE(BoardText::Read(board, tileMap, tileInstances, error)) << error;
            tileMap.ToData(data.sync.emplace());
        }
        Game().gc_ghost->ReceiveGhostData("p" + std::to_string(seat), data);
    }
    static GhostEvent MakeCreateEvent(int level, int x, int y, int bID = -1) {
        CreateEventInfo info;
        info.Init("1", x, y, level, CreateType::Normal, 0);
        info.bID = bID;
        return GhostEvent{.cr = CreateEvent{{info}}};
    }
    static std::string Rows(int seat) { return BoardText::Write(BoardOf("p" + std::to_string(seat))); }
    static std::string NormaliseRows(const char* rows) {
        TileMap tileMap;
        TileInstances tileInstances;
        std::string error;
        BoardText::Read(rows, tileMap, tileInstances, error);
        return BoardText::Write(tileMap);
    }
};

TEST_F(GhostsTest, CopiesFollowTheSameRules) {
    Begin({"c5", "c5", "c7", "c1"});
    GhostEvent left = MakeCreateEvent(1, 3, 0);
    left.mv = GhostEvent::_mv{MoveDirection::LEFT};
    const struct {
        const char *s_what, *s_before, *s_after;
        int i_seat;
    } cases[] = {
        {"a tower is used up, and chips stones", "6 6 . . / s2 . . . / . . . . / . . . .",
         ". . . . / s1 . . . / . . . . / . . . 1", 2},
        {"Hathren sweeps, but for the new tile", "6 6 . . / 1 s9 . . / 2 . . . / 5 . . .",
         ". . . . / . . . . / . . . . / 5 . . 1", 4},
        {"Ysolde keeps her towers", "6 6 . . . / . . . . . / . . . . . / . . . . . / . . . . .",
         "7 . . . . / . . . . . / . . . . . / . . . . . / . . . 1 .", 3},
    };
    for (const auto& test : cases) {
        Receive(test.i_seat, left, test.s_before);
        EXPECT_EQ(Rows(test.i_seat), NormaliseRows(test.s_after)) << test.s_what;
    }
    EXPECT_EQ(TakeSent(), "") << "only the owner reports this board";
}

TEST_F(GhostsTest, BombsArePassedOnOrExplode) {
    Begin();
    int bangs = 0;
    const Tracked listener;
    GC::GC_Survival::OnExplodeBomb.Add(&listener, [&bangs](std::string, int, int) { ++bangs; });
    for (const bool leaves : {true, false}) {
        Receive(2, MakeCreateEvent(Tile::LEVEL_BOMB, 1, 1, 5));
        ASSERT_EQ(BoardOf("p2").GetTile(1, 1).bID, 5);
        if (leaves) {
            NetMessage_SRV_PASS_BOMB message;
            message.i_from = 2, message.i_to = 3, message.i_bID = 5;
            Match().ReceivePassBomb(message);
        }
        Receive(2, GhostEvent{.rm = GhostEvent::_rm{1, 1}});
        EXPECT_TRUE(BoardOf("p2").GetTile(1, 1).b_empty());
        EXPECT_EQ(bangs, leaves ? 0 : 1);
        EXPECT_EQ(Match().HasBombByID(5), leaves);
        Match().room.l_pass.clear();
    }
    GC::GC_Survival::OnExplodeBomb.Remove(&listener);
}

TEST_F(GhostsTest, OutdatedMovesAreDroppedAfterAnExchange) {
    Begin();
    Receive(2, MakeCreateEvent(3, 0, 0), "1 . . . / . . . . / . . . . / . . . .");
    const std::string before = Rows(2);
    Game().gc_ghost->Disable_mv("p2", 0.5f);
    Receive(2, GhostEvent{.mv = GhostEvent::_mv{MoveDirection::RIGHT}});
    Receive(2, MakeCreateEvent(4, 3, 3), "2 . . . / . . . . / . . . . / . . . .");
    EXPECT_EQ(Rows(2), before);
    Receive(2, MakeCreateEvent(-5, 2, 2));
    EXPECT_EQ(BoardOf("p2").GetTile(2, 2).level, -5) << "the stone fell onto the current board";
    Frames(31);
    Receive(2, GhostEvent{.mv = GhostEvent::_mv{MoveDirection::RIGHT}});
    EXPECT_EQ(BoardOf("p2").GetTile(3, 0).level, 3);
}

TEST_F(GhostsTest, SnapshotsAreSentEveryFiveSecondsWithFewNewTiles) {
    Begin();
    DisableIdlePenalty();
    GC::GC_GhostWriter& writer = *Game().gc_ghostWriter;
    const auto write = [&](size_t creates) {
        l_sentBoards.clear();
        writer.WriteToSync("p1");
        writer.WriteToEvent(GhostEvent{.cr = CreateEvent{std::vector<CreateEventInfo>(creates)}}, "p1");
        writer.FinishWrite(false, "p1");
        std::string records;
        for (const GhostData& data : l_sentBoards) {
            records += fmt::format("{}{} ", data.ev->cr->l_creates.size(), data.sync ? "+" : "");
        }
        return records;
    };
    writer.FinishWrite(true, "p1");
    EXPECT_EQ(write(2), "2 ");
    Frames(290);
    EXPECT_EQ(write(2), "2 ");
    Frames(15);
    EXPECT_EQ(write(8), "8 ") << "the snapshot waits for the next record";
    EXPECT_EQ(write(7), "7+ ");
    Frames(305);
    EXPECT_EQ(write(30), "23 7 ");
}

}  // namespace
