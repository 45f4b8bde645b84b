#include "engine/data/Preferences.h"
#include "game/debug/galleries/TableMatch.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/ConnectionTester.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/screens/matches/MPComponent_Join.h"
#include "game/screens/matches/MPComponent_Lobby.h"
#include "game/screens/matches/MPComponent_Main.h"
#include "game/screens/matches/MPComponent_Result.h"
#include "game/screens/matches/MPComponent_Result_Char.h"
#include "game/screens/matches/MPComponent_Result_Lvl.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "tests/tour/MatchSteps.h"
#include "tests/tour/Scenarios.h"

#include "game/session/GameController.h"
#include "tests/support/Pace.h"

#include <chrono>
#include <thread>

// Scenarios for the screens before and after a match.

void OpenMultiplayer() {
    ClientServerController& server = *ClientServerController::Instance;
    server.b_dryRun = true;
    ConnectionTester::Instance->b_hasConnection = true;
    UIController_Global::Instance->Title_StartMP();
    for (int i = 0; i < 150 && UIController::Instance->currentViewEnum() != UIView::MP_Main; ++i) WaitForPictures();
    server.b_dryRun = false;
}

namespace {

const std::string WIDE(24, 'W');  // the widest possible name
const std::string NAMES[] = {WIDE, "מִרְיָם e\u0302\u0301\u0302\u0301 👩‍👩‍👧‍👦", "Guest 48213",
                             "عبد الرحمن 🏠"};

UIController_MP& Menus() { return *UIController_MP::Instance; }
GC::GC_Multiplayer& Match() { return *GameController::Instance->gc_multiplayer; }

void Open(UIView view) {
    UIController::Instance->AddViewOnTop(view, true, false);
    WaitForPictures();
}

// Seats the player and the given number of others.
void AddPlayers(int others) {
    GC::GC_Multiplayer& match = Match();
    match.Reset(true);
    match.s_selfID = "p1";
    static constexpr std::array CHARACTERS{"c1", "c7", "c4", "c8"};
    for (int seat = 1; seat <= 1 + others; ++seat) {
        PlayerState player;
        player.s_uID = fmt::format("p{}", seat);
        player.s_name = NAMES[seat - 1];
        player.s_cID = CHARACTERS[static_cast<size_t>(seat - 1)];
        player.s_sID = fmt::format("s{}_{}", player.s_cID[1], seat % 2 + 1);
        match.AddPlayer(player, seat);
    }
}

void OpenLobby(MPType type, int others) {
    AddPlayers(others);
    Menus().comp_lobby->Init(type, "c1", "s1_1", "48213");
    Open(UIView::MP_Lobby);
}

// A result with the bonus for the first win of the day and a new level.
ResultData Result(int place) {
    constexpr int PLAYERS = 4;
    ResultData data;
    data.i_selfPlace = place;
    data.s_cID = "c1";
    data.s_sID = "s1_1";
    data.i_orgLvl = 9;
    data.i_curLvl = 10;
    data.f_curExp = 1;
    data.i_orgCharLvl = data.i_curCharLvl = 1;
    data.f_curCharExp = 650;
    data.f_charExp_gain_org = 500;
    data.f_charExp_gain_mul = 50;
    data.f_charExp_gain_fw = 100;
    data.f_charExp_gain_ad = 650;
    data.i_coin_gain_ad = 1250;
    AddPlayers(PLAYERS - 1);
    for (int i = 0; i < PLAYERS; ++i)
        data.l_players.push_back(Match().l_players[static_cast<size_t>((i + place - 1) % PLAYERS)]);
    return data;
}

// Plays a match until its end. In private matches, one of the others is a person who still plays.
void EndMatch(int place, MPType type = MPType::Public) {
    constexpr int MAX_FRAMES = 200;
    for (const char* hint : {"won", "lost", "out"}) Preferences::Delete(fmt::format("told_mp_hint_{}", hint));
    Menus().lastSelectedMPType = type;
    TableMatch::Begin({"c1", "c7", "c4", "c8"}, 1);
    Match().b_private = type != MPType::Public;
    Match().l_players[1]->b_AI = type == MPType::Public;
    for (size_t seat = 4; seat > static_cast<size_t>(place); --seat)
        Match().SendFinish(std::string(Match().l_players[seat - 1]->s_uID), false);
    Pace::Frames(2);
    GameController::Instance->gc_time.f_time += 1;  // those who drop out at the same moment are sorted by their seats
    if (place > 1) Match().SendFinish(std::string(Match().s_selfID), false);
    for (int i = 0; i < MAX_FRAMES && UIController::Instance->currentViewEnum() != UIView::MP_Result_Place; ++i)
        Pace::Frames(1);
    WaitForPictures();
}

void OpenRanking(MPType type) {
    constexpr int UNTIL_THE_LAST_ROW = 80;
    Menus().lastResultData = Result(2);  // needed for the next screen
    Menus().lastResultData.i_curLvl = Menus().lastResultData.i_orgLvl;
    Menus().comp_result->Init(type, Menus().lastResultData);
    Match().b_finished = true;  // the votes on a rematch are shown
    Open(UIView::MP_Result);
    Pace::Frames(UNTIL_THE_LAST_ROW);
}

void OpenLevelUp() {
    Menus().lastResultData = Result(1);  // needed for the next screen
    Menus().comp_result_lvl->Init(Menus().lastResultData);
    Open(UIView::MP_Result_Lvl);
}

void OpenRewards() {
    Menus().comp_result_char->Init(Result(1));
    Open(UIView::MP_Result_Char);
}

}  // namespace

const std::vector<Scenario>& MatchScenarios() {
    static const std::vector<Scenario> scenarios = {
        {"MP_Main", "quick match", {[] { PlayerData::Instance().s_name = WIDE; }, OpenMultiplayer}},
        {"MP_Main", "among friends", {OpenMultiplayer, [] { Menus().comp_main->ShowCustom(true); }}},
        {"MP_Join",
         "number of a room",
         {OpenMultiplayer,
          [] {
              Menus().comp_join->Init();
              UIController::Instance->AddViewOnTop(UIView::MP_Join, false, false);
          },
          [] { Menus().comp_join->input_pw->SetText("482"); }}},
        {"MP_Lobby", "alone in the lobby", {OpenMultiplayer, [] { OpenLobby(MPType::Public, 0); }}},
        {"MP_Lobby", "a guest's lobby", {OpenMultiplayer, [] { OpenLobby(MPType::Join, 2); }}},
        {"MP_Lobby", "a host's lobby", {OpenMultiplayer, [] { OpenLobby(MPType::Host, 3); }}},
        {"MP_Result_Place", "first place", {OpenMultiplayer, [] { EndMatch(1); }}},
        {"MP_Result_Place", "third place", {OpenMultiplayer, [] { EndMatch(3); }}},
        {"MP_Result_Place", "last place", {OpenMultiplayer, [] { EndMatch(4); }}},
        {"MP_Result_Place", "out before the others", {OpenMultiplayer, [] { EndMatch(4, MPType::Host); }}},
        {"MP_Result", "ranking", {OpenMultiplayer, [] { OpenRanking(MPType::Public); }}},
        {"MP_Result", "rematch", {OpenMultiplayer, [] { OpenRanking(MPType::Join); }}},
        {"MP_Result_Lvl", "a level higher", {OpenMultiplayer, OpenLevelUp, [] { Pace::Frames(20); }}},
        {"MP_Result_Char", "earned", {OpenMultiplayer, OpenRewards, [] { Pace::Frames(40); }}},
        {"MP_Result_Char",
         "doubled",
         {OpenMultiplayer, OpenRewards, [] { Pace::Frames(40); },
          [] {
              Menus().comp_result_char->WatchedAds(Result(1));
              Pace::Frames(60);
          }}},
    };
    return scenarios;
}
