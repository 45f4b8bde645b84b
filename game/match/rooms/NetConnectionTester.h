#pragma once

#include "engine/scene/Component.h"
#include "game/match/rooms/MPType.h"
#include "game/match/rooms/MatchMessenger.h"
#include "game/match/rooms/NetRoomHandler.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class GameController;
class NetConnection;

// Controls the way to a match and through it: finds, creates and joins rooms, starts matches and rematches, rejoins a
// running match, and handles lost connections.
//
//   NetConnectionTester::Instance->Net_Public("c1", "s1_1", [] { LogFailure(); });
//
// There is no callback for success: the lobby shows the state of GC_Multiplayer. NetRoomHandler assigns the seats,
// MatchMessenger transmits the match.
class NetConnectionTester : public Component {
public:
    using Action = std::function<void()>;

    // A request that is repeated if its room is lost before the match starts.
    struct ConnectionParam {
        std::string ID;  // the room's number; a new room has none yet
        std::string cID, sID;
        Action a_fail, a_notfound;
        MPType type = MPType::Public;
        double d_returnEnd = 0;  // until then, a player who has lost the room tries to return; 0: hasn't lost it
    };

    static inline Ref<NetConnectionTester> Instance;

    bool b_isPublic = false;
    std::optional<ConnectionParam> connectionParam;  // until the match begins

    // --- rooms
    void Net_Public(const std::string& cID, const std::string& sID, Action fail);
    void Net_PrivateHost(const std::string& cID, const std::string& sID, Action fail);
    void Net_PrivateJoin(const std::string& code, const std::string& cID, const std::string& sID, Action fail,
                         Action notFound);
    void Net_Disconnect();  // leaves the room and disconnects
    void Net_DisconnectAndRejoin(const std::string& roomID, Action success, Action fail, Action notFound);

    // --- matches; only for the host
    void Net_PsuedoStart();  // fills free seats and starts the countdown
    void Net_Start();
    void Net_Restart();
    void Net_SendRejoin(const std::string& uID);  // sends the whole match to a returning player

    void FailRejoin();  // the host didn't send the match in time
    void d_debug();     // logs whether there is a match to rejoin

    void OnCreate() override { Instance = this; }
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    GC::GC_Multiplayer& gc_mp() const;
    void Request(ConnectionParam wish);
    void Net_Leave();
    void ClearMatch(bool resetProgress);
    void LeaveAndDisconnect();
    void Register(bool asHost);
    void Fail(const char* what);
    void Net_ReJoin(const std::string& roomID, Action fail, Action notFound);
    void Net_Left();
    void FollowRoom();
    void LeaveHost();
    void Net_LostConnection();
    void ReturnToLobby();
    Routine ReturnLater();
    void StartAsClient(double time);
    void RestartAsClient(double time);
    void BeAwayIfPaused();
    void ExchangeThemes(const NetMessage_SKILL& message);
    void PublishSelf();
    bool IsEverybodySimulatedHere() const;  // nobody else plays, or will be back
    bool CanRejoin() const;
    bool IsGathering() const;  // friends are in a private room, and no match is running
    void ContinueOffline();
    void SetLocal(bool local);
    void RunAfterSnapshot(Action event);
    void ApplySnapshot();
    void RejoinAsHost();

    Ref<GameController> m_session;  // the session of this scene, whether visible or not
    Ref<NetConnection> m_room;
    Ref<NetRoomHandler> m_handler;
    std::unique_ptr<MatchMessenger> m_messenger;

    // --- rejoining
    Action _a_rejoin_success, _a_rejoin_failure;
    std::optional<NetMessage_SRV_REJOIN> _cached_rejoin;
    std::vector<Action> l_eventsSinceSnapshot;  // events received after the snapshot, handled once it is loaded
    // The match as this client knew it, in case all have lost their connections: the first to return leads on from it.
    std::optional<NetMessage_SRV_REJOIN> m_lastMatchState;
    int i_request = 0;  // to ignore late answers to earlier requests
};
