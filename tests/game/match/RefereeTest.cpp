#include "engine/base/Random.h"
#include "game/match/rooms/MessageCodes.h"
#include "game/records/Chars.h"
#include "game/rules/Referee.h"
#include "tests/game/match/MatchFixture.h"

namespace {

class RefereeTest : public MatchFixture {
protected:
    static constexpr int COUNTDOWN = 6;

    // Asks the referee about each message of the match.
    void Watch() {
        m_referee = {};
        m_referee.Start(0);
        GC::GC_Multiplayer& match = Match();
        match.OnSendSkill = [this](const NetMessage_SKILL& message) { Ask(NetMessageType::SKILL, message); };
        match.OnSendPassStone = [this](const auto& message) { Ask(NetMessageType::SRV_PASS_STONE, message); };
        match.OnSendPassBomb = [this](const auto& message) { Ask(NetMessageType::SRV_PASS_BOMB, message); };
        match.OnSendPassFlask = [this](const auto& message) { Ask(NetMessageType::SRV_PASS_FLASK, message); };
    }
    template <class Message>
    bool Ask(NetMessageType type, const Message& message) {
        const MatchPayload payload = MessageCodes(Match()).Write(message);
        const bool isAllowed = m_referee.Allow(type, payload.s_bytes, COUNTDOWN + Game().gc_time.f_time);
        isAllowed ? ++i_allowed : ++i_refused;
        return isAllowed;
    }
    int CountAllowed(int count, const std::function<bool()>& send) {
        int allowed = 0;
        for (int i = 0; i < count; ++i) allowed += send();
        return allowed;
    }

    Referee m_referee;
    int i_allowed = 0, i_refused = 0;
};

TEST_F(RefereeTest, HonestPlayersNeverLoseAMessage) {
    for (int i = 0; i < 24; ++i) {
        Random::Shared().Seed(i);
        std::vector<const char*> characters;
        for (int seat = 0; seat < 4; ++seat)
            characters.push_back(Chars::ids[static_cast<size_t>(i + seat * (i / 8)) % 8]);
        Begin(characters, 1 + i % 3);
        Watch();
        for (int seat = 2; seat <= 4; ++seat) Seat(seat).b_AI = true;
        Game().gc_ai->Start_Survival();
        for (int second = 0; second < 600 && !Match().b_finished; ++second) Frames(60);
    }
    EXPECT_EQ(i_refused, 0);
    EXPECT_GT(i_allowed, 300);
}

TEST_F(RefereeTest, CheatersAreNoFasterThanTheLuckiestPlayer) {
    Begin({"c1", "c4", "c3", "c8"});
    const NetMessage_SRV_PASS pass{.i_from = 1, .i_to = 2};
    const auto throwStone = [&] { return Ask(NetMessageType::SRV_PASS_STONE, NetMessage_SRV_PASS_STONE{pass, 5, 1}); };
    const auto passBomb = [&](int from, bool isNew) {
        const NetMessage_SRV_PASS flight{.i_from = from, .i_to = 5 - from};
        return Ask(NetMessageType::SRV_PASS_BOMB, NetMessage_SRV_PASS_BOMB{flight, 0, 2, isNew});
    };
    EXPECT_FALSE(throwStone()) << "before the match";
    m_referee.Start(0);
    SetTime(1);
    EXPECT_EQ(CountAllowed(16, throwStone), 0);
    SetTime(60);
    m_referee.Start(0);  // doesn't begin again
    EXPECT_EQ(CountAllowed(16, throwStone), 3);
    SetTime(70);
    EXPECT_EQ(CountAllowed(16, throwStone), 1);
    EXPECT_EQ(CountAllowed(16, [&] { return passBomb(3, false); }), 0) << "never received";
    EXPECT_TRUE(passBomb(2, true));
    EXPECT_EQ(CountAllowed(16, [&] { return passBomb(3, false); }), 1);
}

}  // namespace
