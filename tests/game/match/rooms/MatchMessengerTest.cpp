#include "game/match/rooms/MatchMessenger.h"
#include "tests/game/match/MatchFixture.h"

#include <gtest/gtest.h>

namespace {

// A room that records what this client sends. p2 is the host.
struct Room : IMatchRoom {
    std::string s_host = "p2";
    std::vector<std::pair<uint8_t, MatchPayload>> l_sent;

    bool Send(uint8_t code, const MatchPayload& payload) override {
        l_sent.emplace_back(code, payload);
        return true;
    }
    bool SendTo(const std::string&, uint8_t code, const MatchPayload& payload) override { return Send(code, payload); }
    double Clock() const override { return 100; }
    bool IsHost() const override { return s_host == "p1"; }
    std::string HostID() const override { return s_host; }
};

class MatchMessengerTest : public MatchFixture {
protected:
    void SetUp() override {
        MatchFixture::SetUp();
        Begin({"c5", "c5", "c5", "c7"});
        Seat(3).b_AI = true;
        m_messenger = std::make_unique<MatchMessenger>(Game(), m_room);
        m_messenger->AddCallbacks();
        m_messenger->a_start = [this](double) { ++i_starts; };
    }
    void TearDown() override {
        m_messenger.reset();
        MatchFixture::TearDown();
    }

    // Returns whether the message was accepted. Rejected ones write one line to the log.
    template <class Message>
    bool Takes(const char* sender, NetMessageType type, const Message& message) {
        const int lines = Log::Count(Log::Level::Warning) + Log::Count(Log::Level::Error);
        m_messenger->Receive(static_cast<uint8_t>(type), MessageCodes(Match()).Write(message), sender);
        const int written = Log::Count(Log::Level::Warning) + Log::Count(Log::Level::Error) - lines;
        EXPECT_LE(written, 1);
        return written == 0;
    }
    template <class Message>
    static Message Pass(int from, int to, int x = 1, int y = 1) {
        Message message;
        message.i_from = from, message.i_to = to;
        message.x_to = x, message.y_to = y;
        return message;
    }

    Room m_room;
    std::unique_ptr<MatchMessenger> m_messenger;
    int i_starts = 0;
};

TEST_F(MatchMessengerTest, BoardsAcceptMessagesOnlyFromTheirOwner) {
    using enum NetMessageType;
    NetMessage_SYNC board;
    board.ghostData.ev = GhostEvent{.rm = GhostEvent::_rm{1, 1}};
    const auto takesBoard = [&](const char* sender, int seat) {
        board.ghostData.index = seat;
        return Takes(sender, SYNC, board);
    };
    EXPECT_TRUE(takesBoard("p4", 4));
    EXPECT_TRUE(takesBoard("p2", 3)) << "the host may report a computer opponent's board";
    EXPECT_FALSE(takesBoard("p4", 3));
    EXPECT_FALSE(takesBoard("p2", 4)) << "the host may not report a human's board";
    EXPECT_FALSE(takesBoard("p2", 1)) << "nor the receiver's own board";
    Seat(4).b_disconnected = true;
    EXPECT_TRUE(takesBoard("p2", 4));
    EXPECT_FALSE(takesBoard("p4", 4));
    Seat(4).b_disconnected = false;

    EXPECT_FALSE(Takes("p4", SRV_FINISH, NetMessage_SRV_FINISH{.ID = "p2"}));
    EXPECT_FALSE(Seat(2).b_finished);
    EXPECT_FALSE(Takes("p4", SRV_START, NetMessage_SRV_START{7}));
    EXPECT_EQ(i_starts, 0);
    EXPECT_TRUE(Takes("p2", SRV_START, NetMessage_SRV_START{7}));
    EXPECT_EQ(i_starts, 1);
}

TEST_F(MatchMessengerTest, CellsMustBeOnTheTargetBoard) {
    using enum NetMessageType;
    const auto takesStone = [this](int to, int x) {
        auto stone = Pass<NetMessage_SRV_PASS_STONE>(2, to, x);
        stone.level = 5, stone.belong = 2;
        return Takes("p2", SRV_PASS_STONE, stone);
    };
    EXPECT_TRUE(takesStone(4, 4));
    EXPECT_FALSE(takesStone(1, 4));
    EXPECT_FALSE(takesStone(1, 200));
    EXPECT_EQ(Match().room.l_pass.size(), 1u);
}

TEST_F(MatchMessengerTest, MessagesUseTheRoomUntilTheMatchIsLocal) {
    EXPECT_EQ(Match().Clock(), 100);
    EXPECT_FALSE(Match().IsHost());
    Match().SendForfeit("p1");
    ASSERT_EQ(m_room.l_sent.size(), 1u);
    EXPECT_EQ(m_room.l_sent.front().first, static_cast<uint8_t>(NetMessageType::SRV_FINISH));
    m_messenger->b_isLocal = true;
    EXPECT_TRUE(Match().IsHost());
    Match().SendSkill("p1", Skill::tolvaro, 1, {});
    EXPECT_EQ(m_room.l_sent.size(), 1u);
}

}  // namespace
