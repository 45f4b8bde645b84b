#include "game/records/Skill.h"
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

// The exchanged board is at hand, but its player hasn't heard of the exchange yet.
TEST_F(GhostsTest, MessagesAboutTheOldBoardAreIgnoredAfterAnExchange) {
    for (const bool leaves : {false, true}) {
        Begin();
        b_isHost = false;
        SetBoard("p2", "3 . . . / . . . . / . . . . / . . . .");
        const std::string before = Rows(2);
        Game().gc_ghost->TellExchange("p2");
        Receive(2, GhostEvent{.mv = GhostEvent::_mv{MoveDirection::RIGHT}});
        Receive(2, MakeCreateEvent(-5, 2, 2));
        EXPECT_EQ(Rows(2), before);
        TakeSent();
        if (leaves) {
            Match().SetDisconnected("p2", true);
            b_isHost = true;
            Frames(1);
            EXPECT_EQ(TakeSent(), "board2 ") << "the new host tells it instead";
        } else {
            Receive(2, GhostEvent{.mv = GhostEvent::_mv{MoveDirection::RIGHT}}, before.c_str());
            EXPECT_EQ(BoardOf("p2").GetTile(3, 3).level, 3);
        }
    }
}

// p2's line stalls while a flask lands and others merge. Whoever takes over the board continues what p2 has told, as
// the server does.
TEST_F(GhostsTest, CopiesChangeOnlyByMessages) {
    Begin({"c5", "c2", "c6", "c5"});
    const std::string town = "5 5 5 5 / s9 5 5 5 / 5 5 5 5 / 5 5 5 5";
    SetBoard("p2", town);
    const std::string before = Rows(2);
    Match().ReceiveSkill({.uID = "p2", .ID = Skill::quiller, .lvl = 1, .players = {}});
    NetMessage_SRV_PASS_FLASK flask;
    flask.time = Game().gc_time.f_time;
    flask.i_from = 3, flask.i_to = 2, flask.i_type = 1;
    Survival().ReceivePassFlask(flask);
    SetBoard("p1", "4 4 . . / . . . . / . . . . / . . . .");
    Swipe(MoveDirection::RIGHT);
    Frames(130);
    EXPECT_EQ(Rows(2), before);

    GhostEvent landed, damaged;
    landed.fl = GhostEvent::_fl{1, 0, 0, 0, 3};
    damaged.damage = 2;
    Receive(2, landed);
    Receive(2, damaged);
    EXPECT_EQ(BoardOf("p2").GetFilledCount(), 12) << "the flask has emptied a row";
    EXPECT_EQ(BoardOf("p2").GetTile(0, 2).level, -7);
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
