#include "engine/data/Json.h"
#include "game/records/RejoinMessage.h"
#include "game/rules/GameUtilsBase.h"
#include "game/rules/GhostData.h"
#include "game/rules/MatchPlayers.h"
#include "tests/server/support/Certificate.h"
#include "tests/server/support/DatabaseTest.h"
#include "tests/server/support/Health.h"
#include "tests/server/support/Player.h"
#include "tests/server/support/ServerProcess.h"
#include "tests/server/support/TrialClock.h"

#include <signal.h>

#include <fstream>

namespace {

class RoomsTest : public DatabaseTest {
protected:
    // Connects and enters the room. The first player creates it.
    void Enter(Player& player, const ServerProcess& server, const std::string& room, bool isFirst = false) {
        player.Connect(server.Rooms());
        ASSERT_TRUE(WaitUntil([&] { return player.m_client.IsReady(); }));
        isFirst ? player.m_client.Create(room, true) : player.m_client.Join(room);
        ASSERT_TRUE(WaitUntil([&] { return player.m_client.IsInRoom(); }));
        player.l_log.clear();
    }
    // The first player begins a match, as games do: everybody has told their character, and the first one the seats.
    static bool Begin(std::vector<Player>& players, const MatchPlayers::Seats& seats) {
        for (const auto& [seat, user] : seats) {
            const auto own =
                std::ranges::find_if(players, [&](const Player& player) { return player.m_client.UserID() == user; });
            (own == players.end() ? players.front() : *own).m_client.Set(user, Player::Record(user));
        }
        RoomClient& host = players.front().m_client;
        if (!WaitUntil([&] { return host.Properties().size() == seats.size(); })) return false;
        host.Set("player_entries", MatchPlayers::WriteSeats(seats));
        host.Send(8, 239, "time");
        const auto hasBegun = [&](const Player& player) {
            return &player == &players.front() || player.HasHeard("8/239");
        };
        if (!WaitUntil([&] { return std::ranges::all_of(players, hasBegun); })) return false;
        players[1].m_client.Send(0, 0, "begun", host.PlayerNumber());  // the last that the host receives
        if (!WaitUntil([&] { return players.front().HasHeard("0/0 begun"); })) return false;
        for (Player& player : players) player.l_log.clear();
        return true;
    }
    // Waits until all servers know that random players may enter the room.
    static bool WaitUntilListed(Player& player, const std::string& room) {
        constexpr int MAX_ATTEMPTS = 100;
        for (int attempt = 0; attempt < MAX_ATTEMPTS; ++attempt) {
            std::optional<std::vector<RoomInfo>> listed;
            player.m_client.List("", [&](std::vector<RoomInfo> rooms) { listed = std::move(rooms); });
            if (!WaitUntil([&] { return listed.has_value(); })) return false;
            if (std::ranges::find(*listed, room, &RoomInfo::s_name) != listed->end()) return true;
            PollFor(0.1);  // stays below the rate limit
        }
        return false;
    }
};

TEST_P(RoomsTest, NewPlayersReceiveAllPropertiesBeforeAnyEvent) {
    ServerProcess server(s_database, m_folder);
    Player host, guest;
    Enter(host, server, "00007", true);
    host.m_client.Set("Open", true);
    host.m_client.Set("playerList", "text");
    EXPECT_EQ(host.TakeLog(), "");  // never within the call
    RoomClient::RunCallbacks();
    EXPECT_EQ(host.TakeLog(), "set Open=yes,playerList=text");
    bool isStored = false;
    host.m_client.Count([&isStored](int, int) { isStored = true; });  // the server answers after it has read both
    ASSERT_TRUE(WaitUntil([&isStored] { return isStored; }));

    host.a_told = [&](const std::string& what) {
        if (what == "+2") host.m_client.Send(0, 0, "hello");
    };
    guest.Connect(server.Rooms());
    ASSERT_TRUE(WaitUntil([&] { return guest.m_client.IsReady(); }));
    guest.m_client.Join("00007");
    ASSERT_TRUE(WaitUntil([&] { return guest.l_log.size() >= 4; }));
    EXPECT_EQ(guest.TakeLog(), "ready | joined | set Open=yes,playerList=text | 0/0 hello from 1");
    EXPECT_EQ(host.TakeLog(), "+2");  // senders don't receive their own events
}

TEST_P(RoomsTest, RefusesTheFifthOtherVersionsTakenAndUnknownNames) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(4);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "full", i == 0);
    ASSERT_TRUE(WaitForAll(players));

    Player late, other;
    late.Connect(server.Rooms());
    other.Connect(server.Rooms(), "2");
    ASSERT_TRUE(WaitUntil([&] { return late.m_client.IsReady() && other.m_client.IsReady(); }));
    late.m_client.Join("full");
    other.m_client.Join("full");
    ASSERT_TRUE(WaitUntil([&] { return late.m_client.IsReady() && other.m_client.IsReady(); }));
    EXPECT_EQ(late.TakeLog(), "ready | join: full");
    EXPECT_EQ(other.TakeLog(), "ready | join: none");

    late.m_client.Create("full", true);
    ASSERT_TRUE(WaitUntil([&] { return late.m_client.IsReady(); }));
    EXPECT_EQ(late.TakeLog(), "create: taken");
    other.m_client.Create("full", true);  // names are separate for each version of the game
    ASSERT_TRUE(WaitUntil([&] { return other.m_client.IsInRoom(); }));
}

TEST_P(RoomsTest, TheNextMasterIsNamedBeforeTheLeaverAndAKickedOneIsReadyAgain) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(3);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
    ASSERT_TRUE(WaitForAll(players));
    players[0].m_client.Leave();
    EXPECT_FALSE(players[0].m_client.IsReady());
    ASSERT_TRUE(WaitUntil([&] { return players[2].l_log.size() >= 2 && players[0].m_client.IsReady(); }));
    EXPECT_EQ(players[0].TakeLog(), "+2 | +3 | left | ready");
    EXPECT_EQ(players[2].TakeLog(), "master 2 | -1");

    players[1].m_client.Kick(3);
    ASSERT_TRUE(WaitUntil([&] { return players[2].m_client.IsReady(); }));
    EXPECT_EQ(players[2].TakeLog(), "left | ready");
    EXPECT_FALSE(players[2].m_client.Send(0, 0, "x"));
}

TEST_P(RoomsTest, ConcurrentWritesEndWithTheSameValue) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(3);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
    ASSERT_TRUE(WaitForAll(players));
    const std::string key = players[1].m_client.UserID();  // what the master writes there is taken back
    std::map<std::string, int> done;                       // number of players who know that a player has finished
    for (Player& player : players) player.a_told = [&done](const std::string& what) { ++done[what]; };
    for (int i = 0; i < 100; ++i) {  // stays below the rate limit
        players[0].m_client.Set(key, Player::Record(key, fmt::format("a{}", i)));
        players[1].m_client.Set(key, Player::Record(key, fmt::format("b{}", i)));
        if (i % 7 == 0) RoomClient::RunCallbacks();
    }
    players[0].m_client.Send(0, 0, "done");
    players[1].m_client.Send(0, 0, "done");
    ASSERT_TRUE(WaitUntil([&] { return done["0/0 done from 1"] == 2 && done["0/0 done from 2"] == 2; }));
    players[2].m_client.Send(0, 0, "done");  // the others have then received all writes, too
    ASSERT_TRUE(WaitUntil([&] { return done["0/0 done from 3"] == 2; }));
    const std::string end = Player::Write(players[2].m_client.Properties());
    EXPECT_NE(end.find(R"("b99")"), std::string::npos) << end;
    EXPECT_EQ(Player::Write(players[0].m_client.Properties()), end);
    EXPECT_EQ(Player::Write(players[1].m_client.Properties()), end);
}

TEST_P(RoomsTest, ForbiddenChangesAreNotForwardedAndReverted) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(3);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
    ASSERT_TRUE(WaitForAll(players));
    ASSERT_TRUE(Begin(players, {{1, players[0].m_client.UserID()}, {2, players[1].m_client.UserID()}, {3, "ai_0"}}));
    const RoomProperties before = players[1].m_client.Properties();

    const std::string_view finish = "\x02\0\0\0\0\1", first = "\x01\0\0\0\0\1", computer = "\x03\0\0\0\0\1";
    const auto whole = [](std::string_view text) { return std::string_view(text.data(), 6); };
    players[1].m_client.Set("player_entries", "[]");
    EXPECT_EQ(players[1].m_client.Properties().at("player_entries"), RoomValue("[]"));
    EXPECT_FALSE(players[1].m_client.Set("deleted", {}));
    players[1].m_client.Send(8, 239, "\1\1\1\1");        // only the master may start a match
    players[1].m_client.Send(11, 242, whole(first));     // another player's seat
    players[1].m_client.Send(11, 242, whole(computer));  // a computer opponent's seat, which only the master may report
    players[1].m_client.Send(11, 242, "\2");             // a truncated record
    players[1].m_client.Send(15, 0, players[0].m_client.UserID());
    players[1].m_client.Send(0, 0, std::string(5000, 'x'));  // a text that is too long
    players[1].m_client.Send(11, 242, whole(finish));
    ASSERT_TRUE(WaitUntil([&] { return !players[2].l_log.empty(); }));
    players[0].m_client.Send(11, 242, whole(computer));
    ASSERT_TRUE(WaitUntil([&] { return players[2].l_log.size() == 2; }));
    EXPECT_TRUE(WaitUntil([&] { return players[1].m_client.Properties() == before; }));
    EXPECT_EQ(players[2].l_log[0].substr(0, 6), "11/242");
    EXPECT_EQ(players[2].l_log[0].back(), '2');
    EXPECT_EQ(players[2].l_log[1].back(), '1');
    EXPECT_EQ(players[2].l_log.size(), 2u);
    EXPECT_EQ(server.CountInLog("not allowed"), 5) << "repeated lines are counted instead of logged";
}

// A modified game throws a stone on every cell in the first second.
TEST_P(RoomsTest, WhatTheRulesCantHaveLedToIsDroppedAndTheMatchGoesOn) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
    ASSERT_TRUE(WaitForAll(players));
    ASSERT_TRUE(Begin(players, {{1, players[0].m_client.UserID()}, {2, players[1].m_client.UserID()}}));
    for (char cell = 0; cell < 30; ++cell) {
        const std::string record{0, 0, 0, 0, 2, 1, 0, 0, static_cast<char>(cell % 4), static_cast<char>(cell / 4 % 4),
                                 5, 2, 0};
        players[1].m_client.Send(9, 240, record);
    }
    players[1].m_client.Send(0, 0, "still here");
    ASSERT_TRUE(WaitUntil([&] { return !players[0].l_log.empty(); }));
    EXPECT_EQ(players[0].TakeLog(), "0/0 still here from 2");
    EXPECT_EQ(server.CountInLog("impossible by now"), 1);
}

// The host only tells when it has let go of the player's board. It can neither refuse nor lie.
TEST_P(RoomsTest, TheServerTellsTheMatchToPlayersWhoReturn) {
    const ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
    ASSERT_TRUE(WaitForAll(players));
    RoomClient &host = players[0].m_client, &guest = players[1].m_client;
    ASSERT_TRUE(Begin(players, {{1, host.UserID()}, {2, guest.UserID()}}));
    const auto hears = [&](const std::string& what) { return WaitUntil([&] { return players[1].HasHeard(what); }); };
    GhostData tile;
    tile.index = 1;
    tile.ev.emplace().cr.emplace().l_creates.emplace_back().Init("1", 2, 3, 1, CreateType::Normal, 0);
    std::string record;
    tile.Serialize(record);
    host.Send(1, 238, record);
    ASSERT_TRUE(hears("1/238"));

    for (const bool isLying : {false, true}) {
        guest.Disconnect();
        ASSERT_TRUE(WaitUntil([&] { return host.Players().size() == 1 && !guest.IsConnected(); }));
        players[1].Connect(server.Rooms());
        ASSERT_TRUE(WaitUntil([&] { return guest.IsReady(); }));
        guest.Return("room");
        ASSERT_TRUE(WaitUntil([&] { return host.Players().size() == 2; }));
        if (isLying) host.Send(13, 0, R"({"l_players":[]})", guest.PlayerNumber());
        ASSERT_TRUE(hears("13/0"));
        const std::string told = players[1].l_log.back().substr(5);
        NetMessage_SRV_REJOIN match;
        GhostIDSync board;
        ASSERT_TRUE(Json::Read(told.substr(0, told.rfind(" from 1")), match)) << told;
        ASSERT_TRUE(match.l_players.size() == 2 && board.Deserialize(match.l_sync.front()));
        EXPECT_EQ(board.sync.lvls[static_cast<size_t>(GameUtilsBase::Tile2Int(2, 3))], 1);
    }
}

// Whatever a modified game writes about its players: either all games and the server understand the same, or nobody
// receives it.
TEST_P(RoomsTest, ForgedRecordsAreRefusedOrUnderstoodByAll) {
    const ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
    ASSERT_TRUE(WaitForAll(players));
    RoomClient &host = players[0].m_client, &guest = players[1].m_client;
    const std::string own = guest.UserID(), other = host.UserID(), record = Player::Record(own);
    const auto with = [&record](const std::string& more) { return record.substr(0, record.size() - 1) + more + "}"; };
    const std::string seats = MatchPlayers::WriteSeats({{1, other}, {2, own}});
    const struct {
        RoomClient& writer;
        std::string key, text;
        const char* received;  // a part of it; null: refused
    } CASES[]{
        {guest, own, "x", nullptr},
        {guest, own, "{}", nullptr},
        {guest, own, Player::Record(other), nullptr},
        {guest, own, with(R"(,"i_cLvl":15)"), nullptr},
        {guest, own, with(R"(,"i_cLvl":"2")"), nullptr},
        {guest, own, with(R"(,"i_cLvl":2,"i_cLvl":3)"), R"("i_cLvl":3)"},
        {guest, own, "/**/" + with(R"(,"i_cLvl":2)"), R"("i_cLvl":2)"},
        {guest, own, with(R"(,"b_AI":true,"b_disconnected":true)"), R"("b_disconnected":false,"b_AI":false)"},
        {guest, own, Player::Record(own, "Bob", "c9"), nullptr},
        {guest, other, Player::Record(other), nullptr},
        {host, own, Player::Record(own, "Bob", "c7"), nullptr},
        {host, "ai_0", R"({"s_uID":"ai_0","s_cID":"c2"})", R"("b_AI":true)"},
        {host, "player_entries", "/**/" + seats, "[{"},
        {host, "player_entries", R"([{"i_ID":1,"s_uID":"a"},{"i_ID":1,"s_uID":"b"}])", nullptr},
        {host, "player_entries", R"([{"i_ID":1,"s_uID":"a"},{"i_ID":2,"s_uID":"a"}])", nullptr},
        {host, "player_entries", R"([{"i_ID":5,"s_uID":"a"}])", nullptr},
        {guest, own, with(R"(,"i_index":1)"), R"("i_index":2)"},
        {guest, own, with(R"(,"b_win":true,"b_finished":true)"), R"("b_win":false,"b_finished":false)"},
    };
    for (const auto& [writer, key, text, received] : CASES) {
        SCOPED_TRACE(text);
        Player &reader = players[&writer == &host ? 1 : 0], &teller = players[&writer == &host ? 0 : 1];
        reader.l_log.clear();
        writer.Set(key, text);
        writer.Send(0, 0, "end");
        ASSERT_TRUE(WaitUntil([&] { return !reader.l_log.empty() && reader.l_log.back().starts_with("0/0 end"); }));
        ASSERT_EQ(reader.l_log.size(), received ? 2u : 1u) << reader.l_log.front();
        reader.m_client.Send(0, 0, "seen");  // the writer has then received the server's answers, too
        ASSERT_TRUE(WaitUntil([&] { return teller.HasHeard("0/0 seen"); }));
        if (!received) continue;
        EXPECT_TRUE(reader.l_log.front().starts_with("set " + key + "=" + (key == "player_entries" ? "[" : "{")));
        EXPECT_NE(reader.l_log.front().find(received), std::string::npos) << reader.l_log.front();
    }
}

// A modified host removes a guest from a running match in every way that commands and properties offer.
TEST_P(RoomsTest, NobodyLosesTheirPlaceInAMatch) {
    constexpr int GUEST = 2;
    const ServerProcess server(s_database, m_folder);
    std::vector<Player> players(3);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
    ASSERT_TRUE(WaitForAll(players));
    RoomClient &host = players[0].m_client, &guest = players[1].m_client;
    const auto seats = [&](const std::string& second) {
        return MatchPlayers::WriteSeats({{1, host.UserID()}, {2, second}});
    };
    ASSERT_TRUE(Begin(players, {{1, host.UserID()}, {2, guest.UserID()}}));
    const auto hears = [&](const char* what) { return WaitUntil([&] { return players[2].HasHeard(what); }); };

    host.Set(host.UserID(), Player::Record(host.UserID(), "Ann", "c7"));
    host.Send(0, 0, "plays on");
    ASSERT_TRUE(hears("0/0 plays on"));
    EXPECT_EQ(server.CountInLog("not allowed"), 1) << "their own character";

    host.Kick(GUEST);
    host.Set("player_entries", seats("ai_0"));
    host.Set(guest.UserID(), Player::Record(guest.UserID(), "Ann", "c7"));
    host.Set(guest.UserID(), fmt::format(R"({{"s_uID":"{}","s_cID":"c1","b_AI":true}})", guest.UserID()));
    host.Send(8, 239, "late");                            // another start
    host.Send(0, 0, R"(/**/{"host_ghost_syncs":[{}]})");  // forged boards
    host.Set("player_entries", seats(guest.UserID()));    // the same: allowed
    host.Send(0, 0, "end");
    ASSERT_TRUE(hears("0/0 end"));
    EXPECT_TRUE(WaitUntil([&] { return players[2].m_client.Properties() == host.Properties(); })) << "taken back";
    players[2].l_log.clear();
    guest.Send(11, 242, std::string{2, 0, 0, 0, 0, 0});
    EXPECT_TRUE(hears("11/242"));
    EXPECT_TRUE(guest.IsInRoom());
    EXPECT_EQ(server.CountInLog("not allowed"), 3) << "the kick, the properties and the boards";
}

// Neither swiping nor falling stones are told: the server plays them, until the board is full.
TEST_P(RoomsTest, WhatPlayersLeaveOutHappensAnyway) {
    TrialClock clock(m_folder);
    const ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
    ASSERT_TRUE(WaitForAll(players));
    ASSERT_TRUE(Begin(players, {{2, players[1].m_client.UserID()}}));
    clock.Set(20);
    PollFor(1.5);
    EXPECT_EQ(players[0].TakeLog(), "");
    players[1].l_log.clear();
    clock.Set(30);
    ASSERT_TRUE(WaitUntil([&] { return !players[1].l_log.empty(); }));
    EXPECT_TRUE(players[1].l_log.back().starts_with("1/238")) << players[1].TakeLog();
    EXPECT_EQ(players[0].TakeLog(), "");
    clock.Set(100);
    ASSERT_TRUE(WaitUntil([&] { return !players[0].l_log.empty(); }));
    EXPECT_TRUE(players[0].l_log.back().starts_with("11/242")) << players[0].TakeLog();
}

TEST_P(RoomsTest, ThreeServersActAsOneUntilOneDies) {
    std::vector<std::unique_ptr<ServerProcess>> servers;
    for (int i = 0; i < 3; ++i) servers.push_back(std::make_unique<ServerProcess>(s_database, m_folder));
    Player host, byName, atRandom;
    Enter(host, *servers[0], "00042", true);
    host.m_client.Set("Open", true);
    Enter(byName, *servers[1], "00042");
    atRandom.Connect(servers[2]->Rooms());
    ASSERT_TRUE(WaitUntil([&] { return atRandom.m_client.IsReady(); }));
    ASSERT_TRUE(WaitUntilListed(atRandom, "00042"));
    atRandom.m_client.JoinRandom();
    ASSERT_TRUE(WaitUntil([&] { return atRandom.m_client.IsInRoom() && byName.m_client.Players().size() == 3; }));
    EXPECT_EQ(atRandom.TakeLog(), "ready | joined | set Open=yes");
    EXPECT_EQ(byName.TakeLog(), "+3");

    servers[0]->Kill();
    ASSERT_TRUE(WaitUntil([&] { return !host.m_client.IsConnected() && !byName.m_client.IsConnected(); }));
    PollFor(0.1);
    EXPECT_EQ(byName.TakeLog(), "disconnected");
    byName.Connect(servers[1]->Rooms());
    ASSERT_TRUE(WaitUntil([&] { return byName.m_client.IsReady(); }));
    byName.m_client.Create("00042", false);
    ASSERT_TRUE(WaitUntil([&] { return byName.m_client.IsReady(); }));
    EXPECT_EQ(byName.TakeLog(), "ready | create: taken");
    // The others notice the missing signs of life after 15 s. More frequent attempts would meet the rate limit.
    for (int attempt = 0; attempt < 8 && !byName.m_client.IsInRoom(); ++attempt) {
        PollFor(5);
        byName.m_client.Create("00042", false);
        ASSERT_TRUE(WaitUntil([&] { return byName.m_client.IsInRoom() || byName.m_client.IsReady(); }));
    }
    EXPECT_TRUE(byName.m_client.IsInRoom()) << byName.TakeLog();
}

TEST_P(RoomsTest, ReconnectingKeepsTheUserIDAndTheRoomsTime) {
    constexpr double ROOM_SECONDS = 1000;  // far more than clients can err on a busy machine
    TrialClock clock(m_folder);
    ServerProcess server(s_database, m_folder);
    Player host, guest;
    Enter(host, server, "room", true);
    Enter(guest, server, "room");
    ASSERT_TRUE(WaitUntil([&] { return host.m_client.Players().size() == 2; }));
    const std::string user = guest.m_client.UserID();
    host.l_log.clear();
    guest.m_client.Disconnect();
    ASSERT_TRUE(WaitUntil([&] { return !guest.m_client.IsConnected() && !host.l_log.empty(); }));
    EXPECT_LT(guest.m_client.Clock(), ROOM_SECONDS);
    clock.Set(ROOM_SECONDS);
    Enter(guest, server, "room");
    ASSERT_TRUE(WaitUntil([&] { return host.l_log.size() >= 2; }));
    EXPECT_EQ(guest.m_client.UserID(), user);
    EXPECT_EQ(guest.m_client.PlayerNumber(), 3);
    EXPECT_EQ(host.TakeLog(), "-2 | +3");
    EXPECT_GE(guest.m_client.Clock(), ROOM_SECONDS);
    EXPECT_LT(guest.m_client.Clock(), ROOM_SECONDS + 200);
}

TEST_P(RoomsTest, AClosedRoomAcceptsOnlyPlayersWhoReturn) {
    ServerProcess server(s_database, m_folder), second(s_database, m_folder);
    Player host, guest, stranger;
    Enter(host, server, "room", true);
    Enter(guest, server, "room");
    ASSERT_TRUE(WaitUntil([&] { return host.m_client.Players().size() == 2; }));
    host.m_client.Set("Open", false);
    ASSERT_TRUE(WaitUntil([&] { return guest.m_client.Properties().contains("Open"); }));
    guest.m_client.Disconnect();
    ASSERT_TRUE(WaitUntil([&] { return !guest.m_client.IsConnected() && host.m_client.Players().size() == 1; }));
    host.l_log.clear();

    for (const ServerProcess* entrance : {&server, &second}) {
        guest.Connect(entrance->Rooms());
        stranger.Connect(entrance->Rooms());
        ASSERT_TRUE(WaitUntil([&] { return guest.m_client.IsReady() && stranger.m_client.IsReady(); }));
        guest.l_log.clear(), stranger.l_log.clear();
        guest.m_client.Join("room");
        stranger.m_client.Return("room");
        ASSERT_TRUE(WaitUntil([&] { return guest.m_client.IsReady() && stranger.m_client.IsReady(); }));
        EXPECT_EQ(guest.TakeLog(), "join: none");
        EXPECT_EQ(stranger.TakeLog(), "join: none");
        EXPECT_EQ(host.TakeLog(), "") << "nobody in the room notices an attempt";
        guest.m_client.Return("room");
        ASSERT_TRUE(WaitUntil([&] { return host.m_client.Players().size() == 2; }));
        guest.m_client.Disconnect();
        stranger.m_client.Disconnect();
        ASSERT_TRUE(WaitUntil([&] {
            return host.m_client.Players().size() == 1 && !guest.m_client.IsConnected() &&
                   !stranger.m_client.IsConnected();
        }));
        host.l_log.clear();
    }
}

// All lose their connections at once, for example because the server's own line fails.
TEST_P(RoomsTest, TheRoomOfAMatchWaitsForPlayersWhoHaventLeft) {
    const ServerProcess server(s_database, m_folder);
    const struct {
        bool isRunning;
        const char* leaving;  // by choice, in this order; the others lose their connections
        const char* told;     // the first player's return
    } CASES[]{{true, "", "joined"}, {true, "2", "joined"}, {true, "12", "join: none"}, {false, "", "join: none"}};
    for (const auto& [isRunning, leaving, told] : CASES) {
        SCOPED_TRACE(fmt::format("{} {}", isRunning, leaving));
        std::vector<Player> players(2);
        for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
        ASSERT_TRUE(WaitForAll(players));
        if (isRunning) players[0].m_client.Send(8, 239, "\1\1\1\1");  // the start of the match
        ASSERT_TRUE(WaitUntil([&] { return !isRunning || !players[1].l_log.empty(); }));
        for (const char number : std::string_view(leaving)) players[static_cast<size_t>(number - '1')].m_client.Leave();
        for (Player& player : players) player.m_client.Disconnect();
        ASSERT_TRUE(WaitUntil([&] {
            return std::ranges::none_of(players, [](const Player& player) { return player.m_client.IsConnected(); });
        }));
        ASSERT_TRUE(WaitUntil([&] { return HasPlayers(server, 0); }));
        Player& first = players[0];
        first.Connect(server.Rooms());
        ASSERT_TRUE(WaitUntil([&] { return first.m_client.IsReady(); }));
        first.l_log.clear();
        first.m_client.Return("room");
        ASSERT_TRUE(WaitUntil([&] { return !first.l_log.empty(); }));
        EXPECT_EQ(first.l_log.front(), told);
        EXPECT_EQ(first.m_client.IsMaster(), first.m_client.IsInRoom());
        EXPECT_EQ(first.m_client.IsOutOfReach(players[1].m_client.UserID()),
                  first.m_client.IsInRoom() && *leaving == 0);
        first.m_client.Leave();
        ASSERT_TRUE(WaitUntil([&] { return first.m_client.IsReady(); }));
        players[1].Connect(server.Rooms());  // the room may still wait for this player
        ASSERT_TRUE(WaitUntil([&] { return players[1].m_client.IsReady(); }));
        players[1].m_client.Return("room");
        ASSERT_TRUE(WaitUntil([&] { return players[1].l_log.size() > 2; }));
        players[1].m_client.Leave();
        ASSERT_TRUE(WaitUntil([&] { return players[1].m_client.IsReady(); }));
    }
}

TEST_P(RoomsTest, RandomPlayersWhoAskAtTheSameTimeMeet) {
    const ServerProcess server(s_database, m_folder);
    std::vector<Player> players(5);
    for (Player& player : players) player.Connect(server.Rooms());
    ASSERT_TRUE(WaitUntil(
        [&] { return std::ranges::all_of(players, [](const Player& player) { return player.m_client.IsReady(); }); }));
    for (int i = 0; i < 20; ++i) {  // vanish before the server has found a room
        Player gone;
        gone.Connect(server.Rooms());
        ASSERT_TRUE(WaitUntil([&] { return gone.m_client.IsReady(); }));
        gone.m_client.JoinRandom();
        gone.m_client.Disconnect();
        ASSERT_TRUE(WaitUntil([&] { return !gone.m_client.IsConnected(); }));
    }
    for (Player& player : players) player.m_client.JoinRandom();
    ASSERT_TRUE(WaitUntil(
        [&] { return std::ranges::all_of(players, [](const Player& player) { return player.m_client.IsInRoom(); }); }));
    std::map<std::string, int> rooms;
    for (const Player& player : players) ++rooms[player.m_client.RoomName()];
    EXPECT_EQ(rooms.size(), 2u) << "a room has four seats";
}

TEST_P(RoomsTest, MessagesSentBeforeLeavingArriveAndPausesTimeOut) {
    ServerProcess server(s_database, m_folder);
    std::vector<Player> players(3);
    for (size_t i = 0; i < players.size(); ++i) Enter(players[i], server, "room", i == 0);
    ASSERT_TRUE(WaitForAll(players));
    players[0].l_log.clear();
    for (int i = 0; i < 50; ++i) players[1].m_client.Send(0, 0, std::to_string(i));
    players[1].m_client.Disconnect();
    ASSERT_TRUE(WaitUntil([&] { return players[0].l_log.size() >= 51; }));
    EXPECT_EQ(players[0].l_log[49], "0/0 49 from 2");
    EXPECT_EQ(players[0].l_log[50], "-2");

    players[2].m_client.SetPaused(true, 0.3);
    players[2].m_client.SetPaused(false, 0.3);
    PollFor(0.5);
    EXPECT_TRUE(players[2].m_client.IsInRoom());
    players[2].m_client.SetPaused(true, 0.3);
    ASSERT_TRUE(WaitUntil([&] { return players[0].l_log.size() >= 52; }));
    EXPECT_EQ(players[0].l_log[51], "-3");
}

// A host could otherwise keep somebody from playing by removing them again and again.
TEST_P(RoomsTest, RandomPlayersArentSentBackToARoomThatRemovedThem) {
    const ServerProcess server(s_database, m_folder);
    Player host, guest;
    Enter(host, server, "room", true);
    host.m_client.Set("Open", true);
    guest.Connect(server.Rooms());
    ASSERT_TRUE(WaitUntil([&] { return guest.m_client.IsReady(); }));
    ASSERT_TRUE(WaitUntilListed(guest, "room"));
    guest.m_client.JoinRandom();
    ASSERT_TRUE(WaitUntil([&] { return guest.m_client.IsInRoom(); }));
    host.m_client.Kick(2);
    ASSERT_TRUE(WaitUntil([&] { return guest.m_client.IsReady(); }));
    guest.l_log.clear();
    guest.m_client.JoinRandom();
    ASSERT_TRUE(WaitUntil([&] { return guest.m_client.IsInRoom(); }));
    EXPECT_NE(guest.m_client.RoomName(), "room");
}

// While the master would be busy with them, its friends couldn't begin.
TEST_P(RoomsTest, WhoeverHasLeftARoomTooOftenIsLedElsewhereForSomeSeconds) {
    const ServerProcess server(s_database, m_folder);
    Player host, guest;
    Enter(host, server, "room", true);
    host.m_client.Set("Open", true);
    Enter(guest, server, "room");
    const auto entersAgain = [&] {
        guest.m_client.Leave();
        if (!WaitUntil([&] { return guest.m_client.IsReady(); })) return false;
        guest.m_client.Join("room");
        return WaitUntil([&] { return guest.m_client.IsInRoom() || guest.m_client.IsReady(); }) &&
               guest.m_client.IsInRoom();
    };
    int visits = 1;
    while (visits < 100 && entersAgain()) ++visits;
    EXPECT_LT(visits, 100);
    EXPECT_TRUE(guest.HasHeard("join: busy"));
    guest.m_client.JoinRandom();
    ASSERT_TRUE(WaitUntil([&] { return guest.m_client.IsInRoom(); }));
    EXPECT_NE(guest.m_client.RoomName(), "room");
    EXPECT_TRUE(WaitUntil([&] { return PollFor(0.5), entersAgain(); }));
}

// Others can make a master write without end. The server delays it then, but what it has to tell at last must not wait
// until all that has been passed on.
TEST_P(RoomsTest, AFloodOfWritesDoesntDelayTheNextEvent) {
    constexpr int WRITES = 3000;  // take the server two minutes
    const ServerProcess server(s_database, m_folder);
    std::vector<Player> players(2);
    for (Player& player : players) Enter(player, server, "room", &player == &players[0]);
    ASSERT_TRUE(WaitForAll(players));
    Player &host = players[0], &guest = players[1];
    for (int i = 0; i < WRITES; ++i) {
        host.m_client.Set("player_entries", i % 2 ? "[]" : R"([{"i_ID":1,"s_uID":"x"}])");
        RoomClient::RunCallbacks();
    }
    host.m_client.Set("playerList", "last");
    guest.l_log.clear();
    host.m_client.Send(0, 0, "now");
    ASSERT_TRUE(WaitUntil([&] { return guest.HasHeard("0/0 now from 1"); }));
    EXPECT_EQ(guest.m_client.Properties().at("player_entries"), RoomValue("[]")) << "all that was written before it";
    EXPECT_EQ(guest.m_client.Properties().at("playerList"), RoomValue("last"));
    EXPECT_EQ(guest.m_client.Properties(), host.m_client.Properties());
}

// Uses a self-signed certificate that is trusted only during this test.
TEST_P(RoomsTest, TlsRequiresAMatchingCertificate) {
    const Certificate certificate(m_folder);
    ServerProcess server(s_database, m_folder, certificate.Options());
    const std::string port = server.Address().substr(server.Address().rfind(':'));
    Player player, stranger, deceived;
    stranger.Connect("wss://localhost" + port + "/rooms");
    ASSERT_TRUE(WaitUntil([&] { return !stranger.m_client.IsConnected(); }));
    setenv("SSL_CERT_FILE", certificate.s_certificate.c_str(), 1);
    player.Connect("wss://localhost" + port + "/rooms");
    deceived.Connect("wss://127.0.0.1" + port + "/rooms");
    ASSERT_TRUE(WaitUntil([&] { return player.m_client.IsReady() && !deceived.m_client.IsConnected(); }));
    unsetenv("SSL_CERT_FILE");
    player.m_client.Create("", true);
    ASSERT_TRUE(WaitUntil([&] { return player.m_client.IsInRoom(); }));
}

// A renewed certificate is used for new connections; players in a room don't notice.
TEST_P(RoomsTest, RenewedCertificatesAreReadOnHangup) {
    const Certificate certificate(m_folder);
    ServerProcess server(s_database, m_folder, certificate.Options());
    const std::string address = "wss://localhost" + server.Address().substr(server.Address().rfind(':')) + "/rooms";
    const auto connect = [&address](Player& player) {
        player.Connect(address);
        return WaitUntil([&] { return player.m_client.IsReady() || !player.m_client.IsConnected(); }) &&
               player.m_client.IsReady();
    };
    const std::filesystem::path old = m_folder / "old";
    std::filesystem::copy_file(certificate.s_certificate, old);
    setenv("SSL_CERT_FILE", old.c_str(), 1);
    Player player, late;
    EXPECT_TRUE(connect(player));
    player.m_client.Create("room", true);
    ASSERT_TRUE(WaitUntil([&] { return player.m_client.IsInRoom(); }));

    std::ofstream(certificate.s_key) << "half a file";
    server.Signal(SIGHUP);
    ASSERT_TRUE(WaitUntil([&] { return server.CountInLog("the previous certificate stays in use") == 1; }));
    EXPECT_TRUE(connect(late));
    late.m_client.Disconnect();

    const Certificate renewed(m_folder);
    server.Signal(SIGHUP);
    ASSERT_TRUE(WaitUntil([&] { return server.CountInLog("is valid until") == 2; })) << server.LogText();
    Player strict, next;
    EXPECT_FALSE(connect(strict)) << "the old certificate is still in use";
    setenv("SSL_CERT_FILE", renewed.s_certificate.c_str(), 1);
    EXPECT_TRUE(connect(next));
    unsetenv("SSL_CERT_FILE");
    next.m_client.Join("room");
    EXPECT_TRUE(WaitUntil([&] { return next.m_client.IsInRoom() && player.m_client.Players().size() == 2; }));
}

TEST_P(RoomsTest, CertificatesThatWerentRenewedAreReported) {
    constexpr long DAY = 24 * 3600;
    const Certificate certificate(m_folder);
    certificate.SetPeriod(-80 * DAY, 10 * DAY);
    const ServerProcess server(s_database, m_folder, certificate.Options());
    EXPECT_EQ(server.CountInLog("warning server: the certificate " + certificate.s_certificate + " expires soon"), 1);
    certificate.SetPeriod(-91 * DAY, -DAY);
    server.Signal(SIGHUP);
    EXPECT_TRUE(WaitUntil([&] { return server.CountInLog("warning server: the certificate") == 2; }))
        << server.LogText();
    const std::string health =
        fmt::format("curl --silent --insecure https://127.0.0.1{}/health | grep -q '\"certificate\":\"expired\"'",
                    server.Address().substr(server.Address().rfind(':')));
    EXPECT_EQ(std::system(health.c_str()), 0);
}

INSTANTIATE_BOTH_DATABASES(RoomsTest);

// The master of a public room has 25 s to begin the match, whatever they do with the room. Rooms of the older transport
// have a description, and begin when their players want.
TEST(PublicRoomsTest, MastersWhoNeverBeginAreRemoved) {
    const TemporaryFolder folder;
    TrialClock clock(folder);
    const ServerProcess server("sqlite3://" + (folder / "test.db").string(), folder);
    struct Pair {
        const char *s_name, *s_about;
        Player m_host = {}, m_guest = {};
    };
    Pair closed{"closed", ""}, begun{"begun", ""}, listed{"listed", "4711/public/"};
    for (Pair* pair : {&closed, &begun, &listed}) {
        pair->m_host.Connect(server.Rooms());
        pair->m_guest.Connect(server.Rooms());
        ASSERT_TRUE(WaitUntil([&] { return pair->m_host.m_client.IsReady() && pair->m_guest.m_client.IsReady(); }));
        pair->m_host.m_client.Create(pair->s_name, true, pair->s_about);
        ASSERT_TRUE(WaitUntil([&] { return pair->m_host.m_client.IsInRoom(); }));
        pair->m_host.m_client.Set("Open", true);
        pair->m_guest.m_client.Join(pair->s_name);
        ASSERT_TRUE(WaitUntil([&] { return pair->m_guest.m_client.IsInRoom(); }));
    }
    closed.m_host.m_client.Set("Open", false);
    begun.m_host.m_client.Send(8, 239, "time", 2);
    Player stranger;
    stranger.Connect(server.Rooms());
    ASSERT_TRUE(WaitUntil([&] { return stranger.m_client.IsReady(); }));
    ASSERT_TRUE(WaitUntil([&] {
        const auto isTold = [](const Pair& pair, const char* what) {
            return std::ranges::find(pair.m_guest.l_log, what) != pair.m_guest.l_log.end();
        };
        return isTold(closed, "set Open=no") && isTold(begun, "8/239 time from 1");
    }));
    stranger.TakeLog();
    stranger.m_client.JoinRandom();
    ASSERT_TRUE(WaitUntil([&] { return stranger.m_client.IsInRoom(); }));
    EXPECT_EQ(stranger.m_client.Players().size(), 1u) << "the other rooms play already, or are chosen from a list";

    clock.Set(24);
    PollFor(2);  // the server looks every second
    EXPECT_TRUE(closed.m_host.m_client.IsMaster());
    clock.Set(26);
    ASSERT_TRUE(WaitUntil([&] { return closed.m_guest.m_client.IsMaster(); }));
    EXPECT_TRUE(WaitUntil([&] { return closed.m_host.m_client.IsReady(); }));
    EXPECT_EQ(server.CountInLog("client 127.0.0.1: removed from its room"), 1) << server.LogText();
    PollFor(2);
    EXPECT_TRUE(begun.m_host.m_client.IsMaster());
    EXPECT_TRUE(listed.m_host.m_client.IsMaster());
}

}  // namespace
