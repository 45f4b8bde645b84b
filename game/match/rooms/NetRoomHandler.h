#pragma once

#include "engine/base/Dictionary.h"
#include "engine/data/Binder.h"
#include "engine/net/RoomClient.h"
#include "engine/scene/Component.h"
#include "game/rules/MatchPlayers.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace GC {
class GC_Multiplayer;
}
class GameController;

// Manages the four seats of a room. Every client stores its own player in the room's properties; the host assigns
// seats, fills a public room with computer players one by one, and starts the countdown. All clients, including the
// host, read the list of players from these properties.
//
//   a property per player    their PlayerState, by user ID ("ai_0" and so on: computer players)
//   "player_entries"         the seats
//
// A new host can continue at any point.
class NetRoomHandler : public Component {
public:
    static constexpr int SEATS = MatchPlayers::SEATS;
    using PlayerEntry = MatchPlayers::PlayerEntry;

    static inline Ref<NetRoomHandler> Instance;

    // --- callbacks for the code that connects the session
    std::function<void()> a_start, a_restart;                // the countdown is over
    std::function<void()> a_rejoinFailed;                    // the host didn't send the match in time
    std::function<void(const std::string& uID)> a_returned;  // a player has returned and needs the whole match

    bool b_isLocal = false;  // a public match without other humans continues without its room
    bool b_started = false;
    bool b_private = false;
    float f_readyStart = 0, f_readyRestart = 0;  // remaining seconds of the countdown; 0: not running
    bool b_rejoin_timeout = false;               // waiting for the host's snapshot of a running match
    float f_rejoin_timeout = 3;                  // remaining seconds of that wait
    float f_addAI_timer = 0;                     // seconds until the next computer player joins
    std::map<int, std::string> d_playerEntries;  // user IDs by seat
    Dictionary<std::string, PlayerState> d_userEntries;
    std::vector<PlayerState> l_AIs;

    bool b_isHost() const;

    // --- the local player has joined a room
    void JoinedAsHost(const PlayerState& self, bool isPrivate);
    void JoinedAsClient(const PlayerState& self, bool isPrivate);
    void RejoinAsClient(const std::string& uID);  // after the match was restored
    void Reset();

    // --- events of the room
    void HandlePropertyChanges(const RoomProperties& changed);
    void ClientConnected(const RoomPlayer& player);
    void ClientDisconnected(const RoomPlayer& player);
    void StartAsHost(double time) { Start(time); }
    void StartAsClient(double time) { Start(time); }
    void RestartAsHost(double time) { Restart(time); }
    void RestartAsClient(double time) { Restart(time); }
    void CheckRestart();  // called after each vote
    // The player lost their connection during the vote on a rematch: the others wait for a while.
    bool IsAwaited(const std::string& uID) const { return d_reconnectSeconds.contains(uID); }

    // --- players
    void UpdateUserEntry(const std::string& uID, const PlayerState& state);  // publishes the player's record
    int GetPlayerEntry(const std::string& uID) const;                        // the player's seat, or -1
    // The host wants to begin: computer players take all free seats, also of players who leave before the match.
    void FillSeats() { b_fillsSeats = true; }
    void AddAIs(int count, bool char_name);  // named after their characters, or as guests
    void RemoveAIs(int count);
    void ReplaceDisconnectedWithAIs();

    void OnCreate() override { Instance = this; }
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    GC::GC_Multiplayer& gc_mp() const;
    void Join(PlayerState self, bool isPrivate);
    void Start(double time);
    void Restart(double time);
    void HandleUserEntry(const std::string& uID);
    void HandlePlayerEntry();
    void UpdatePlayerEntries();
    void TellOlderServer(const PlayerState& player);
    void FreeSeat(const std::string& uID);
    bool ReplaceAI(const std::string& uID);
    bool CanTakeSeat(const PlayerState& entry) const;
    void GiveSeats();
    void CheckGameStart();
    void UpdateRejoinTimeout();
    void UpdateStartTimer();
    void UpdateRestartTimer();
    void BeginRematch();
    void UpdateAwaitedPlayers();
    void FillWithAIs();
    void ResetAITimer();

    Ref<GameController> m_session;  // the session of this scene
    bool b_fillsSeats = false;
    Dictionary<std::string, std::string> d_names;     // names chosen by the players
    std::map<std::string, float> d_reconnectSeconds;  // disconnected players and the remaining seconds to wait for them
};
