#include "engine/base/Random.h"
#include "game/match/rooms/MessageCodes.h"
#include "game/records/Chars.h"
#include "game/rules/MatchCountdown.h"
#include "game/rules/Referee.h"
#include "tests/game/match/MatchFixture.h"

namespace {

using enum NetMessageType;

class RefereeTest : public MatchFixture {
protected:
    struct Message {
        double d_time = 0;
        int i_seat = 0;
        NetMessageType m_type{};
        std::string s_record;
    };

    // Plays a match of computer opponents, and returns what the host sends for them.
    std::vector<Message> Play(int seed) {
        Random::Shared().Seed(seed);
        std::vector<const char*> characters;
        for (int seat = 0; seat < 4; ++seat)
            characters.push_back(Chars::ids[static_cast<size_t>(seed + seat * (seed / 8)) % 8]);
        Begin(characters, 1 + seed % 3);
        std::vector<Message> sent;
        const auto record = [&sent](NetMessageType type, int seat, const auto& message) {
            const double time = MATCH_COUNTDOWN_SECONDS + static_cast<double>(Game().gc_time.f_time);
            sent.push_back({time, seat, type, MessageCodes(Match()).Write(message).s_bytes});
        };
        const auto seatOf = [](const std::string& uID) { return Match().GetPlayerByID(uID)->i_index; };
        GC::GC_Multiplayer& match = Match();
        match.OnSendSkill = [=](const NetMessage_SKILL& message) { record(SKILL, seatOf(message.uID), message); };
        match.OnSendPassStone = [=](const auto& message) { record(SRV_PASS_STONE, message.i_from, message); };
        match.OnSendPassBomb = [=](const auto& message) { record(SRV_PASS_BOMB, message.i_from, message); };
        match.OnSendPassFlask = [=](const auto& message) { record(SRV_PASS_FLASK, message.i_from, message); };
        for (int seat = 2; seat <= 4; ++seat) Seat(seat).b_AI = true;
        Game().gc_ai->Start_Survival();
        for (int second = 0; second < 600 && !match.b_finished; ++second) Frames(60);
        return sent;
    }

    // A line that stalls again and again, for so many seconds each.
    struct Line {
        double d_stallSeconds;
        int i_seat;            // of which player; 0: of the host, who runs all boards, or of the server
        bool b_losesMessages;  // the connection is given up, and what was sent meanwhile is lost
    };

    // Returns how many messages are refused.
    static int Send(Referee& referee, double started, const std::vector<Message>& sent, const Line& line) {
        constexpr double SECONDS_BETWEEN_STALLS = 13;
        std::vector<Message> received;
        for (const Message& message : sent) {
            const double phase = std::fmod(message.d_time, line.d_stallSeconds + SECONDS_BETWEEN_STALLS);
            const bool isHeld = phase >= SECONDS_BETWEEN_STALLS && (line.i_seat == 0 || line.i_seat == message.i_seat);
            if (isHeld && line.b_losesMessages) continue;
            received.push_back(message);
            if (isHeld) received.back().d_time += line.d_stallSeconds + SECONDS_BETWEEN_STALLS - phase;
        }
        std::ranges::stable_sort(received, {}, &Message::d_time);
        return static_cast<int>(std::ranges::count_if(received, [&](const Message& message) {
            return !referee.Allow(message.m_type, message.s_record, started + message.d_time);
        }));
    }

    template <class Message>
    bool Ask(NetMessageType type, const Message& message) {
        const MatchPayload payload = MessageCodes(Match()).Write(message);
        return m_referee.Allow(type, payload.s_bytes,
                               MATCH_COUNTDOWN_SECONDS + static_cast<double>(Game().gc_time.f_time));
    }
    static int CountAllowed(int count, const std::function<bool()>& send) {
        int allowed = 0;
        for (int i = 0; i < count; ++i) allowed += send();
        return allowed;
    }

    Referee m_referee;
};

// In a match and in its rematches.
TEST_F(RefereeTest, HonestPlayersNeverLoseAMessageHoweverTheirLinesStall) {
    constexpr Line LINES[]{{0, 0, false}, {5, 0, false}, {5, 2, false}, {7, 3, false},
                           {7, 0, false}, {7, 0, true},  {20, 0, true}, {50, 0, true}};
    std::array<Referee, std::size(LINES)> referees;
    double started = 0;
    size_t count = 0;
    for (Referee& referee : referees) referee.Start(started);
    for (int seed = 0; seed < 24; ++seed) {
        const std::vector<Message> sent = Play(seed);
        count += sent.size();
        for (size_t i = 0; i < std::size(LINES); ++i) {
            const int refused = Send(referees[i], started, sent, LINES[i]);
            EXPECT_EQ(refused, 0) << "match " << seed << ", stalls of " << LINES[i].d_stallSeconds << " s, seat "
                                  << LINES[i].i_seat;
        }
        started += 700;
        for (Referee& referee : referees) referee.Start(started);
    }
    EXPECT_GT(count, 300u);
}

TEST_F(RefereeTest, CheatersAreNoFasterThanTheLuckiestPlayer) {
    Begin({"c1", "c4", "c3", "c8"});
    const NetMessage_SRV_PASS pass{.i_from = 1, .i_to = 2};
    const auto throwStone = [&] { return Ask(SRV_PASS_STONE, NetMessage_SRV_PASS_STONE{pass, 5, 1}); };
    const auto passBomb = [&](int from, bool isNew) {
        const NetMessage_SRV_PASS flight{.i_from = from, .i_to = 5 - from};
        return Ask(SRV_PASS_BOMB, NetMessage_SRV_PASS_BOMB{flight, 0, 2, isNew});
    };
    EXPECT_FALSE(throwStone()) << "before the match";
    m_referee.Start(0);
    SetTime(1);
    EXPECT_EQ(CountAllowed(16, throwStone), 0);
    SetTime(60);
    EXPECT_EQ(CountAllowed(16, throwStone), 3);
    SetTime(70);
    EXPECT_EQ(CountAllowed(16, throwStone), 1);
    EXPECT_TRUE(passBomb(2, true));
    EXPECT_EQ(CountAllowed(16, [&] { return passBomb(3, false); }), 1 + 4) << "one received, others as if new";
}

// The host decides when a match begins, and might claim that it began long ago.
TEST_F(RefereeTest, TheTimeBeginsWithTheMatchThatTheOthersPlay) {
    Begin();
    const NetMessage_SRV_PASS pass{.i_from = 1, .i_to = 2};
    const auto throwStone = [&] { return Ask(SRV_PASS_STONE, NetMessage_SRV_PASS_STONE{pass, 5, 1}); };
    const auto start = [&](double time) {
        const bool isAllowed = m_referee.Allow(SRV_START, "time", time);
        if (isAllowed) m_referee.Start(time);
        return isAllowed;
    };
    EXPECT_TRUE(start(0));
    EXPECT_TRUE(start(9)) << "the start reaches another player late";
    EXPECT_FALSE(start(11)) << "no game accepts a start of eleven seconds ago";
    SetTime(16 + 5);
    EXPECT_FALSE(throwStone());
    SetTime(16 + 10);
    EXPECT_TRUE(throwStone());

    SetTime(100);
    m_referee.Start(106);  // the rematch
    SetTime(100 + 6 + 15);
    EXPECT_FALSE(throwStone());
    SetTime(100 + 6 + 17);
    EXPECT_TRUE(throwStone());
}

}  // namespace
