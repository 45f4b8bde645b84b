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

// Leads from the screens' wishes to a match, and through it: finds, hosts and joins rooms, starts and restarts, takes
// a player back into a running match, and decides what becomes of one whose connection breaks.
//
//   NetConnectionTester::Instance->Net_Public("c1", "s1_1", [] { TellFailure(); });
//
// A success calls nothing back: the lobby shows what GC_Multiplayer holds. NetRoomHandler gives the seats,
// MatchMessenger carries what is played.
class NetConnectionTester : public Component {
public:
    using Action = std::function<void()>;

    // A wish that is issued again when its room is lost before the match.
    struct ConnectionParam {
        std::string ID;  // the room's number, to join one
        std::string cID, sID;
        Action a_fail, a_notfound;
        MPType type = MPType::Public;
    };

    static inline Ref<NetConnectionTester> Instance;

    bool b_isPublic = false;
    std::optional<ConnectionParam> connectionParam;  // until the match begins

    // --- rooms
    void Net_Public(const std::string& cID, const std::string& sID, Action fail);
    void Net_PrivateHost(const std::string& cID, const std::string& sID, Action fail);
    void Net_PrivateJoin(const std::string& code, const std::string& cID, const std::string& sID, Action fail,
                         Action notFound);
    void Net_Disconnect();  // out of everything
    void Net_DisconnectAndRejoin(const std::string& roomID, Action success, Action fail, Action notFound);

    // --- matches. Only the host may
    void Net_PsuedoStart();  // fills the free seats; the countdown follows
    void Net_Start();
    void Net_Restart();
    void Net_SendRejoin(const std::string& uID);  // the whole match, to who is back

    void FailRejoin();  // the host never told it
    void d_debug();     // is a match kept, to come back to?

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
    void DeclineRematch();
    void Register(bool asHost);
    void Fail(const char* what);
    void Net_ReJoin(const std::string& roomID, Action fail, Action notFound);
    void Net_Left();
    void Net_LostConnection();
    void StartAsClient(double time);
    void RestartAsClient(double time);
    void ExchangeThemes(const NetMessage_SKILL& message);
    void PublishSelf();
    bool IsEverybodySimulatedHere() const;  // no other human takes part
    bool MayComeBack() const;
    void GoOnAlone();
    void SetLocal(bool local);
    void ApplySnapshot();

    Ref<GameController> m_session;  // that of the own scene, whichever is shown
    Ref<NetConnection> m_room;
    Ref<NetRoomHandler> m_handler;
    std::unique_ptr<MatchMessenger> m_messenger;

    // --- coming back
    Action _a_rejoin_success, _a_rejoin_failure;
    std::optional<NetMessage_SRV_REJOIN> _cached_rejoin;
    std::vector<Action> l_sinceSnapshot;  // what was told behind it, to be heard once it stands
    int i_request = 0;                    // answers to older ones come too late
};
