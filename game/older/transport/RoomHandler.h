#pragma once

#include "engine/net/RoomClient.h"
#include "game/records/PlayerState.h"

#include <functional>
#include <string>

namespace GC {
class GC_Multiplayer;
}

// An earlier version of NetRoomHandler, which matches use now. Players join the match immediately, on the seat given by
// their number in the room, and the host publishes the whole list.
//
//   a player's user ID   their PlayerState
//   "playerList"         the PlayerState of all players
class RoomHandler {
public:
    std::function<void()> a_start;  // four players have been present for a second

    bool b_private = false, b_started = false;
    float f_readyStart = 0;  // remaining seconds; 0: not counting

    void JoinedAsHost(PlayerState self, bool isPrivate);
    void JoinedAsClient(PlayerState self, bool isPrivate);
    void HandlePropertyChanges(const RoomProperties& changed);
    void ClientConnected(const RoomPlayer& player);
    void ClientDisconnected(const RoomPlayer& player);
    void AddAIs(int count);
    void UpdateUserEntry(const std::string& uID);  // publishes the player's record
    void Update(float frameTime);
    void Reset();

private:
    static GC::GC_Multiplayer& gc_mp();
    static int FindFreeSeat();  // -1: none
    void Join(PlayerState self, int seat, bool isPrivate);
    void PublishList();

    int i_lastAI = 0;
};
