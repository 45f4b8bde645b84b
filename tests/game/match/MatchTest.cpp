#include "game/model/economy/DailyRewardController.h"
#include "game/records/Chars.h"
#include "tests/game/match/MatchFixture.h"
#include "tests/support/Allocations.h"

namespace {

using MatchTest = MatchFixture;

TEST_F(MatchTest, TheLastOneStandingWinsOnce) {
    Begin();
    EventCounter ends(GC::GC_Multiplayer::OnAllFinish);
    Seat(2).b_AI = Seat(3).b_AI = Seat(4).b_AI = true;
    SetTime(10);
    Match().SendFinish("p3", false);
    SetTime(11);
    Match().SendFinish("p1", false);
    SetTime(12);
    Match().SendFinish("p4", false);
    EXPECT_EQ(TakeSent(), "p3out p1out p4out p2won ");
    EXPECT_EQ(ends.i_count, 1);
    Match().SendForfeit("p2");
    Match().ReceiveFinish({.ID = "p2", .b_win = false, .f_time = 13});
    Frames(3);
    EXPECT_EQ(TakeSent(), "");
    EXPECT_EQ(ends.i_count, 1);
    EXPECT_TRUE(Seat(2).b_win);
    EXPECT_EQ(Match().resultData.l_IDs, (std::vector<std::string>{"p2", "p4", "p1", "p3"}));
}

TEST_F(MatchTest, IdleFramesDontAllocate) {
    s_idTail = "-with-the-long-id-of-a-real-player";
    Begin();
    Seat(2).b_AI = Seat(3).b_AI = true;
    Match().AddOrUpdateBomb(7, 0, 0);
    SetTime(62);
    Frames(10);
    DisableIdlePenalty();
    for (auto& [uID, thinking] : Game().gc_ai->d_thinkTimer) thinking.timer = 1000;
    const long before = Allocations::Count();
    for (int i = 0; i < 100; ++i) {
        for (GC::Abs_* part :
             std::initializer_list<GC::Abs_*>{&Game().gc_time, Game().gc_ghost.get(), Game().gc_ghostWriter.get(),
                                              &Match(), Game().gc_skill.get(), &Survival(), Game().gc_ai.get()})
            part->Update();
    }
    EXPECT_EQ(Allocations::Count() - before, 0);
}

// A frame advances the game by a third of a second at most. After a longer one the match clock has to catch up with the
// room's.
TEST_F(MatchTest, TheClockKeepsUpWithTheRoom) {
    Begin();
    double room = 106;
    Match().a_clock = [&room] { return room; };
    Match().Start(100, "room");
    Frames(60);
    EXPECT_NEAR(Game().gc_time.f_time, 1, 0.02);
    room = 109;
    Frames(1);
    EXPECT_FLOAT_EQ(Game().gc_time.f_time, 3);
    Seat(2).b_AI = Seat(3).b_AI = Seat(4).b_AI = true;  // against computers alone the clock needn't catch up
    room = 200;
    Frames(1);
    EXPECT_LT(Game().gc_time.f_time, 4);
    Match().a_clock = {};
}

// When several players drop out at the same time, the messages arrive late and in any order.
TEST_F(MatchTest, AllClientsAgreeOnPlaces) {
    b_isHost = false;
    const std::map<std::string, float> times{{"p2", 45.0f}, {"p3", 45.0f}, {"p4", 45.5f}};
    std::vector<std::string> order{"p2", "p3", "p4"};
    do {
        Begin();
        SetTime(44);
        Match().SendFinish("p1", false);
        for (const std::string& uID : order) {
            Match().ReceiveFinish({.ID = uID, .b_win = false, .f_time = times.at(uID)});
        }
        EXPECT_EQ(Match().resultData.l_IDs, (std::vector<std::string>{"p4", "p3", "p2", "p1"}));
        EXPECT_TRUE(Seat(4).b_win);
    } while (std::ranges::next_permutation(order).found);
}

// Their messages have waited, and arrive before the first frame.
TEST_F(MatchTest, PlayersDropOutInOrderWhileThisGameStandsStill) {
    Begin();
    double room = 116;
    Match().a_clock = [&room] { return room; };
    Match().Start(100, "room");
    room += 6;
    Match().ReceiveFinish({.ID = "p3", .b_win = false, .f_time = 13});
    Match().ReceiveFinish({.ID = "p2", .b_win = false, .f_time = 15});
    EXPECT_EQ(Seat(3).i_place, 4);
    EXPECT_EQ(Seat(2).i_place, 3);
    Match().ReceiveFinish({.ID = "p1", .b_win = false, .f_time = 16});  // told by the server
    EXPECT_EQ(Game().m_state, GameState::GameOver_MP);
    Match().a_clock = {};
}

TEST_F(MatchTest, OnlyPublicMatchesAreRewardedOnce) {
    DailyRewardController& daily = SceneObject::Make("Daily").Add<DailyRewardController>();
    Player().UnlockChar(Chars::tolvaro);
    for (const bool isPrivate : {true, false}) {
        Begin();
        Match().b_private = isPrivate;
        daily.b_cachedFirstWin = true;
        for (const char* uID : {"p2", "p3", "p4"}) Match().ReceiveFinish({.ID = uID, .b_win = false, .f_time = 1});
        Match().CalculateResult();
        Match().CalculateResult();
        EXPECT_EQ(Match().resultData.i_selfPlace, 1);
        EXPECT_EQ(Player().i_mpCoins, isPrivate ? 0 : 1250);
    }
    EXPECT_EQ(Match().resultData.f_exp_gain_org, 4);
    EXPECT_FLOAT_EQ(Match().resultData.f_charExp_gain_ad, 650);
}

// p2's line stalls: the news that they dropped out first arrive after the local player's result.
TEST_F(MatchTest, APlaceThatRisesIsPaidLikeTheSameOneKnownAtOnce) {
    Player().UnlockChar(Chars::tolvaro);
    Begin();
    for (const char* uID : {"p3", "p4"}) Match().ReceiveFinish({.ID = uID, .b_win = false, .f_time = 1});
    SetTime(5);
    Match().SendFinish("p1", false);
    Match().CalculateResult();
    EXPECT_EQ(Match().resultData.i_selfPlace, 2);
    const int before = Player().i_mpCoins;
    EXPECT_FALSE(Match().HasPlaceImproved());
    Match().ReceiveFinish({.ID = "p2", .b_win = false, .f_time = 2});
    ASSERT_TRUE(Match().HasPlaceImproved());
    Match().CalculateResult();
    EXPECT_FALSE(Match().HasPlaceImproved());
    EXPECT_EQ(Match().resultData.i_selfPlace, 1);
    EXPECT_GT(Match().resultData.i_coin_gain_ad, before);
    EXPECT_EQ(Player().i_mpCoins, Match().resultData.i_coin_gain_ad);
    EXPECT_EQ(Match().resultData.i_orgCoin, 0);
    EXPECT_EQ(Match().resultData.f_exp_gain_org, 4);
}

// p2's line fails for good. Then either their board had already ended, or they return and play on.
TEST_F(MatchTest, WhoIsAwayCantBeatThoseWhoAreThereUnlessTheyReturnInTime) {
    for (const bool returns : {false, true}) {
        Begin();
        Match().a_isOutOfReach = [](const std::string& uID) { return uID == "p2"; };
        SetTime(20);
        Match().ReceiveGhostData("p2", {.t = 20, .index = 2, .ev = {}, .sync = {}});
        for (const char* uID : {"p3", "p4"}) Match().ReceiveFinish({.ID = uID, .b_win = false, .f_time = 15});
        SetTime(22);
        Match().SendFinish("p1", false);
        Match().SetDisconnected("p2", true);
        Frames(9 * 60);
        EXPECT_FALSE(Match().b_finished);
        EXPECT_EQ(Seat(1).i_place, 2);
        Match().SetDisconnected("p2", !returns);
        Frames(2 * 60);
        EXPECT_EQ(Match().b_finished, !returns);
        EXPECT_EQ(Seat(1).i_place, returns ? 2 : 1);
        EXPECT_EQ(Seat(1).b_win, !returns);
        EXPECT_EQ(Seat(2).f_finish, 20);
        Match().a_isOutOfReach = {};
    }
}

// p1 is out. If p2 isn't, they are away, and may return. The server refuses their end while others play.
TEST_F(MatchTest, FriendsWaitForEachOtherButNotForComputerPlayers) {
    Match().b_private = true;
    const std::tuple<bool, int, std::string> CASES[]{{false, 0, "p3out p4won "}, {true, 9, "p3out p4out p2out "}};
    for (const auto& [isAway, seconds, ends] : CASES) {
        Begin();
        Seat(3).b_AI = Seat(4).b_AI = true;
        Match().a_isOutOfReach = [](const std::string& uID) { return uID == "p2"; };
        isAway ? Match().SetDisconnected("p2", true) : Match().ReceiveFinish({.ID = "p2", .b_win = false, .f_time = 0});
        Frames(1);
        EXPECT_FALSE(Match().b_finished);
        Match().SendFinish("p1", false);
        Frames(seconds * 60);
        EXPECT_FALSE(Match().b_finished);
        TakeSent();
        Frames(2 * 60);
        EXPECT_TRUE(Match().b_finished);
        EXPECT_TRUE(TakeSent().ends_with(ends));
        Match().a_isOutOfReach = {};
    }
    Match().b_private = false;
}

// p2's line has failed, p3 still plays, and p4 has dropped out first. Nobody else learns of it.
TEST_F(MatchTest, WhoLeavesHasBeatenThoseWhoWereAwayBefore) {
    const struct {
        bool isSilent, isGivenUp, isComputer;
        float heard;
        int place;
    } CASES[]{{true, false, false, 20, 2},
              {false, true, false, 20, 2},
              {false, false, false, 20, 3},
              {true, false, true, 20, 3},
              {true, false, false, 23, 3}};
    for (const auto& [isSilent, isGivenUp, isComputer, heard, place] : CASES) {
        Begin();
        Match().a_isOutOfReach = [isSilent](const std::string& uID) { return isSilent && uID == "p2"; };
        b_isHost = isComputer;
        Match().ReceiveFinish({.ID = "p4", .b_win = false, .f_time = 1});
        SetTime(22);
        Match().SendFinish("p1", false);
        Match().CalculateResult();
        EXPECT_EQ(Seat(1).i_place, 3);
        Seat(2).b_AI = isComputer;
        Seat(2).b_disconnected = isGivenUp;
        Seat(2).f_finish = heard;
        TakeSent();
        Match().StopWaiting();
        EXPECT_EQ(Seat(1).i_place, place) << isSilent << isGivenUp << isComputer << heard;
        EXPECT_EQ(Match().HasPlaceImproved(), place < 3);
        EXPECT_EQ(TakeSent(), "");
        Match().a_isOutOfReach = {};
        b_isHost = true;
    }
}

TEST_F(MatchTest, YsoldesBoardIsWideOnAllClients) {
    Begin({"c5", "c5", "c7", "c5"});
    EXPECT_EQ(BoardOf("p3").size_x, 5);
    PlayerState other = Seat(2);
    other.s_cID = Chars::ysolde;  // chosen in the lobby
    Match().UpdatePlayer(other);
    EXPECT_EQ(BoardOf("p2").size_x, 5);
}

TEST_F(MatchTest, ReconnectingRestoresTheWholeMatch) {
    Begin({"c7", "c7", "c5", "c5"});
    SetBoard("p1", "1 2 3 4 5 / . . . . 6 / . . . . 7 / . . . . s8 / . . . . 9");
    SetBoard("p2", ". . . . 5 / . . . . 4 / . . . . . / . . . . B / 1 . . . .");
    Match().AddOrUpdateBomb(7, 12, 3);
    Seat(3).b_finished = true;
    Seat(3).i_place = 3;
    Seat(1).i_mirelle_charge = 5;
    const std::string own = BoardText::Write(Board()), other = BoardText::Write(BoardOf("p2"));
    const NetMessage_SRV_REJOIN message = Match().GetRejoinMsg();

    ResultData places;
    Match().UpdateResultDataPlaces(places);
    Match().Reset(false);
    Match().UpdateResultDataPlaces(places);
    EXPECT_EQ(places.l_IDs, (std::vector<std::string>{"", "", "p3", ""})) << "the ranking stays as it was";
    Game().LeaveMultiplayer();
    EXPECT_TRUE(Match().b_inProgress);
    Match().s_selfID = "p1";
    b_isHost = false;
    Game().Rejoin_Survival("room", message);
    EXPECT_EQ(BoardText::Write(Board()), own);
    EXPECT_EQ(BoardText::Write(BoardOf("p2")), other);
    EXPECT_EQ(Match().GetBombByID(7)->f_timer, 12);
    EXPECT_TRUE(Seat(3).b_finished);
    EXPECT_EQ(Seat(1).i_mirelle_charge, 5);
    EXPECT_EQ(Game().m_state, GameState::Playing);
}

TEST_F(MatchTest, ARematchBeginsOnEmptyBoards) {
    Begin();
    Match().AddOrUpdateBomb(7, 12, 3);
    for (const char* uID : {"p2", "p3", "p4"}) Match().ReceiveFinish({.ID = uID, .b_win = false, .f_time = 1});
    EXPECT_TRUE(Match().b_finished);
    Match().Restart();
    Game().Play_Survival(Match().Clock(), {}, true, "room");
    EXPECT_EQ(Game().m_state, GameState::Playing);
    EXPECT_EQ(Match().GetUnfinishedPlayers(), 4);
    EXPECT_EQ(Board().GetFilledCount(), 2);
    EXPECT_TRUE(Match().room.l_bombs.empty());
    EXPECT_FALSE(Game().AllowInput());
}

}  // namespace
