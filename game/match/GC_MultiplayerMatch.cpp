// The course of a match, from the start to the last remaining player.
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_GhostWriter.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameSettings.h"
#include "game/model/shell/Callback.h"
#include "game/rules/Messages.h"
#include "game/session/GameController.h"

#include <algorithm>

namespace GC {

void GC_Multiplayer::Init() {
    b_isMoving = false;
    l_afterMove.clear();
    f_snapshotTimer = 0;
}

void GC_Multiplayer::Start(double timestamp, const std::string& roomID) {
    m_gc()->gc_time.Start(timestamp);
    room.f_startTime = static_cast<float>(timestamp);
    b_started = b_inProgress = true;
    s_inProgressRoom = roomID;
    b_finished = false;
    i_rewardedPlace = 0;
    OnSyncMetaData();
}

void GC_Multiplayer::Update() {
    // After the end, a snapshot could arrive when the rematch has begun.
    if (!b_started || b_finished) return;
    if (f_snapshotTimer > 0 && (f_snapshotTimer -= Clock::FrameTime()) <= 0) {
        const std::vector<std::string> players = GetAuthoritativePlayerIDs();
        for (const std::string& uID : players) SendSnapshot(uID);
    }
    DeclareWinner();
    WaitForAbsent();
}

void GC_Multiplayer::Restart() {
    GameController& session = *m_gc();
    for (const Player& player : l_players) {
        player->b_finished = false;
        player->f_finish = 0;
        player->i_mirelle_charge = player->i_bombs = 0;
        player->l_passes.clear();
        player->b_votedRestart = player->b_votedRestartNo = false;
        player->f_idleTimer = 0;
    }
    room.l_bombs.clear();
    room.l_pass.clear();
    Init();
    for (const Player& player : l_players) {
        if (TileMap* tileMap = session.gc_tileMap.TileMapOf(player->s_uID)) {
            tileMap->Init();
            session.gc_tileMap.TileInstanceOf(player->s_uID)->Clear();
        }
        player->s_theme = GameSettings::Instance().GetThemeFromCharID(player->s_cID);
    }
    session.gc_surv->Restart();
    session.gc_ghost->Restart();
    b_finished = false;
}

void GC_Multiplayer::Reset(bool resetProgress) {
    Log::Info("Reset");
    l_players.clear();
    s_selfID.clear();
    b_started = b_finished = false;
    i_rewardedPlace = 0;
    room = {};
    Init();
    if (resetProgress) b_inProgress = false, f_lastSeenMatchStart = 0;
    resultData = {};
}

// --- Dropping out. The first result counts: a player who has won can't give up later.

bool GC_Multiplayer::Finish(const std::string& uID, float time, bool win) {
    PlayerState* player = GetPlayerByID(uID);
    if (!player || player->b_finished) return false;
    player->i_place = GetUnfinishedPlayers();
    player->b_finished = true;
    player->f_finish = time;
    player->b_win = win && player->i_place == 1;  // nobody wins while others are playing
    Log::Info("{} {} {}", uID, player->b_win ? "True" : "False", player->i_place);
    AssignPlaces();
    return true;
}

// If two players drop out at nearly the same time, the messages may arrive in any order, but the times are the same on
// all clients: the player who lasted longer is ahead, then the one with the higher seat.
void GC_Multiplayer::AssignPlaces() {
    std::vector<PlayerState*> losers;
    for (const Player& player : l_players) {
        if (player->b_finished && !player->b_win) losers.push_back(player.get());
    }
    std::ranges::sort(losers, [](const PlayerState* a, const PlayerState* b) {
        return a->f_finish != b->f_finish ? a->f_finish < b->f_finish : a->i_index < b->i_index;
    });
    int place = static_cast<int>(l_players.size());
    for (PlayerState* loser : losers) loser->i_place = place--;
}

bool GC_Multiplayer::LastManSurvived(const std::string& uID) const {
    return std::ranges::none_of(l_players,
                                [&uID](const Player& player) { return player->b_finished == (player->s_uID == uID); });
}

// Only called by the client that controls the winner's board.
void GC_Multiplayer::DeclareWinner() {
    const auto last = std::ranges::find_if(l_players, [](const Player& player) { return !player->b_finished; });
    if (last == l_players.end() || (*last)->b_disconnected) return;
    const std::string& uID = (*last)->s_uID;
    if (LastManSurvived(uID) && IsAuthoritative(uID)) SendFinish(uID, true);
}

// --- Players who have lost their connection can't beat those who are there: nobody here knows whether their boards
// have ended meanwhile. So their boards end at the time when they were last heard. When all others have finished, they
// have some seconds to return and play on. In private matches, nobody waits for computer players either.

bool GC_Multiplayer::IsDeserted() const {
    return std::ranges::all_of(l_players, [this](const Player& player) {
        return player->b_finished || player->b_disconnected || (b_private && player->b_AI);
    });
}

void GC_Multiplayer::WaitForAbsent() {
    constexpr float ABSENT_TIMEOUT = 10;
    f_desertedSeconds = IsDeserted() ? f_desertedSeconds + Clock::FrameTime() : 0;
    const bool isAwaited = std::ranges::any_of(
        l_players, [this](const Player& player) { return !player->b_finished && IsOutOfReach(player->s_uID); });
    if (IsHost() && f_desertedSeconds > (isAwaited ? ABSENT_TIMEOUT : 0)) FinishAbsent();
}

void GC_Multiplayer::FinishAbsent() {
    std::vector<Player> players = l_players;  // a copy, because the end of the match may change it
    // First those of computer players: the server refuses the end of an absent player while somebody else plays.
    std::ranges::stable_partition(players, [](const Player& player) { return player->b_AI; });
    for (const Player& player : players) {
        if (!player->b_finished) SendFinish(player->s_uID, false);
    }
}

// The others aren't told: the absent players may still return to them.
void GC_Multiplayer::StopWaiting() {
    if (!b_started) return;
    for (const Player& player : l_players) {
        const bool isAbsent = player->b_disconnected || IsOutOfReach(player->s_uID);
        if (isAbsent && !player->b_AI) Finish(player->s_uID, player->f_finish, false);
    }
}

void GC_Multiplayer::SendFinish(const std::string& uID, bool win) {
    const std::string player = uID;  // a copy, because the argument may refer to a list that changes below
    const PlayerState* state = GetPlayerByID(player);
    const float time = state && state->b_disconnected ? state->f_finish : m_gc()->gc_time.f_time;
    if (!Finish(player, time, win)) return;
    if (OnSendFinish && IsAuthoritative(player)) OnSendFinish({.ID = player, .b_win = win, .f_time = time});
    OnFinish(player);
    if (IsSelf(player)) SelfFinish();
    FinishIfOver();
    DeclareWinner();
}

void GC_Multiplayer::SendForfeit(const std::string& uID) {
    const float time = m_gc()->gc_time.f_time;
    if (!Finish(uID, time, false)) return;
    if (OnSendFinish) OnSendFinish({.ID = uID, .b_win = false, .f_time = time});
    OnFinish(uID);
    DeclareWinner();
}

void GC_Multiplayer::ReceiveFinish(const NetMessage_SRV_FINISH& message) {
    constexpr float MAX_CLOCK_DIFFERENCE = 2;  // seconds by which the sender's clock may be ahead
    const float now = m_gc()->gc_time.RoomTime(), passed = now - message.f_time;
    const PlayerState* player = GetPlayerByID(message.ID);
    const bool isAbsent = player && player->b_disconnected;  // may have been last heard long ago
    const bool isRight = passed >= -MAX_CLOCK_DIFFERENCE && (passed <= MAX_MESSAGE_DELAY || isAbsent);
    const float time = isRight ? message.f_time : now;
    if (Finish(message.ID, time, message.b_win)) {
        OnFinish(message.ID);
        if (IsSelf(message.ID)) SelfFinish();  // told by the server
    }
    OnReceiveFinish(message);
    FinishIfOver();
    DeclareWinner();
}

void GC_Multiplayer::SelfFinish() {
    b_inProgress = false;
    m_gc()->FinishMultiplayer();
    OnSelfFinish();
}

void GC_Multiplayer::FinishRejoin(bool looksOn) {
    AssignPlaces();
    SendOwnSnapshots();
    const PlayerState* self = selfPlayer();
    if (looksOn) {
        b_inProgress = false;
    } else if (self && self->b_finished) {
        SelfFinish();
    }
    FinishIfOver();
}

void GC_Multiplayer::FinishIfOver() {
    if (b_finished || l_players.empty() || GetUnfinishedPlayers() > 0) return;
    b_finished = true;
    // The last two players may have dropped out before receiving each other's message.
    const bool hasWinner = std::ranges::any_of(l_players, [](const Player& player) { return player->b_win; });
    for (const Player& player : l_players) {
        if (!hasWinner && player->i_place == 1) player->b_win = true;
    }
    UpdateResultDataPlaces(resultData);
    if (const PlayerState* self = selfPlayer()) {
        resultData.s_cID = self->s_cID;
        resultData.s_sID = self->s_sID;
    }
    Tarvik::Utils::Callback(OnAllFinish);
}

// --- Effects of a move

void GC_Multiplayer::EndMove() {
    b_isMoving = false;
    const std::vector<std::function<void()>> steps = std::exchange(l_afterMove, {});
    for (const std::function<void()>& step : steps) step();
}

void GC_Multiplayer::RunAfterMove(std::function<void()> step) {
    if (b_isMoving)
        l_afterMove.push_back(std::move(step));
    else
        step();
}

void GC_Multiplayer::SendSnapshot(const std::string& uID) {
    if (!IsAuthoritative(uID) || !HasPlayerByID(uID)) return;
    m_gc()->gc_ghostWriter->WriteToSync(uID);
    m_gc()->gc_ghostWriter->FinishWrite(true, uID);
}

}  // namespace GC
