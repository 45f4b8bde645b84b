#include "engine/base/Random.h"
#include "game/records/Chars.h"
#include "game/rules/MatchCountdown.h"
#include "game/rules/MatchRules.h"
#include "game/rules/MessageCodes.h"
#include "game/rules/Referee.h"
#include "tests/game/match/MatchFixture.h"

namespace {

using enum NetMessageType;

class RefereeTest : public MatchFixture {
protected:
    struct Message {
        double d_time = 0;  // since the start
        int i_seat = 0;
        NetMessageType m_type{};
        std::string s_record;
    };

    // Plays a match of computer opponents, and returns what the host sends.
    std::vector<Message> Play(int seed) {
        Random::Shared().Seed(seed);
        l_sentBoards.clear();
        std::vector<const char*> characters;
        for (int seat = 0; seat < 4; ++seat)
            characters.push_back(Chars::ids[static_cast<size_t>(seed + seat * (seed / 8)) % 8]);
        Begin(characters, 1 + seed % 3);
        std::vector<Message> sent;
        const auto record = [&sent](NetMessageType type, int seat, const auto& message) {
            const double time = MATCH_COUNTDOWN_SECONDS + static_cast<double>(Game().gc_time.f_time);
            sent.push_back({time, seat, type, MessageCodes(Match().l_players).Write(message).s_bytes});
        };
        for (const GhostData& board : l_sentBoards) record(SYNC, board.index, NetMessage_SYNC{board});
        const auto seatOf = [](const std::string& uID) { return Match().GetPlayerByID(uID)->i_index; };
        GC::GC_Multiplayer& match = Match();
        match.OnSendGhostData = [=](const auto& message) { record(SYNC, message.ghostData.index, message); };
        match.OnSendSkill = [=](const NetMessage_SKILL& message) { record(SKILL, seatOf(message.uID), message); };
        match.OnSendPassStone = [=](const auto& message) { record(SRV_PASS_STONE, message.i_from, message); };
        match.OnSendPassBomb = [=](const auto& message) { record(SRV_PASS_BOMB, message.i_from, message); };
        match.OnSendPassFlask = [=](const auto& message) { record(SRV_PASS_FLASK, message.i_from, message); };
        match.OnSendFinish = [=](const auto& message) { record(SRV_FINISH, seatOf(message.ID), message); };
        for (int seat = 2; seat <= 4; ++seat) Seat(seat).b_AI = true;
        Game().gc_ai->Start_Survival();
        for (int second = 0; second < 600 && !match.b_finished; ++second) Frames(60);
        return sent;
    }

    static Referee::Players Players() {
        Referee::Players players;
        for (int seat = 1; seat <= 4; ++seat) {
            PlayerState& player = players[static_cast<size_t>(seat - 1)];
            player.s_uID = Seat(seat).s_uID;
            player.s_cID = Seat(seat).s_cID;
            player.i_cLvl = Seat(seat).i_cLvl;
        }
        return players;
    }

    // Sends all in time, but the line stalls again and again for so many seconds. Returns what the referee objects to.
    static int CountObjections(const std::vector<Message>& sent, double stall) {
        constexpr double SECONDS_BETWEEN_STALLS = 13;
        Referee referee;
        referee.Begin(Players(), Match().room.f_startTime);
        referee.Start(0, MATCH_COUNTDOWN_SECONDS);
        int count = 0;
        double now = 0;
        for (const Message& message : sent) {
            const double phase = std::fmod(message.d_time, stall + SECONDS_BETWEEN_STALLS);
            const double held = std::max(0.0, phase - SECONDS_BETWEEN_STALLS);
            const double arrives = held > 0 ? message.d_time + stall - held : message.d_time;
            for (; now < arrives; ++now) count += static_cast<int>(referee.FindOverdue(now).size());
            count += referee.Judge(message.m_type, message.s_record, arrives, message.i_seat > 1) !=
                     Referee::Verdict::Possible;
        }
        return count;
    }

    // --- A modified game in seat 1, against a referee who has followed it so far
    void BeginAgainst(const char* character) {
        l_sentBoards.clear();
        Begin({character, "c5", "c5", "c5"});
        m_referee.Begin(Players(), Match().room.f_startTime);
        m_referee.Start(0, 0);
        d_now = 0;
        Tell();
    }
    template <class Message>
    Referee::Verdict Ask(NetMessageType type, const Message& message) {
        return m_referee.Judge(type, MessageCodes(Match().l_players).Write(message).s_bytes, d_now);
    }
    // What the game has sent about its board since then.
    void Tell() {
        for (const GhostData& data : std::exchange(l_sentBoards, {}))
            EXPECT_EQ(Ask(SYNC, NetMessage_SYNC{data}), POSSIBLE) << data.ToString();
    }
    void Set(const std::string& rows) {
        SetBoard("p1", rows);
        GhostData data = Snapshot();
        data.ev = GhostEvent{.retry = true};
        Ask(SYNC, NetMessage_SYNC{data});
    }
    // Hathren merges to level 7. Returns the stone that the game would throw then; the referee hasn't been told of it.
    NetMessage_SRV_PASS_STONE EarnStone() {
        BeginAgainst("c1");
        d_now = 10;
        Set("6 6 . . / s9 . . . / . . . . / . . . .");
        NetMessage_SRV_PASS_STONE stone;
        Match().OnSendPassStone = [&stone](const NetMessage_SRV_PASS_STONE& sent) { stone = sent; };
        Swipe(MoveDirection::RIGHT);
        Tell();
        Match().OnSendPassStone = nullptr;
        return stone;
    }
    static GhostData Snapshot() {
        GhostData data;
        data.index = 1;
        BoardOf(Match().s_selfID).ToData(data.sync.emplace());
        return data;
    }
    static GhostData Place(std::vector<CreateEventInfo> tiles) {
        GhostData data;
        data.index = 1;
        data.ev.emplace().cr = CreateEvent{std::move(tiles)};
        return data;
    }
    static CreateEventInfo Tile(int x, int y, int level) {
        return CreateEventInfo{.ID = "1", .level = level, .x = x, .y = y};
    }

    static constexpr auto POSSIBLE = Referee::Verdict::Possible, IMPOSSIBLE = Referee::Verdict::Impossible,
                          OUTDATED = Referee::Verdict::Outdated;
    Referee m_referee;
    double d_now = 0;
};

TEST_F(RefereeTest, HonestPlayersNeverLoseAMessageHoweverTheirLinesStall) {
    size_t count = 0;
    for (int seed = 0; seed < 24; ++seed) {
        const std::vector<Message> sent = Play(seed);
        count += sent.size();
        for (const double stall : {0, 5, 7})
            EXPECT_EQ(CountObjections(sent, stall), 0) << "match " << seed << ", stalls of " << stall << " s";
    }
    EXPECT_GT(count, 10'000u);
}

TEST_F(RefereeTest, NobodyThrowsAnythingWithoutTheMergeThatTriggersIt) {
    const NetMessage_SRV_PASS pass{.i_from = 1, .i_to = 2};
    for (const char* character : Chars::ids) {
        BeginAgainst(character);
        d_now = 100;
        for (const MoveDirection direction : {MoveDirection::RIGHT, MoveDirection::UP}) Swipe(direction);
        Tell();
        for (const Referee::Verdict verdict :
             {Ask(SRV_PASS_STONE, NetMessage_SRV_PASS_STONE{pass, 5, 1}),
              Ask(SRV_PASS_STONE, NetMessage_SRV_PASS_STONE{pass, 5, 1, IndicatorType::Blackhole}),
              Ask(SRV_PASS_BOMB, NetMessage_SRV_PASS_BOMB{pass, 0, 1, true}),
              Ask(SRV_PASS_BOMB, NetMessage_SRV_PASS_BOMB{pass, 0, 1, false}),
              Ask(SRV_PASS_FLASK, NetMessage_SRV_PASS_FLASK{pass, 1, 1}),
              Ask(SKILL, NetMessage_SKILL{"p1", Character::SkillOf(character), 1, {2}})})
            EXPECT_EQ(verdict, IMPOSSIBLE) << character;
    }
}

// Otherwise the server would know another match than the games.
TEST_F(RefereeTest, WhatGamesIgnoreCountsForNobody) {
    BeginAgainst("c1");
    const std::string endWithoutTime{1, 0x7f, static_cast<char>(0xc0), 0, 0, 0};
    EXPECT_EQ(m_referee.Judge(SRV_FINISH, endWithoutTime, d_now), IMPOSSIBLE);
    EXPECT_FALSE(m_referee.IsOut(1));
    // Nobody can tell that a stone has landed beside their board.
    for (const int x : {0, 5}) {
        NetMessage_SRV_PASS_STONE stone = EarnStone();
        ASSERT_GT(stone.level, 0);
        stone.x_to = x;
        EXPECT_EQ(Ask(SRV_PASS_STONE, stone), x == 0 ? POSSIBLE : IMPOSSIBLE);
    }
}

TEST_F(RefereeTest, NobodyEscapesAStoneByLosingTheirLine) {
    const NetMessage_SRV_PASS_STONE stone = EarnStone();
    ASSERT_EQ(Ask(SRV_PASS_STONE, stone), POSSIBLE);
    m_referee.Land(stone.i_to, d_now);
    EXPECT_TRUE(m_referee.BoardOf(stone.i_to).IsEmpty()) << "it is still in the air";
    m_referee.ChangeRunner(stone.i_to, d_now + 3);  // it has landed, but its player hasn't told it
    m_referee.Return(stone.i_to, d_now + 5);
    EXPECT_FALSE(m_referee.BoardOf(stone.i_to).IsEmpty());
}

TEST_F(RefereeTest, EachBuildingForAnIdlePlayerTakesItsTime) {
    BeginAgainst("c8");
    d_now = 60;
    Set("1 . . . / . . . . / . . . . / . . . .");
    std::vector<CreateEventInfo> tiles;
    for (int i = 1; i < 16; ++i) tiles.push_back(Tile(i % 4, i / 4, 1 + (i + i / 4) % 2));
    EXPECT_EQ(Ask(SYNC, NetMessage_SYNC{Place(tiles)}), IMPOSSIBLE);
}

// After each lie the game gets the referee's board, and is heard again when it has taken it.
TEST_F(RefereeTest, NobodyShowsABoardThatTheRulesCantHaveLedTo) {
    BeginAgainst("c8");
    d_now = 10;
    const char* const board = "1 . . . / . . . . / . . . . / 2 . . .";
    const auto swipe = [&] {
        Set(board);
        Swipe(MoveDirection::RIGHT);
        return std::exchange(l_sentBoards, {}).back();
    };
    const auto show = [&](const char* rows) {
        SetBoard("p1", rows);
        return Snapshot();
    };
    GhostData chosen = swipe(), blocked = swipe();
    CreateEventInfo& tile = chosen.ev->cr->l_creates.front();
    tile.level = 3 - tile.level;
    blocked.ev->mv->dir = MoveDirection::LEFT;
    const std::pair<const char*, GhostData> lies[]{
        {"a full board", show("1 2 1 2 / 2 1 2 1 / 1 2 1 2 / 2 1 2 1")},
        {"two towers", show("6 6 . . / . . . . / . . . . / . . . .")},
        {"a new tile that is high", Place({Tile(2, 2, 6)})},
        {"or replaces another", Place({Tile(0, 0, 1)})},
        {"stones before they fall", Place({Tile(3, 3, -5), Tile(3, 2, -5), Tile(3, 1, -5)})},
        {"a tile chosen after a slide", chosen},
        {"a slide that moves nothing", blocked},
        {"a flask that nobody threw",
         {.t = 0, .index = 1, .ev = GhostEvent{.fl = GhostEvent::_fl{1, 0, 0, 0, 2}}, .sync = {}}},
        {"damage that nobody did", {.t = 0, .index = 1, .ev = GhostEvent{.damage = 1}, .sync = {}}},
    };
    for (const auto& [what, lie] : lies) {
        Set(board);
        EXPECT_EQ(Ask(SYNC, NetMessage_SYNC{lie}), IMPOSSIBLE) << what;
        EXPECT_TRUE(m_referee.TakeCorrection(1)) << what;
        EXPECT_FALSE(m_referee.TakeCorrection(1)) << "it is on its way";
        EXPECT_EQ(Ask(SYNC, NetMessage_SYNC{Place({Tile(1, 1, 1)})}), OUTDATED) << what;
        EXPECT_EQ(Ask(SYNC, NetMessage_SYNC{Snapshot()}), POSSIBLE) << what;
    }
}

// Her game and the referee may count the charge differently then.
TEST_F(RefereeTest, MirelleKeepsHerSkillAfterACorrection) {
    BeginAgainst(Chars::mirelle);
    m_referee.BoardOf(1).m_player->i_mirelle_charge = MatchRules::HoleCharge(1);
    for (const MoveDirection direction : {MoveDirection::RIGHT, MoveDirection::LEFT}) {
        d_now += 1;
        Set("1 . . . / . . . . / . . . . / . . 2 .");
        Swipe(direction);
        Tell();
    }
    const NetMessage_SKILL hole{"p1", Skill::mirelle, 1, {}};
    EXPECT_EQ(Ask(SKILL, hole), POSSIBLE);
    EXPECT_EQ(Ask(SKILL, hole), IMPOSSIBLE);
}

TEST_F(RefereeTest, NobodySwipesFasterThanTheBoardMoves) {
    BeginAgainst("c5");
    int slides = 0;
    for (; slides < 100; ++slides) {
        Set("1 . . . / . . . . / . . . . / . . . .");
        Swipe(MoveDirection::RIGHT);
        if (Ask(SYNC, NetMessage_SYNC{std::exchange(l_sentBoards, {}).back()}) != POSSIBLE) break;
    }
    EXPECT_GT(slides, 1);
    EXPECT_LT(slides, 10);
}

// An idle player gets a building right after the next server has taken over the match.
TEST_F(RefereeTest, TheTimeBeforeAChangeOfServersCounts) {
    BeginAgainst("c5");
    d_now = 100;
    m_referee.Start(d_now, 50);
    std::vector<Cell> empty;
    Board().GetEmpties(empty);
    EXPECT_EQ(Ask(SYNC, NetMessage_SYNC{Place({Tile(empty.front().x, empty.front().y, 1)})}), POSSIBLE);
}

TEST_F(RefereeTest, WhoeverLeavesOutWhatTheRulesDemandIsFound) {
    BeginAgainst("c5");
    EXPECT_TRUE(m_referee.FindOverdue(10).empty());
    EXPECT_EQ(m_referee.FindOverdue(25).size(), 4u) << "nobody plays";
}

}  // namespace
