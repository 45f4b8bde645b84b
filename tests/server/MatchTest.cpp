#include "server/rooms/Match.h"

#include <gtest/gtest.h>

namespace {

// Ann (1) is the room's master, Bob (2) and Cleo (3) play, too.
struct MatchTest : testing::Test {
    std::string s_sent;
    Match m_match{true, [this](int, int, NetMessageType, std::string_view record) { s_sent += record; }};

    void SetUp() override {
        Referee::Players players;
        const char* const users[]{"ann", "bob", "cleo", "ai_0"};
        for (size_t i = 0; i < players.size(); ++i) players[i].s_uID = users[i], players[i].s_cID = "c1";
        for (int number = 1; number <= 3; ++number) m_match.Enter(users[number - 1], number);
        m_match.SetMaster(1);
        m_match.Begin(players, 0, 0);
        for (const char* user : {"ann", "bob", "cleo"}) m_match.Add(user);
    }
    std::string Runners() const {
        std::string runners;
        for (int seat = 1; seat <= MatchPlayers::SEATS; ++seat) runners += std::to_string(m_match.RunnerOf(seat));
        return runners;
    }
};

TEST_F(MatchTest, TheMasterRunsTheBoardsOfComputersAndOfThoseWhoDontKnowTheMatch) {
    EXPECT_EQ(Runners(), "1231");
    m_match.Leave("bob");
    EXPECT_EQ(Runners(), "1131");
    m_match.Enter("bob", 4);
    EXPECT_EQ(Runners(), "1131");
    m_match.Return("bob");
    EXPECT_EQ(Runners(), "1431");
    m_match.Leave("ann");
    m_match.SetMaster(3);
    EXPECT_EQ(Runners(), "3433");
}

// The master learns late that a player is back. Until it hands over the board, everything that it has sent counts;
// later, nothing does.
TEST_F(MatchTest, OnlyTheRunnerOfABoardIsHeard) {
    const std::string end{2, 0, 0, 0, 0, 0};
    const auto judge = [&](int sender) { return m_match.Judge(sender, NetMessageType::SRV_FINISH, end); };
    m_match.Leave("bob");
    m_match.Enter("bob", 4);
    EXPECT_EQ(judge(1), Referee::Verdict::Impossible) << "players may return to their boards";
    EXPECT_EQ(judge(4), Referee::Verdict::Outdated);
    m_match.Return("bob");
    EXPECT_EQ(judge(1), Referee::Verdict::Outdated);
    EXPECT_EQ(judge(4), Referee::Verdict::Possible);
    EXPECT_EQ(judge(4), Referee::Verdict::Outdated) << "the first end counts";
}

// Their game has nobody to tell the start to, but tells its moves.
TEST(SingleMatchTest, APlayerWhoIsAloneIsntJudged) {
    Match match(true, [](int, int, NetMessageType, std::string_view) { FAIL() << "a correction"; });
    match.SetMaster(1);
    match.Enter("ann", 1);
    EXPECT_EQ(match.Judge(1, NetMessageType::SRV_FINISH, {"\1\0\0\0\0\0", 6}), Referee::Verdict::Possible);
}

}  // namespace
