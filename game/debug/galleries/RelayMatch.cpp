#include "game/debug/galleries/RelayMatch.h"

#ifdef BUILD_DEVELOPMENT

#include "engine/data/Binder.h"
#include "engine/data/Json.h"
#include "engine/data/JsonBinder.h"
#include "engine/scene/SceneObject.h"
#include "game/board/TileBoard.h"
#include "game/board/ViewController.h"
#include "game/debug/galleries/RunningSession.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_GhostWriter.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/rules/BoardText.h"

REGISTER_COMPONENT(RelayMatch);

namespace {

constexpr const char* ROOM_ID = "relay";

GC::GC_Multiplayer& CurrentMatch() { return *RunningSession().gc_multiplayer; }

}  // namespace

void RelayMatch::Options::Bind(Binder& binder) {
    FIELD(socket);
    FIELD(self);
    binder.Field("private", isPrivate);
    FIELD(players);
}

void RelayMatch::Join(const Options& options) {
    GameController& session = RunningSession();
    GC::GC_Multiplayer& match = CurrentMatch();
    m_messenger.reset();
    m_room = std::make_unique<RelayRoom>(options.socket, options.self);
    match.Reset(true);
    session.LeaveMultiplayer();
    session.StartMultiplayer();
    match.s_selfID = options.self;
    match.b_private = options.isPrivate;
    for (const PlayerState& player : options.players) match.AddPlayer(player, player.i_index);

    m_messenger = std::make_unique<MatchMessenger>(session, *m_room);
    m_messenger->AddCallbacks();
    m_messenger->a_start = [this](double time) { Start(time); };
    m_messenger->a_rejoin = [](const NetMessage_SRV_REJOIN& message) {
        RunningSession().Rejoin_Survival(ROOM_ID, message);
    };
    m_room->a_received = [this](uint8_t code, const MatchPayload& payload, const std::string& sender) {
        m_messenger->Receive(code, payload, sender);
    };
    m_room->a_joined = [this](const std::string& uID) { HandOver(uID); };
    m_room->a_left = [this](const std::string& uID) { Leave(uID); };
    m_room->a_returned = [](const std::string& uID) { CurrentMatch().SetDisconnected(uID, false); };
}

void RelayMatch::OnFrame() {
    if (!m_room) return;
    m_room->Poll();
    if (!CurrentMatch().b_started && m_room->IsHost()) StartAsHost();
}

void RelayMatch::OnDestroy() { m_messenger.reset(); }

void RelayMatch::StartAsHost() {
    const std::vector<std::string>& present = m_room->Players();
    for (const GC::GC_Multiplayer::Player& player : CurrentMatch().l_players) {
        if (!player->b_AI && std::ranges::find(present, player->s_uID) == present.end()) return;
    }
    const double time = m_room->Clock();
    for (const std::string& uID : present) {
        if (uID != CurrentMatch().s_selfID) {
            m_messenger->SendStart(uID, RunningSession().gc_surv->StartAsHost(static_cast<float>(time)));
        }
    }
    Start(time);
}

void RelayMatch::Start(double time) { RunningSession().Play_Survival(time, {}, false, ROOM_ID); }

// A player has reconnected: their client controls the board again, which the host has controlled meanwhile. The room
// tells them the match.
void RelayMatch::HandOver(const std::string& uID) {
    if (!CurrentMatch().b_started || !m_room->IsHost() || uID == CurrentMatch().s_selfID) return;
    CurrentMatch().SetDisconnected(uID, false);
    m_messenger->SendRejoin(uID, {});
}

void RelayMatch::Leave(const std::string& uID) {
    if (CurrentMatch().b_started) CurrentMatch().SetDisconnected(uID, true);
}

// --- The driver's command

namespace {

template <class Record>
Driver::Value Describe(const std::vector<Record>& records) {
    Driver::Value list = Driver::Value::array();
    for (Record record : records) list.push_back(JsonWriter().Write(record));
    return list;
}

// The distance of a board from its correct position; empty if it isn't visible.
Driver::Value SwapOffset(const std::string& uID) {
    const ViewController* views = ViewController::Instance;
    const TileBoard* board = views ? views->BoardOf(uID) : nullptr;
    if (!board || !board->twn_swap || !board->go_parent->IsActiveInHierarchy()) return {};
    return std::round(board->go_parent->PointToLocal(board->twn_swap->Object().Position()).Length());
}

Driver::Value DescribeBoards() {
    Driver::Value boards = Driver::Value::array();
    for (const GC::GC_Multiplayer::Player& player : CurrentMatch().l_players) {
        const TileMap* tileMap = RunningSession().gc_tileMap.TileMapOf(player->s_uID);
        if (!tileMap) continue;
        Driver::Value bombs = Driver::Value::array();
        for (const std::vector<Tile>& column : tileMap->ll_tiles) {
            for (const Tile& tile : column) {
                if (tile.level == Tile::LEVEL_BOMB) bombs.push_back(tile.bID);
            }
        }
        boards.push_back({{"seat", player->i_index},
                          {"runsHere", CurrentMatch().IsAuthoritative(player->s_uID)},
                          {"outOfReach", CurrentMatch().IsOutOfReach(player->s_uID)},
                          {"rows", BoardText::Write(*tileMap)},
                          {"offMat", SwapOffset(player->s_uID)},
                          {"bombs", bombs}});
    }
    return boards;
}

Driver::Value DescribeMatch() {
    const GC::GC_Multiplayer& match = CurrentMatch();
    Driver::Value players = Driver::Value::array(), skills = Driver::Value::array();
    for (const GC::GC_Multiplayer::Player& player : match.l_players) players.push_back(JsonWriter().Write(*player));
    for (const ActiveSkill& active : RunningSession().gc_skill->l_activeSkills) {
        skills.push_back({{"skill", active.skill.ID}, {"players", active.l_IDs}, {"left", active.timer}});
    }
    return {{"time", RunningSession().gc_time.f_time},
            {"countdown", std::max(RunningSession().gc_time.f_time_wait, 0.0f)},
            {"started", match.b_started},
            {"finished", match.b_finished},
            {"host", match.IsHost()},
            {"boards", DescribeBoards()},
            {"players", players},
            {"bombs", Describe(match.room.l_bombs)},
            {"passes", Describe(match.room.l_pass)},
            {"skills", skills}};
}

const PlayerState& ControlledPlayer(int seat) {
    const PlayerState* player = CurrentMatch().GetPlayerByIndex(seat);
    if (player && CurrentMatch().IsAuthoritative(player->s_uID)) return *player;
    throw Driver::Error("that board doesn't run here");
}

// Fills the board in a seat, if it is controlled here, so that its player drops out.
void Lose(int seat) {
    const std::string uID = ControlledPlayer(seat).s_uID;
    GC::GC_TileMap& rules = RunningSession().gc_tileMap;
    std::vector<CreateEventInfo> creates;
    while (rules.AddRandomEmptyTile(*rules.TileMapOf(uID), *rules.TileInstanceOf(uID), 1, creates)) continue;
    TellSetBoard(uID);
    CurrentMatch().SendFinish(uID, false);
}

// Leaves one tile on the board in a seat, if it is controlled here, so that its player doesn't drop out.
void Empty(int seat) {
    const PlayerState& player = ControlledPlayer(seat);
    GameController& session = RunningSession();
    GC::GC_TileMap& rules = session.gc_tileMap;
    rules.TileMapOf(player.s_uID)->Init();
    rules.TileInstanceOf(player.s_uID)->Clear();
    std::vector<CreateEventInfo> creates;
    rules.AddRandomEmptyTile(*rules.TileMapOf(player.s_uID), *rules.TileInstanceOf(player.s_uID), 1, creates);
    TellSetBoard(player.s_uID);
    GC::GC_Ghost::OnSync(player.s_uID);
}

Driver::Value Match(const Driver::Arguments& given) {
    if (given.Count() == 0) return DescribeMatch();
    if (given.At(0) == "lose") return Lose(static_cast<int>(given.Number(1))), Driver::Value();
    if (given.At(0) == "empty") return Empty(static_cast<int>(given.Number(1))), Driver::Value();
    RelayMatch::Options options;
    if (!Json::Read(given.RestFrom(0), options)) throw Driver::Error("that tells no match");
    SceneObject& object = RunningSession().Object();
    RelayMatch* relay = object.Get<RelayMatch>();
    try {
        (relay ? *relay : object.Add<RelayMatch>()).Join(options);
    } catch (const std::runtime_error& problem) {
        throw Driver::Error(problem.what());
    }
    return {};
}

const bool b_hasMatchCommand = Driver::Add("match", "[JSON|lose SEAT|empty SEAT]", Match);

}  // namespace

#endif
