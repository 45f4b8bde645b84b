#pragma once

#include "engine/net/RoomClient.h"
#include "game/records/PlayerState.h"

#include <functional>
#include <string>

namespace GC {
class GC_Multiplayer;
}

// An earlier keeper of a room's seats; NetRoomHandler is the one that matches use. It knows no seating of its own:
// players enter the match at once, on the place that their number in the room gives them, and the host tells the
// whole list.
//
//   a player's user ID   his PlayerState
//   "playerList"         that of all players
class RoomHandler {
public:
    std::function<void()> a_start;  // four players are there, for a second

    bool b_private = false, b_started = false;
    float f_readyStart = 0;  // seconds left; 0: not counting

    void JoinedAsHost(PlayerState self, bool isPrivate);
    void JoinedAsClient(PlayerState self, bool isPrivate);
    void HandlePropertyChanges(const RoomProperties& changed);
    void ClientConnected(const RoomPlayer& player);
    void ClientDisconnected(const RoomPlayer& player);
    void AddAIs(int count);
    void UpdateUserEntry(const std::string& uID);  // tells all
    void Update(float frameTime);
    void Reset();

private:
    static GC::GC_Multiplayer& gc_mp();
    static int FreeSeat();  // -1: none
    void Join(PlayerState self, int seat, bool isPrivate);
    void PublishList();

    int i_lastAI = 0;
};
