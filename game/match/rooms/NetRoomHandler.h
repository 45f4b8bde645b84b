#pragma once

#include "engine/base/Dictionary.h"
#include "engine/data/Binder.h"
#include "engine/net/RoomClient.h"
#include "engine/scene/Component.h"
#include "game/records/PlayerState.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace GC {
class GC_Multiplayer;
}
class GameController;

// The four seats of a room. Every client writes its own player into the room's properties; the host gives seats,
// fills a public room with computer opponents, one after the other, and counts down to the start. All clients read
// their list of players from what is written there, the host too.
//
//   a property for each player   his PlayerState, under his user ID ("ai_0" and so on: computer opponents)
//   "player_entries"             who sits where
//
// Whoever becomes host goes on from there, at any point.
class NetRoomHandler : public Component {
public:
    static constexpr int SEATS = 4;

    struct PlayerEntry {
        int i_ID = 0;  // the seat, from 1
        std::string s_uID;

        template <class Binder>
        void Bind(Binder& binder) {
            FIELD(i_ID);
            FIELD(s_uID);
        }
    };

    static inline Ref<NetRoomHandler> Instance;

    // --- what whoever leads the session does then
    std::function<void()> a_start, a_restart;                // the countdown is over
    std::function<void()> a_rejoinFailed;                    // the host never told the match
    std::function<void(const std::string& uID)> a_returned;  // he needs the whole match

    bool b_isLocal = false;  // a public match without other humans goes on without its room
    bool b_started = false;
    bool b_private = false;
    float f_readyStart = 0, f_readyRestart = 0;  // seconds left; 0: not counting
    bool b_rejoin_timeout = false;               // the host's snapshot of a running match is awaited
    float f_rejoin_timeout = 3;                  // seconds left of that
    float f_addAI_timer = 0;                     // seconds until the next computer opponent comes
    std::map<int, std::string> d_playerEntries;  // who sits where
    Dictionary<std::string, PlayerState> d_userEntries;
    std::vector<PlayerState> l_AIs;

    bool b_isHost() const;

    // --- the own player has entered a room
    void JoinedAsHost(const PlayerState& self, bool isPrivate);
    void JoinedAsClient(const PlayerState& self, bool isPrivate);
    void RejoinAsClient(const std::string& uID);  // and has caught up with its match
    void Reset();

    // --- what the room tells
    void HandlePropertyChanges(const RoomProperties& changed);
    void ClientConnected(const RoomPlayer& player);
    void ClientDisconnected(const RoomPlayer& player);
    void StartAsHost(double time) { Start(time); }
    void StartAsClient(double time) { Start(time); }
    void RestartAsHost(double time) { Restart(time); }
    void RestartAsClient(double time) { Restart(time); }
    void CheckRestart();  // after each vote
    // His line broke while the next match was voted on: the others wait for him, for a while.
    bool IsAwaited(const std::string& uID) const { return d_awaited.contains(uID); }

    // --- players
    void UpdateUserEntry(const std::string& uID, const PlayerState& state);  // tells all
    int GetPlayerEntry(const std::string& uID) const;                        // his seat, or -1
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
    void FreeSeat(const std::string& uID);
    bool MakeRoomFor(const std::string& uID);
    bool CanTakeSeat(const PlayerState& entry) const;
    void GiveSeats();
    void CheckGameStart();
    void WaitForSnapshot();
    void CountToStart();
    void CountToRestart();
    void WaitForTheLost();
    void FillWithAIs();
    void DrawTimer();

    Ref<GameController> m_session;                 // that of the own scene
    Dictionary<std::string, std::string> d_names;  // as players called themselves
    std::map<std::string, float> d_awaited;        // seconds that are left to them
};
