#include "game/match/rooms/MatchMessenger.h"
#include "game/records/Chars.h"
#include "game/rules/MatchCountdown.h"
#include "tests/game/match/MatchFixture.h"

#include <gtest/gtest.h>

#include <set>

namespace {

// A room that records what this client sends. p2 is the host.
struct Room : IMatchRoom {
    std::string s_host = "p2", s_unreachableID;
    std::vector<std::pair<uint8_t, MatchPayload>> l_sent;

    bool Send(uint8_t code, const MatchPayload& payload) override {
        l_sent.emplace_back(code, payload);
        return true;
    }
    bool SendTo(const std::string&, uint8_t code, const MatchPayload& payload) override { return Send(code, payload); }
    double Clock() const override { return 100; }
    bool IsHost() const override { return s_host == "p1"; }
    const std::string& HostID() const override { return s_host; }
    bool IsOutOfReach(const std::string& uID) const override { return uID == s_unreachableID; }
};

class MatchMessengerTest : public MatchFixture {
protected:
    void SetUp() override {
        MatchFixture::SetUp();
        Begin({"c5", "c1", "c5", "c7"});
        Seat(3).b_AI = true;
        m_messenger = std::make_unique<MatchMessenger>(Game(), m_room);
        m_messenger->AddCallbacks();
        m_messenger->a_start = m_messenger->a_restart = [this](double) { ++i_starts; };
        m_messenger->a_rejoin = [this](const NetMessage_SRV_REJOIN&) { ++i_starts; };
        m_messenger->a_wrongTime = [this] { ++i_wrongTimes; };
    }
    void TearDown() override {
        m_messenger.reset();
        MatchFixture::TearDown();
    }

    // Returns whether the message was accepted. Rejected ones write one line to the log.
    template <class Message>
    bool Accepts(const char* sender, NetMessageType type, const Message& message) {
        const int lines = Log::Count(Log::Level::Warning) + Log::Count(Log::Level::Error);
        m_messenger->Receive(static_cast<uint8_t>(type), MessageCodes(Match().l_players).Write(message), sender);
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
    int i_starts = 0, i_wrongTimes = 0;
};

// p2 is the host and controls the board of p3, a computer opponent.
TEST_F(MatchMessengerTest, BoardsAreOutOfReachWithTheirPlayerTheirHostOrTheOwnLine) {
    const auto seats = [this](const char* away) {
        m_room.s_unreachableID = away;
        std::string found;
        for (const char* uID : {"p1", "p2", "p3", "p4"}) found += Match().IsOutOfReach(uID) ? uID[1] : '-';
        return found;
    };
    EXPECT_EQ(seats(""), "----");
    EXPECT_EQ(seats("p4"), "---4");
    EXPECT_EQ(seats("p2"), "-23-");
    EXPECT_EQ(seats("p1"), "-234");
    EXPECT_EQ(seats("p3"), "----") << "a friend whom a computer has replaced";
    m_messenger->b_isLocal = true;
    EXPECT_EQ(seats("p1"), "----");
}

TEST_F(MatchMessengerTest, BoardsAcceptMessagesOnlyFromTheirOwner) {
    using enum NetMessageType;
    NetMessage_SYNC board;
    board.ghostData.ev = GhostEvent{.rm = GhostEvent::_rm{1, 1}};
    const auto takesBoard = [&](const char* sender, int seat) {
        board.ghostData.index = seat;
        return Accepts(sender, SYNC, board);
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

    EXPECT_FALSE(Accepts("p4", SRV_FINISH, NetMessage_SRV_FINISH{.ID = "p2"}));
    EXPECT_FALSE(Seat(2).b_finished);
    EXPECT_FALSE(Accepts("p4", SRV_START, NetMessage_SRV_START{99}));
    EXPECT_EQ(i_starts, 0);
    EXPECT_TRUE(Accepts("p2", SRV_START, NetMessage_SRV_START{99}));
    EXPECT_EQ(i_starts, 1);
}

// The room's clock is at 100 s, and the player knows a match that began at 40 s.
TEST_F(MatchMessengerTest, AHostWithAWrongClockIsLeft) {
    using enum NetMessageType;
    Match().b_private = Match().b_finished = true;
    Game().gc_time.d_time_mp_start = 40;
    NetMessage_SRV_REJOIN snapshot = Match().GetRejoinMsg();
    const auto takes = [&](NetMessageType type, float time) {
        snapshot.room->f_startTime = time;
        const int before = i_starts + i_wrongTimes;
        const bool isTaken =
            type == SRV_REJOIN ? Accepts("p2", type, snapshot) : Accepts("p2", type, NetMessage_SRV_START{time});
        EXPECT_EQ(i_starts + i_wrongTimes, before + 1);
        return isTaken;
    };
    for (const NetMessageType type : {SRV_START, SRV_RESTART}) {
        EXPECT_TRUE(takes(type, 99.9f));
        EXPECT_TRUE(takes(type, 93)) << "a slow connection";
        for (const float time : {-1e9f, -3500.0f, 40.0f, 200.0f, 1e9f}) EXPECT_FALSE(takes(type, time)) << time;
    }
    EXPECT_TRUE(takes(SRV_REJOIN, 40));
    EXPECT_TRUE(takes(SRV_REJOIN, 95)) << "the rematch";
    for (const float time : {-1e9f, 1.0f, 39.0f, 200.0f}) EXPECT_FALSE(takes(SRV_REJOIN, time)) << time;
}

template <class... Messages>
bool Reads(const MessageCodes& codes, const MatchPayload& payload) {
    const auto reads = [&](auto message) { return codes.Read(payload, message) == nullptr; };
    return (reads(Messages()) || ...);
}

// The checks must accept whatever the rules produce: here all skills, with what they throw, and the match meanwhile.
TEST_F(MatchMessengerTest, EveryCharactersSkillIsAccepted) {
    std::set<int> kinds;
    for (const char* character : Chars::ids) {
        for (int level = 1; level <= 3; ++level) {
            Begin({character, "c5", "c7", "c4"}, level);
            m_messenger->AddCallbacks();
            m_room.l_sent.clear();
            Seat(1).i_mirelle_charge = 11;
            SetBoard("p1", "6 6 . . / s9 . . s9 / 6 6 . . / 1 . . .");
            Swipe(MoveDirection::RIGHT);
            Frames(30);
            m_room.l_sent.emplace_back(13, MessageCodes::Write(Match().GetRejoinMsg()));
            const MessageCodes codes(Match().l_players);
            for (const auto& [code, payload] : m_room.l_sent) {
                const bool isRead =
                    Reads<NetMessage_SYNC, NetMessage_SKILL, NetMessage_SRV_PASS_STONE, NetMessage_SRV_PASS_BOMB,
                          NetMessage_SRV_PASS_FLASK, NetMessage_SRV_REJOIN>(codes, payload);
                EXPECT_TRUE(isRead) << character << ", message " << static_cast<int>(code) << payload.s_bytes;
                kinds.insert(payload.i_kind);
            }
        }
    }
    EXPECT_EQ(kinds, (std::set<int>{0, 237, 238, 240, 241, 244})) << "not all skills were used";
}

TEST_F(MatchMessengerTest, RunningMatchesAreNotStartedAgain) {
    using enum NetMessageType;
    Match().b_private = true;
    EXPECT_FALSE(Accepts("p2", SRV_RESTART, NetMessage_SRV_START{99}));
    Match().b_finished = true;
    EXPECT_TRUE(Accepts("p2", SRV_RESTART, NetMessage_SRV_START{99}));
    Match().b_private = false;
    EXPECT_FALSE(Accepts("p2", SRV_RESTART, NetMessage_SRV_START{99})) << "strangers don't play again";
}

TEST_F(MatchMessengerTest, NobodyWinsOrFinishesTooEarly) {
    using enum NetMessageType;
    Match().Start(Match().Clock() - MATCH_COUNTDOWN_SECONDS - 30, "room");
    EXPECT_TRUE(Accepts("p2", SRV_FINISH, NetMessage_SRV_FINISH{.ID = "p2", .b_win = true, .f_time = 1e9f}));
    EXPECT_TRUE(Seat(2).b_finished);
    EXPECT_FALSE(Seat(2).b_win);
    EXPECT_EQ(Seat(2).f_finish, 30);
    EXPECT_EQ(Seat(2).i_place, 4);
}

TEST_F(MatchMessengerTest, CellsMustBeOnTheTargetBoard) {
    using enum NetMessageType;
    const auto takesStone = [this](int to, int x) {
        auto stone = Pass<NetMessage_SRV_PASS_STONE>(2, to, x);
        stone.level = 5, stone.belong = 2;
        return Accepts("p2", SRV_PASS_STONE, stone);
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
