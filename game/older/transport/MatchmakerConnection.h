/*
 * Declares a connection that works through an exchangeable match service. Public requests keep
 * their callback in a field, and private helpers pass them to the service along with the member
 * function that handles the reply. The state of the current match is shared by all of these steps
 * and is reset in one place, when a match has been left. As there is one callback field per kind
 * of request, a second request of the same kind replaces the callback of the first.
 */
#pragma once

#include "game/older/transport/ConnectionAdaptor.h"
#include "game/older/transport/IMatchService.h"

#include <map>
#include <memory>
#include <optional>

// Finds, creates and joins matches, and recovers from a lost host: one client creates a new match named after the old
// one's id (Rehost), the others search for it (Rejoin), and so does the previous host (Reconnect).
//
//   connection.Init(receive, connected, disconnected, lost);
//   connection.Find([&](bool, const auto& servers) { connection.Join(servers[0], joined); });
//
// Requests made while leaving a match wait until that has finished.
// Sources: MatchmakerConnection.cpp (requests), ...Relay (responses and messages).
class MatchmakerConnection : public ConnectionAdaptor {
public:
    // k_domain is the domain of public matches. Private ones use their code, which is never 0, so
    // the two don't mix in a search.
    static constexpr int k_ServerPort = 25000, k_MaxMessageSize = 65535, k_domain = 0;

    enum class HostType { Public, Private, Rehost };
    // Tells ReportResult which kind of request has ended.
    enum class JoinType { Join, Rejoin, Reconnect };

    struct ReconnectInfo {
        bool b_isHost = false;
        uint64_t netID = 0;  // id of the last match
        int i_domain = 0;    // search domain; the code of a private match
        void Bind(Binder& binder);
    };

    // The connection created last. It is cleared on destruction only if it still points to that
    // object.
    static inline Ref<MatchmakerConnection> Instance;

    // The domain is filled in before a match is created or entered, so that Reconnect can look in
    // the same place later.
    ReconnectInfo reconnectInfo;
    bool b_ConnectionEstablished = false, b_MatchCreated = false, b_MatchJoined = false;
    // Empty without a match. Drop relies on this to decide whether the service has to be told
    // about leaving.
    std::optional<IMatchService::RelayAddress> matchInfo;
    int m_HostId = -1;                 // -1: none
    std::vector<int> m_ConnectionIds;  // in order of connection
    std::string m_LastReceivedMessage;
    // The keys are local numbers handed out by Find, valid as server ids for Join.
    std::map<std::string, IMatchService::Match> d_matchInfos;  // from the latest listing
    // Despite its name a counter for those keys, not an id of the service. It returns to 0 when a
    // match has been left.
    int i_lastNetworkID = 0;
    // If set, gets the messages in place of the normal log.
    std::function<void(const std::string&)> _a_log;

    // Call it before OnCreate, which otherwise installs a RoomMatchService. The previous service
    // is destroyed at once.
    void UseService(std::unique_ptr<IMatchService> service) { m_service = std::move(service); }

    void Find(Found done) override { Find(std::move(done), k_domain, "public"); }
    void Find(Found done, int domain, const std::string& filter);
    void Host(Done done) override;
    void HostPrivate(HostedPrivately done) override;
    void Join(const std::string& serverID, Done done) override;
    void JoinPrivate(const std::string& code, Done done) override;
    void Send(const std::string& text, Done done) override;
    void SendTo(const std::string& text, const std::string& connection, Done done) override;
    void Relay(const std::string& text, const std::string& butTo, Done done) override;
    void SetOpen(bool open) override;
    // Leaves without a next step; requests that are already waiting still run afterwards.
    void Disconnect() override { Drop({}); }
    void DisconnectClient(const std::string& connection) override;

    void Rehost(uint64_t id, Done done);
    void Rejoin(uint64_t id, Done done);
    // Passes a copy, so that the retries keep looking for the old match even when reconnectInfo
    // changes on the way.
    void Reconnect(Done done) { Reconnect(reconnectInfo, std::move(done), 5); }
    void Log(const std::string& text);

    // --- responses of the service
    using RelayAddress = IMatchService::RelayAddress;
    virtual void OnMatchCreate(bool success, const std::string& info, const RelayAddress& relay);
    virtual void OnPrivateMatchCreate(bool success, const std::string& info, const RelayAddress& relay);
    virtual void OnMatchRehost(bool success, const std::string& info, const RelayAddress& relay);
    virtual void OnMatchJoined(bool success, const std::string& info, const RelayAddress& relay);
    virtual void OnMatchRejoined(bool success, const std::string& info, const RelayAddress& relay);
    void OnMatchReconnected(bool success, const std::string& info, const RelayAddress& relay);

    void d_debug();
    void d_debug2();
    std::string d_state() const;  // for the driver
    void d_host();
    void d_join();
    void d_send(const std::string& text);
    void d_sendTo(const std::string& text, const std::string& connection);
    void d_relay(const std::string& text, const std::string& butTo);
    void d_rehost(const std::string& id);
    void d_rejoin(const std::string& id);
    void d_reconnect();

    void OnCreate() override;
    void OnFrame() override;
    void OnQuit() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    using ResponseHandler = void (MatchmakerConnection::*)(bool, const std::string&, const RelayAddress&);

    // Leaves the match and then runs the step, which may be empty.
    void Drop(std::function<void()> then);
    void RunAfterDrop(std::function<void()> request);
    void FinishDrop();
    void Create(const std::string& name, int domain, ResponseHandler handler);
    void Enter(uint64_t networkID, int domain, ResponseHandler handler);
    void HostPrivate(int tries);
    void Rejoin(uint64_t id, Done done, int tries);
    void Reconnect(ReconnectInfo info, Done done, int tries);
    // Enters a match named after the id, or calls again after a pause if there is none.
    void SearchAndJoin(uint64_t id, ResponseHandler handler, std::function<void()> again);
    void HandleCreated(const RelayAddress& relay, HostType type);
    void HandleJoined(const RelayAddress& relay, JoinType type);
    void SetupHost();
    void ReportResult(HostType type, bool ok);
    void ReportPrivateRoom(bool ok, std::string code);
    void ReportResult(JoinType type, bool ok);
    void HandleEvent(const IMatchService::Event& event);
    void SendIf(const std::string& text, const std::function<bool(int)>& isMeant, const Done& done);

    std::unique_ptr<IMatchService> m_service;
    // True from the start of leaving until the service has answered. Meanwhile requests go to
    // l_afterDrop instead of the service.
    bool b_isDropping = false;
    std::vector<std::function<void()>> l_afterDrop;
    Done _a_host, _a_join, _a_rehost, _a_rejoin, _a_reconnect;
    HostedPrivately _a_hostPrivate;
};
