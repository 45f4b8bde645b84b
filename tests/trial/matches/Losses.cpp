// Players and connections fail during a match and its rematch.
#include "tests/trial/matches/Scenario.h"

#include <algorithm>
#include <bit>
#include <csignal>
#include <iostream>
#include <set>
#include <thread>

namespace {

using nlohmann::json;

void HostLostInLobby(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    both.ann.Kill();
    scenario.WaitUntil("Bob is alone", [&] { return both.bob.Match()["players"].size() == 1; });
    Expect(both.bob.Match()["host"] == true, "Bob is host");
    scenario.Wait(1);
    both.bob.Tap("Match/MP_Lobby/Root/Body/Fit/Side/Host/Start");
    scenario.WaitUntil("Bob plays", [&] { return both.bob.Plays(); });
}

void HostLostInCountdown(Scenario& scenario) {
    Player &ann = scenario.AddPlayer("Ann"), &bob = scenario.AddPlayer("Bob");
    scenario.OpenMultiplayer(ann);
    scenario.OpenMultiplayer(bob);
    scenario.GoToLobby(ann, Type::Public);
    scenario.GoToLobby(bob, Type::Public);
    scenario.WaitUntil("the countdown runs",
                       [&] { return ann.Game().Get(fmt::format("{}.f_readyStart", ROOM_PATH)) > 0.0; });
    ann.Kill();
    scenario.WaitUntil("Bob plays against three", [&] { return bob.Plays() && CountAI(bob.Match()) == 3; });
}

void HostLostInMatch(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    scenario.Wait(3);
    both.ann.Kill();
    scenario.WaitUntil("Bob runs all boards", [&] {
        const json match = both.bob.Match();
        return std::ranges::all_of(match["boards"], [](const json& board) { return board["runsHere"] == true; });
    });
    const std::string before = both.bob.Match()["boards"].dump();
    scenario.Wait(5);
    Expect(both.bob.Match()["boards"].dump() != before, "the match goes on");
    LoseAll(scenario, {&both.bob}, 1);
    scenario.WaitForView(both.bob, "MP_Result");
}

// The new host also leads the rematch; a computer opponent replaces the player who dropped out.
void HostLostBeforeRematch(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Player& cleo = AddFriend(scenario, both, "Cleo");
    Start(scenario, both);
    both.ann.Kill();
    scenario.WaitUntil("Bob is host", [&] { return both.bob.Match()["host"] == true; });
    LoseAll(scenario, {&both.bob, &cleo}, 4);
    VoteForRematch(scenario, {&both.bob, &cleo});
    scenario.WaitForView(cleo, "Game_mp", 5);
    scenario.WaitUntil("both play again", [&] { return both.bob.Plays() && cleo.Plays(); });
    Expect(SeatOf(cleo.Match(), "Ann") == 0 && CountAI(cleo.Match()) == 2, "without Ann: " + Names(cleo.Match()));
    for (const json& board : cleo.Match()["boards"])
        Expect(board["outOfReach"] == false, fmt::format("seat {} doesn't count as away", board["seat"].dump()));
    for (Player* player : {&both.bob, &cleo})
        player->Game().Ask(fmt::format("match lose {}", SeatOf(player->Match(), player->Name())));
    for (Player* player : {&both.bob, &cleo}) {
        const double took = scenario.WaitForView(*player, "MP_Result");
        Expect(took < 9, "nobody waits for the computer that plays for Ann");
    }
}

// Loses the connection and waits until the player has read the question whether to reconnect.
void Disconnect(Scenario& scenario, Player& player) {
    player.Game().Ask("room cut");
    scenario.WaitForView(player, "Popup");
    scenario.Wait(2);  // new questions ignore keys and taps for a moment
}

void Reconnect(Scenario& scenario, Player& player, const std::string& view) {
    player.Game().Ask("key Enter");
    scenario.WaitForView(player, view, 5);
}

// Bob is away when the rematch begins, and a computer replaces him. Then Ann loses her line, too. Both return to the
// same match.
void ReplacedFriendReturns(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    Disconnect(scenario, both.bob);
    LoseAll(scenario, {&both.ann}, 1);
    VoteForRematch(scenario, {&both.ann});
    scenario.WaitUntil("Ann plays the rematch", [&] { return both.ann.View() == "Game_mp" && both.ann.Plays(); });
    Expect(CountAI(both.ann.Match()) == 3, "without Bob: " + Names(both.ann.Match()));
    Disconnect(scenario, both.ann);
    Reconnect(scenario, both.ann, "Game_mp");
    Reconnect(scenario, both.bob, "Game_mp");
    scenario.WaitUntil("both play the same match", [&] {
        return std::ranges::all_of(std::array{&both.ann, &both.bob}, [](Player* player) {
            return player->Plays() && CountAI(player->Match()) == 2 &&
                   player->Game().Ask("room")["players"].size() == 2;
        });
    });
}

void Minimise(Scenario& scenario, Player& player, double seconds) {
    player.Game().Ask("pause");
    scenario.UseRealTime(true);  // the connection's timeout runs in real time
    scenario.Wait(seconds);
    scenario.UseRealTime(false);
    player.Game().Ask("resume");
}

// Once during the match and once during the vote on a rematch.
void MinimisedAndBack(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    scenario.Wait(2);
    Minimise(scenario, both.bob, 5);
    for (int i = 0; i < 30; ++i) {
        if (both.bob.View() != "Game_mp") throw std::runtime_error("Bob sees " + both.bob.View());
        scenario.Step();
    }
    Expect(true, "Bob returns to the same match");
    scenario.WatchBoards(true);
    scenario.Wait(10);
    scenario.WatchBoards(false);
    LoseAll(scenario, {&both.ann, &both.bob}, 1);
    scenario.WaitForViews({&both.ann, &both.bob}, "MP_Result");
    scenario.Wait(4);
    both.ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    Minimise(scenario, both.bob, 5);
    scenario.Wait(2);
    Expect(both.ann.View() == "MP_Result" && both.bob.View() == "MP_Result", "Ann has waited, and Bob may still vote");
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.WaitForViews({&both.ann, &both.bob}, "Game_mp", 5);
    scenario.WaitUntil("both play again", [&] { return both.ann.Plays() && both.bob.Plays(); });
    Expect(SeatOf(both.ann.Match(), "Bob") > 0 && CountAI(both.ann.Match()) == 2, "both play as humans");
    scenario.WatchBoards(true);
    scenario.Wait(5);
    scenario.WatchBoards(false);
}

// Against computer opponents alone, no other client keeps the room open.
void MinimisedAlone(Scenario& scenario) {
    Player& ann = scenario.AddPlayer("Ann");
    scenario.OpenMultiplayer(ann);
    scenario.GoToLobby(ann, Type::Host);
    scenario.NumberOfRoom(ann);
    scenario.WaitUntil("Ann has a seat", [&] { return ann.Match()["players"].size() == 1; });
    ann.Call(fmt::format("{}.Lobby_Start", MENUS_PATH));
    scenario.WaitUntil("Ann plays", [&] { return ann.Plays(); });
    Minimise(scenario, ann, 5);
    scenario.Wait(2);
    Expect(ann.View() == "Game_mp" && ann.Plays(), "the match goes on");
    LoseAll(scenario, {&ann}, 1);
    scenario.WaitForView(ann, "MP_Result");
    scenario.Wait(4);
    ann.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.WaitForView(ann, "Game_mp", 5);
    scenario.WaitUntil("Ann plays again", [&] { return ann.Plays(); });
}

// A player vanishes during the vote. The others wait for them, then there is no rematch.
void HostLostInVote(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    LoseAll(scenario, {&both.ann, &both.bob}, 1);
    scenario.WaitForView(both.bob, "MP_Result");
    scenario.Wait(4);
    both.ann.Kill();
    scenario.Wait(1);
    Expect(both.bob.View() == "MP_Result", "Bob still sees the ranking");
    both.bob.Tap("Match/MP_Result/Root/Body/Fit/Side/Room/Rematch");
    scenario.Wait(10);
    Expect(both.bob.View() == "MP_Result", "the room waits for Ann");
    scenario.WaitUntil("Bob is back on the title screen",
                       [&] { return both.bob.Game().Ask("board")["state"] == "Start"; });
    scenario.WaitForView(both.bob, "Popup", 3);  // tells who has left
}

// Bob loses the connection while Ann plays on. He returns to the same board.
void ComesBack(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    scenario.Wait(8);
    const std::string before = both.bob.Board(2);
    both.bob.Game().Ask("room cut");
    scenario.WaitForView(both.bob, "Popup");
    scenario.Wait(2);
    std::cout << "    Bob's board, and Ann's copy of it:\n" << before << '\n' << both.ann.Board(2) << '\n';
    both.bob.Game().Ask("key Enter");
    const double took = scenario.WaitForView(both.bob, "Game_mp", 9);
    Expect(took < 5, "reconnected in time");
    scenario.Wait(0.3);
    for (int seat = 1; seat <= 4; ++seat) {
        if (both.ann.Board(seat) == both.bob.Board(seat)) continue;
        std::cout << fmt::format("    seat {} still differs:\n{}\n{}\n", seat, both.ann.Board(seat),
                                 both.bob.Board(seat));
    }
    scenario.WatchBoards(true);
    scenario.Wait(20);
    scenario.WatchBoards(false);
}

// The host's process hangs: the connection stays open, but no messages come. The server tells Bob the match instead.
void HostIsSilent(Scenario& scenario) {
    scenario.UseRealTime(true);
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    scenario.Wait(2);
    both.bob.Game().Ask("room cut");
    scenario.WaitForView(both.bob, "Popup");
    scenario.Wait(1);
    scenario.Freeze(both.ann, true);
    both.bob.Game().Ask("key Enter");
    scenario.WaitForView(both.bob, "Game_mp", 9);
    scenario.Wait(2);
    Expect(both.bob.Plays(), "Bob plays on");
}

// Players who meet Ann's room by chance play nevertheless.
void PublicHostIsSilent(Scenario& scenario) {
    Player &ann = scenario.AddPlayer("Ann"), &bob = scenario.AddPlayer("Bob");
    scenario.UseRealTime(true);
    scenario.OpenMultiplayer(ann);
    scenario.OpenMultiplayer(bob);
    scenario.GoToLobby(ann, Type::Public);
    scenario.Freeze(ann, true);
    scenario.GoToLobby(bob, Type::Public);
    Expect(bob.Game().Ask("room")["players"].size() == 2, "Bob is in Ann's room");
    scenario.WaitUntil("Bob plays", [&] { return bob.Plays(); }, 60);
}

void RoomIsSilent(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    scenario.Wait(2);
    scenario.Server().Signal(SIGSTOP);
    both.bob.Game().Ask("room cut");
    scenario.WaitForView(both.bob, "Popup");
    scenario.Wait(1);
    both.bob.Game().Ask("key Enter");
    scenario.WaitUntil("Bob tries to return", [&] { return both.bob.View() != "Popup"; });
    scenario.WaitForView(both.bob, "Popup");
    scenario.Wait(1);
    both.bob.Game().Ask("key Escape");
    scenario.WaitForView(both.bob, "MP_Main");
    scenario.Server().Signal(SIGCONT);
    scenario.Wait(3);
    Expect(both.bob.View() == "MP_Main", "a late response has no effect");
}

// Sends a start time as only a host with a program of its own would. 239: the type of start messages
void SendFalseStart(Player& host, int code, float time) {
    host.Game().Ask(fmt::format("room event {} 239 {:08x}", code, std::bit_cast<uint32_t>(time)));
}

// Ann opens a public room, and Bob is sent there.
Friends OpenPublicRoom(Scenario& scenario) {
    Player &ann = scenario.AddPlayer("Ann"), &bob = scenario.AddPlayer("Bob");
    scenario.UseRealTime(true);
    scenario.OpenMultiplayer(ann);
    scenario.OpenMultiplayer(bob);
    scenario.GoToLobby(ann, Type::Public);
    scenario.GoToLobby(bob, Type::Public);
    const std::string room = scenario.NumberOfRoom(bob);
    Expect(ann.Game().Ask("room")["room"] == room, "Bob is in Ann's room");
    return {ann, bob, room};
}

// Bob was in Ann's room when she claimed that the match began an hour ago. He plays elsewhere, and keeps his heart.
void HostLiesAboutTime(Scenario& scenario) {
    const auto [ann, bob, room] = OpenPublicRoom(scenario);
    SendFalseStart(ann, 8, -3600);
    scenario.WaitUntil("Bob has left her", [&] { return bob.Game().Ask("room")["room"] != room; });
    scenario.WaitUntil("Bob plays elsewhere", [&] { return bob.Plays() && bob.Match()["time"] < 5.0; });
    scenario.Wait(5);
    Expect(bob.View() == "Game_mp", "the match goes on");
}

// The same in the snapshot for a player who returns, which also lacks his board: the server corrects both.
void HostLiesAboutMatch(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    both.bob.Game().Ask("room cut");
    scenario.WaitForView(both.bob, "Popup");
    scenario.Wait(2);
    const json room{{"f_startTime", -1e9}, {"l_pass", json::array()}, {"l_bombs", json::array()}};
    const json snapshot{{"l_sync", json::array()}, {"room", room}, {"l_players", both.ann.Match()["players"]}};
    const std::string board = both.ann.Board(SeatOf(both.ann.Match(), "Bob"));
    scenario.Freeze(both.ann, true);
    both.bob.Game().Ask("key Enter");
    scenario.WaitUntil("Bob is in the room", [&] { return both.bob.Game().Ask("room")["state"] == "Joined"; });
    both.ann.Game().Ask(fmt::format("room event 13 0 {}", snapshot.dump()));
    scenario.WaitForView(both.bob, "Game_mp", 3);
    Expect(both.bob.Match()["time"] < 60 && both.bob.Board(SeatOf(both.bob.Match(), "Bob")) == board,
           "Bob plays on, on his board");
}

// A host who never begins is removed, although their room is closed.
void HostNeverBegins(Scenario& scenario) {
    const auto [ann, bob, room] = OpenPublicRoom(scenario);
    ann.Game().Ask("room open no");
    scenario.Freeze(ann, true);
    const double took = scenario.WaitUntil("Bob plays", [&] { return bob.Plays(); }, 60);
    Expect(took > 20, "he waited until the server removed Ann");
}

// The computer on which all play has no time for them for a while. Nobody's line has failed.
void ComputerIsBusy(Scenario& scenario) {
    constexpr auto LONGER_THAN_A_SILENT_LINE_LIVES = std::chrono::seconds(8);
    const Friends both = OpenPrivateRoom(scenario);
    Start(scenario, both);
    const std::array processes{scenario.Server().Process(), both.ann.Game().Process(), both.bob.Game().Process()};
    for (int times = 0; times < 3; ++times) {
        for (const pid_t process : processes) kill(process, SIGSTOP);
        std::this_thread::sleep_for(LONGER_THAN_A_SILENT_LINE_LIVES);
        for (const pid_t process : processes) kill(process, SIGCONT);
        scenario.UseRealTime(true);
        scenario.Wait(2);
        scenario.UseRealTime(false);
        for (Player* player : {&both.ann, &both.bob})
            Expect(player->View() == "Game_mp" && player->Plays(), player->Name() + " plays on");
    }
}

// Bob's line fails again before he has received the match. Then it fails so often that the server refuses him for a
// moment. He is asked each time, and can still return.
void LostAgain(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Player& bob = both.bob;
    Start(scenario, both);
    scenario.UseRealTime(true);
    Disconnect(scenario, bob);
    scenario.Freeze(both.ann, true);
    bob.Game().Ask("key Enter");
    scenario.WaitUntil("Bob is in the room", [&] { return bob.Game().Ask("room")["state"] == "Joined"; });
    bob.Game().Ask("room cut");
    scenario.WaitForView(bob, "Popup", 3);
    scenario.Freeze(both.ann, false);
    const auto isRefused = [&bob] { return bob.View() == "Popup" && bob.DialogText() == "The match can't be reached"; };
    Expect(isRefused(), "Bob is asked again");

    scenario.UseRealTime(false);
    for (int times = 0; times < 10; ++times) {
        scenario.Confirm({&bob});
        scenario.WaitUntil("the server answers", [&] { return bob.View() == "Game_mp" || isRefused(); });
        if (isRefused()) break;
        bob.Game().Ask("room cut");
    }
    Expect(isRefused(), "the server refuses who returns too often");
    scenario.UseRealTime(true);
    scenario.Wait(10);
    scenario.Confirm({&bob});
    scenario.WaitForView(bob, "Game_mp", 5);
    Expect(both.ann.Plays() && bob.Plays(), "both play on");
}

void ExpectRoomClosed(Scenario& scenario, Player& player, const std::string& number) {
    scenario.EnterNumber(player, number);
    scenario.WaitForView(player, "Popup", 5);
    Expect(player.DialogText() == "No open room has this number", player.Name() + " can't enter the closed room");
    scenario.Wait(1);
    player.Game().Ask("key Enter");
    scenario.Wait(1);
}

// Ann doesn't reconnect but enters the room's number, first during the vote on a rematch, then during the rematch. Her
// friends don't notice.
void ClosedRoom(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    const std::vector<Player*> left{&both.bob, &AddFriend(scenario, both, "Cleo")};
    Start(scenario, both);
    const int seat = SeatOf(both.ann.Match(), "Ann");
    Disconnect(scenario, both.ann);
    both.ann.Game().Ask("key Escape");
    scenario.WaitForView(both.ann, "MP_Main");
    LoseAll(scenario, left, 2);
    scenario.WaitForViews(left, "MP_Result");
    ExpectRoomClosed(scenario, both.ann, both.s_roomNumber);
    VoteForRematch(scenario, left);
    scenario.WaitForViews(left, "Game_mp", 5);
    scenario.WaitUntil("both play again", [&] { return both.bob.Plays() && left[1]->Plays(); });

    ExpectRoomClosed(scenario, both.ann, both.s_roomNumber);
    std::set<std::string> boards;
    for (int i = 0; i < 10; ++i, scenario.Wait(0.5)) boards.insert(both.bob.Board(seat));
    Expect(boards.size() > 3, fmt::format("the computer player in Ann's seat moves: {} boards", boards.size()));
}

// Ann reconnects late, and arrives where the others are.
void Late(Scenario& scenario) {
    const Friends both = OpenPrivateRoom(scenario);
    Player &ann = both.ann, &cleo = AddFriend(scenario, both, "Cleo");
    const std::vector<Player*> others{&both.bob, &cleo}, all{&ann, &both.bob, &cleo};
    Start(scenario, both);
    const std::string names = Names(ann.Match());
    Disconnect(scenario, ann);
    scenario.Wait(60);  // nobody plays, so all boards fill up
    scenario.WaitForView(both.bob, "MP_Result");
    Expect(ann.View() == "Popup", "Ann is still asked when the match is over");
    Reconnect(scenario, ann, "MP_Result_Place");
    scenario.WaitForView(ann, "MP_Result", 5);
    scenario.Wait(3);
    Disconnect(scenario, ann);
    Reconnect(scenario, ann, "MP_Result");
    VoteForRematch(scenario, all);
    scenario.WaitForViews(all, "Game_mp", 5);
    Expect(Names(cleo.Match()) == names, "all play the rematch: " + names);

    scenario.WaitUntil("all play",
                       [&] { return std::ranges::all_of(all, [](Player* player) { return player->Plays(); }); });
    LoseAll(scenario, {&ann}, 2);
    scenario.Wait(0.2);
    Disconnect(scenario, ann);  // before her result appears
    scenario.Wait(2);
    Expect(ann.View() == "Popup", "Ann is asked though she has lost");
    Reconnect(scenario, ann, "MP_Result_Place");
    Disconnect(scenario, ann);
    LoseAll(scenario, others, 2);
    VoteForRematch(scenario, others);
    scenario.WaitForViews(others, "Game_mp", 5);
    scenario.WaitUntil("the others play the third match", [&] { return both.bob.Plays() && cleo.Plays(); });
    Expect(CountAI(cleo.Match()) == 2, "a computer player has Ann's seat: " + Names(cleo.Match()));
    Reconnect(scenario, ann, "Game_mp");
    scenario.Wait(0.5);
    Expect(Names(cleo.Match()) == names && CountAI(cleo.Match()) == 1, "Ann has her seat again");
    scenario.WatchBoards(true);
    scenario.Wait(8);
    scenario.WatchBoards(false);
}

}  // namespace

Scenarios LossScenarios() {
    return {
        {"closed-room", ClosedRoom},
        {"late-return", Late},
        {"host-lobby", HostLostInLobby},
        {"host-countdown", HostLostInCountdown},
        {"host-match", HostLostInMatch},
        {"host-rematch", HostLostBeforeRematch},
        {"replaced-return", ReplacedFriendReturns},
        {"host-vote", HostLostInVote},
        {"back", ComesBack},
        {"minimised", MinimisedAndBack},
        {"minimised-alone", MinimisedAlone},
        {"silent-host", HostIsSilent},
        {"silent-room", RoomIsSilent},
        {"silent-lobby", PublicHostIsSilent},
        {"false-start", HostLiesAboutTime},
        {"false-match", HostLiesAboutMatch},
        {"no-start", HostNeverBegins},
        {"lost-again", LostAgain},
        {"busy-computer", ComputerIsBusy},
    };
}
