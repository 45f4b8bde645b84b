#pragma once

#include "engine/scene/Component.h"
#include "game/older/transport/IMatchService.h"

#include <map>
#include <memory>
#include <string>

// A minimal lobby for developers: finds or creates a match and starts it together.

class mptest_lobbyPlayer;

// The host starts the match when all players are ready.
class mptest_lobby : public Component {
public:
    static inline Ref<mptest_lobby> Instance;
    static inline std::string s_status = "Offline";

    bool _isMatchmaking = false, _disconnectServer = false;
    uint64_t _currentMatchID = 0;
    Ref<mptest_lobbyPlayer> self;

    void StartMatchMaker();
    void StartMultiplayer();                       // joins the first match found, or creates one
    void ListMatches(IMatchService::Listed done);  // at most six
    void JoinMatch(uint64_t networkID);
    void CreateMatch(const std::string& name);
    void OnMatchCreate(const std::string& error, const IMatchService::RelayAddress& relay);
    void OnMatchJoined(const std::string& error, const IMatchService::RelayAddress& relay);
    void QuitHost();
    void QuitClient();
    void ForceStart();
    void SendReady();
    std::string Status() const { return s_status; }

    void UseService(std::unique_ptr<IMatchService> service) { m_service = std::move(service); }
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void HandleEvent(const IMatchService::Event& event);
    void Quit(const char* hook);
    void CheckReady();

    std::unique_ptr<IMatchService> m_service;
    std::map<int, bool> d_ready;  // by connection; 0: the local player
    bool b_isHost = false;
};

// The local player, who is ready immediately.
class mptest_lobbyPlayer : public Component {
public:
    void OnClientEnterLobby(bool isLocal);
    void OnStartAuthority();
    void OnStartLocalPlayer() { SendReadyToBeginMessage(); }
    void OnClickReady() { SendReadyToBeginMessage(); }
    void OnPlayerListChanged(int index);
    void Bind(Binder& binder) override;

private:
    void SendReadyToBeginMessage();
};

// An object known to all players by its number.
class mptest : public Component {
public:
    static inline std::map<std::string, Ref<mptest>> players;
    static inline Ref<mptest> self;

    void OnStartLocalPlayer() { self = this; }
    void OnCreate() override;
    void OnDestroy() override;
};

class NetworkManagerLogger : public Component {
public:
    static void OnClientConnect(const std::string& address, int connection);
};

class NetworkPlayerLogger : public Component {};
