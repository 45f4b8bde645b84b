/*
 * Fills the seats of a match from room properties and starts it when they are taken. Join adds the
 * local player to gc_mp, where the match keeps its players, and publishes their record. On the
 * host, HandlePropertyChanges turns such records into seated players and publishes the list, from
 * which the others update theirs. Update must run regularly on the host, since it counts down and
 * calls a_start; Reset is needed before another match can start.
 */
#include "game/older/transport/RoomHandler.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Json.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetConnection.h"
#include "game/model/shell/ResourceController.h"
#include "game/records/Chars.h"
#include "game/session/GameController.h"

namespace {

constexpr const char* PLAYER_LIST_KEY = "playerList";
constexpr int SEATS = 4;
constexpr float COUNTDOWN_SECONDS = 1;

NetConnection& Room() { return *NetConnection::Instance; }

}  // namespace

GC::GC_Multiplayer& RoomHandler::gc_mp() { return *GameController::Instance->gc_multiplayer; }

void RoomHandler::JoinedAsHost(PlayerState self, bool isPrivate) { Join(std::move(self), 1, isPrivate); }

void RoomHandler::JoinedAsClient(PlayerState self, bool isPrivate) {
    // The requested seat is clamped to 1 to 4, so 0 becomes 1 and 7 becomes 4. It is provisional:
    // the host may assign another.
    const int seat = std::clamp(self.i_index, 1, SEATS);
    Join(std::move(self), seat, isPrivate);
}

void RoomHandler::Join(PlayerState self, int seat, bool isPrivate) {
    b_private = gc_mp().b_private = isPrivate;
    gc_mp().s_selfID = self.s_uID;
    self.i_index = seat;
    // Must come before UpdateUserEntry, which looks the player up by ID and publishes nothing if
    // there is none.
    gc_mp().AddPlayer(self, seat);
    UpdateUserEntry(self.s_uID);
    if (Room().b_isHost()) PublishList();
}

void RoomHandler::UpdateUserEntry(const std::string& uID) {
    const PlayerState* player = gc_mp().GetPlayerByID(uID);
    if (!player) return Log::Error("uID not found: {}", uID);
    Room().SetProperty(uID, Json::Write(*player));
}

void RoomHandler::PublishList() {
    std::vector<PlayerState> players;
    for (const auto& player : gc_mp().l_players) players.push_back(*player);
    Room().SetProperty(PLAYER_LIST_KEY, Json::Write(players));
}

// The host reads the players' changes; the others read the host's list.
void RoomHandler::HandlePropertyChanges(const RoomProperties& changed) {
    if (Room().b_isHost()) {
        bool isNew = false;
        for (const RoomPlayer& player : Room().Players()) {
            PlayerState entry;
            if (gc_mp().IsSelf(player.s_user) || !changed.contains(player.s_user)) continue;
            // A record counts only if it names the user it is stored under; otherwise one user's
            // property could change another's player.
            if (!Json::Read(Room().GetProperty(player.s_user, std::string()), entry) || entry.s_uID != player.s_user)
                continue;
            // Player number 6 wants seat 4; if that is taken, FindFreeSeat offers the lowest free
            // one. For a player who already has a seat the result doesn't matter: they are updated
            // even when all seats are full and seat is -1.
            const int wanted = std::clamp(player.i_playerNumber, 1, SEATS);
            const int seat = gc_mp().HasPlayerByIndex(wanted) ? FindFreeSeat() : wanted;
            if (gc_mp().HasPlayerByID(entry.s_uID))
                gc_mp().UpdatePlayer(entry);
            else if (seat != -1)
                gc_mp().AddPlayer(entry, seat);
            else
                continue;
            isNew = true;
        }
        if (isNew) PublishList();
        return;
    }
    std::vector<PlayerState> players;
    if (!changed.contains(PLAYER_LIST_KEY) || !Json::Read(Room().GetProperty(PLAYER_LIST_KEY, std::string()), players))
        return;
    gc_mp().UpdatePlayerList(players, false);
    const auto self = std::ranges::find(players, gc_mp().s_selfID, &PlayerState::s_uID);
    if (self != players.end()) gc_mp().selfPlayer()->i_index = self->i_index;  // the requested seat may be taken
}

void RoomHandler::ClientConnected(const RoomPlayer& /*player*/) {}

void RoomHandler::ClientDisconnected(const RoomPlayer& player) {
    // After the start the player stays in the match and is only marked; before it, they are
    // removed.
    if (b_started) return gc_mp().SetDisconnected(player.s_user, true);
    gc_mp().RemovePlayer(player.s_user);
    if (Room().b_isHost()) PublishList();
}

int RoomHandler::FindFreeSeat() {
    for (int seat = 1; seat <= SEATS; ++seat) {
        if (!gc_mp().HasPlayerByIndex(seat)) return seat;
    }
    return -1;
}

void RoomHandler::AddAIs(int count) {
    Random& chance = Random::Shared();
    for (; count > 0 && FindFreeSeat() != -1; --count) {
        PlayerState opponent;
        opponent.b_AI = true;
        opponent.s_uID = fmt::format("ai_{}", i_lastAI++);
        opponent.s_cID = Chars::ids[static_cast<size_t>(chance.Int(0, static_cast<int>(Chars::ids.size())))];
        // Replaces the first character, so "c12" gives "s12_1".
        opponent.s_sID = "s" + opponent.s_cID.substr(1) + "_1";
        const ResourceController* names = b_private ? ResourceController::Instance.Get() : nullptr;
        opponent.s_name = names ? names->GetCharName(opponent.s_cID, opponent.s_sID)
                                : fmt::format("Guest {}", chance.Int(10000, 100000));
        gc_mp().AddPlayer(opponent, FindFreeSeat());
        UpdateUserEntry(opponent.s_uID);
    }
    PublishList();
}

void RoomHandler::Update(float frameTime) {
    if (b_started || !Room().b_joinedRoom() || !Room().b_isHost()) return;
    if (static_cast<int>(gc_mp().l_players.size()) != SEATS) {
        f_readyStart = 0;
    } else if (f_readyStart <= 0) {
        // This frame only sets the timer; later ones subtract from it. With frames of 0.4 seconds
        // it goes 0.6, 0.2, -0.2 and then starts. If a player leaves meanwhile, the count begins
        // anew.
        f_readyStart = COUNTDOWN_SECONDS;
    } else if ((f_readyStart -= frameTime) <= 0) {
        // Set before the call, so that a_start runs once until Reset.
        b_started = true;
        if (a_start) a_start();
    }
}

void RoomHandler::Reset() {
    b_started = b_private = false;
    f_readyStart = 0;
    i_lastAI = 0;
}
