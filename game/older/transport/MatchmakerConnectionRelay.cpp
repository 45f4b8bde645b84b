// Responses of the match service, and the messages within a match.

#include "engine/base/Enums.h"
#include "engine/base/Log.h"
#include "game/older/transport/MatchmakerConnection.h"

#include <utility>

namespace {

// Looked up by position, so the strings must stay in the order of the enumerators. The names
// appear only in log lines.
constexpr const char* NameOf(MatchmakerConnection::HostType type) {
    return EnumTable<MatchmakerConnection::HostType, const char*>{"Public", "Private", "Rehost"}[type];
}
constexpr const char* NameOf(MatchmakerConnection::JoinType type) {
    return EnumTable<MatchmakerConnection::JoinType, const char*>{"Join", "Rejoin", "Reconnect"}[type];
}

}  // namespace

// --- created

void MatchmakerConnection::OnMatchCreate(bool success, const std::string& info, const RelayAddress& relay) {
    Log(success ? "Create match succeeded" : "Create match failed: " + info);
    if (!success) return ReportResult(HostType::Public, false);
    b_isPrivate = false;
    HandleCreated(relay, HostType::Public);
}

void MatchmakerConnection::OnPrivateMatchCreate(bool success, const std::string& info, const RelayAddress& relay) {
    Log(success ? "Create private match succeeded" : "Create private match failed: " + info);
    // A failure without a room still needs a code for the callback, hence the placeholder. When
    // the match was created but Open fails, HandleCreated reports s_privateRoomID with false
    // instead, so listeners must test the flag before using the code.
    if (!success) return ReportPrivateRoom(false, "00000");
    b_isPrivate = true;
    HandleCreated(relay, HostType::Private);
}

void MatchmakerConnection::OnMatchRehost(bool success, const std::string& info, const RelayAddress& relay) {
    Log(success ? "Create match succeeded" : "Create match failed: " + info);
    if (!success) return ReportResult(HostType::Rehost, false);
    reconnectInfo.i_domain = k_domain;
    HandleCreated(relay, HostType::Rehost);
}

// The common end of the three creation paths: store the match, open the relay as host, then report
// through the callback that belongs to type. reconnectInfo gets its role and netID only after Open
// has succeeded, so a failed start doesn't replace the match remembered there.
void MatchmakerConnection::HandleCreated(const RelayAddress& relay, HostType type) {
    matchInfo = relay;
    b_isHost = b_MatchCreated = true;
    SetupHost();
    const std::string error = m_service->Open(relay, true);
    if (!error.empty()) {
        Log("Failed to start server: " + error + ", " + NameOf(type));
        return ReportResult(type, false);
    }
    reconnectInfo.b_isHost = true;
    reconnectInfo.netID = relay.i_networkID;
    ReportResult(type, true);
}

// --- joined

void MatchmakerConnection::OnMatchJoined(bool success, const std::string& info, const RelayAddress& relay) {
    Log(success ? "Join match succeeded" : "Join match failed: " + info);
    if (!success) return ReportResult(JoinType::Join, false);
    HandleJoined(relay, JoinType::Join);
}

void MatchmakerConnection::OnMatchRejoined(bool success, const std::string& info, const RelayAddress& relay) {
    Log(success ? "Rejoin match succeeded" : "Join match failed: " + info);
    if (!success) return ReportResult(JoinType::Rejoin, false);
    HandleJoined(relay, JoinType::Rejoin);
}

void MatchmakerConnection::OnMatchReconnected(bool success, const std::string& info, const RelayAddress& relay) {
    Log(success ? "Reconnect match succeeded" : "Join match failed: " + info);
    if (!success) return ReportResult(JoinType::Reconnect, false);
    HandleJoined(relay, JoinType::Reconnect);
}

// The client's counterpart to HandleCreated. Reporting true means that the relay is open, not that
// the host has been reached: b_ConnectionEstablished follows when OnFrame polls the Connected
// event.
void MatchmakerConnection::HandleJoined(const RelayAddress& relay, JoinType type) {
    matchInfo = relay;
    b_MatchJoined = true;
    Log(fmt::format("Connecting to Address:{} Port:{} NetworKID: {} NodeID: {}", relay.s_address, relay.i_port,
                    relay.i_networkID, relay.i_nodeID));
    SetupHost();
    const std::string error = m_service->Open(relay, false);
    if (!error.empty()) {
        Log("Failed to connect server: " + error + ", " + NameOf(type));
        return ReportResult(type, false);
    }
    reconnectInfo.b_isHost = false;
    reconnectInfo.netID = relay.i_networkID;
    ReportResult(type, true);
}

// Gives m_HostId a value other than -1, which is what lets OnFrame poll the service for events.
void MatchmakerConnection::SetupHost() {
    Log("Initializing network transport");
    m_HostId = 0;
}

void MatchmakerConnection::ReportResult(HostType type, bool ok) {
    if (type == HostType::Private) return ReportPrivateRoom(ok, s_privateRoomID);
    // A copy, because the callback may start the next request.
    const Done done = type == HostType::Public ? _a_host : _a_rehost;
    if (done) done(ok);
}

void MatchmakerConnection::ReportPrivateRoom(bool ok, std::string code) {
    const HostedPrivately done = _a_hostPrivate;  // a copy, for the same reason
    if (done) done(ok, code);
}

void MatchmakerConnection::ReportResult(JoinType type, bool ok) {
    const Done done = type == JoinType::Join ? _a_join : type == JoinType::Rejoin ? _a_rejoin : _a_reconnect;
    if (done) done(ok);
}

void MatchmakerConnection::SetOpen(bool open) {
    if (!matchInfo || !b_isHost || !open) return;
    m_service->SetListed([this](const std::string& error) {
        b_isDiscoverable |= error.empty();
        Log(error.empty() ? "Set match attributes" : "Failed to set match attributes: " + error);
    });
}

// --- receiving

void MatchmakerConnection::OnFrame() {
    // m_HostId is tested before each event rather than once, so the loop stops as soon as a
    // listener sets it to -1. Events still queued then stay with the service.
    IMatchService::Event event;
    while (m_HostId != -1 && m_service->Poll(event)) HandleEvent(event);
}

void MatchmakerConnection::HandleEvent(const IMatchService::Event& event) {
    using Kind = IMatchService::Event::Kind;
    const std::string connection = std::to_string(event.i_connection);
    // Taken by value, so a listener that replaces its own callback doesn't destroy the function
    // that is running.
    const auto tell = [&](const ConnectionCallback listener) {
        if (listener) listener(connection);
    };
    switch (event.m_kind) {
        case Kind::RelayUp: return Log("Relay server connected");
        case Kind::RelayDown: return Log("Relay server disconnected");
        case Kind::Data:
            Log("Data event, ConnectionID:" + connection +
                " ChannelID: 0 Received Size: " + std::to_string(event.s_text.size()));
            m_LastReceivedMessage = event.s_text;
            if (const Received listener = OnReceive) listener(connection, event.s_text);
            return;
        case Kind::Connected:
            Log("Connected through relay, ConnectionID:" + connection + " ChannelID:0");
            b_ConnectionEstablished = true;
            m_ConnectionIds.push_back(event.i_connection);
            // A client also records its host as a connection, but has no listener to tell.
            if (b_isHost) tell(OnClientConnected);
            return;
        case Kind::Disconnected:
            Log("Connection disconnected, ConnectionID:" + connection);
            // The listener runs while the connection is still in m_ConnectionIds, so a Send to
            // everyone from within it still tries this one too.
            tell(b_isHost ? OnClientDisconnected : OnDisconnectedFromServer);
            std::erase(m_ConnectionIds, event.i_connection);
            return;
    }
}

// --- sending

void MatchmakerConnection::SendIf(const std::string& text, const std::function<bool(int)>& isMeant, const Done& done) {
    // Sends to each connection that isMeant accepts and reports one result for all. A failure is
    // logged but doesn't stop the loop: with connections 2, 3 and 4, Relay with butTo "3" tries 2
    // and 4, and if 2 fails, 4 is still tried and done receives false. If no connection is meant,
    // nothing is sent and done receives true.
    bool isSent = true;
    // Iterates over a copy, so the loop stays valid if the list changes while sending.
    for (const int connection : std::vector<int>(m_ConnectionIds)) {
        if (!isMeant(connection)) continue;
        const std::string error = m_service->Send(connection, text);
        if (error.empty()) continue;
        Log("Failed to send message: " + error);
        isSent = false;
    }
    if (done) done(isSent);
}

void MatchmakerConnection::Send(const std::string& text, Done done) {
    SendIf(text, [](int) { return true; }, done);
}

void MatchmakerConnection::SendTo(const std::string& text, const std::string& connection, Done done) {
    SendIf(text, [&](int one) { return std::to_string(one) == connection; }, done);
}

void MatchmakerConnection::Relay(const std::string& text, const std::string& butTo, Done done) {
    SendIf(text, [&](int one) { return std::to_string(one) != butTo; }, done);
}

// Only the host can do this. The id stays in m_ConnectionIds until the service reports
// Disconnected, which also tells OnClientDisconnected.
void MatchmakerConnection::DisconnectClient(const std::string& connection) {
    if (!b_isHost) return;
    // The ids are turned into text rather than the text into a number, so text that is no number
    // simply isn't found.
    const auto found = std::ranges::find(m_ConnectionIds, connection, [](int one) { return std::to_string(one); });
    const std::string error = found == m_ConnectionIds.end() ? "WrongConnection" : m_service->DisconnectClient(*found);
    Log(error.empty() ? "Disconnected client" : "Failed to disconnect client: " + error);
}

// --- for developers

void MatchmakerConnection::d_debug() {
    // Makes a callback that logs what and the id. It keeps just the pointer, so what must outlive
    // it, as string literals do. The leading :: picks the global Log over the member function of
    // that name.
    const auto log = [](const char* what) { return [what](const std::string& id) { ::Log::Info("{}{}", what, id); }; };
    Instance->Init([](const std::string& from,
                      const std::string& text) { ::Log::Info("Tester: Received from {}: {}", from, text); },
                   log("Tester: Client connected: "), log(""),
                   [](const std::string&) { ::Log::Info("Tester: Disconnected from server"); });
    Instance->Host([](bool) {});
}

void MatchmakerConnection::d_debug2() { SetupHost(); }

// For example "host 4711 2" for a host with two clients, or "none 0 0" before the first match.
std::string MatchmakerConnection::d_state() const {
    const char* role = !matchInfo ? "none" : b_isHost ? "host" : "client";
    return fmt::format("{} {} {}", role, matchInfo ? matchInfo->i_networkID : 0, m_ConnectionIds.size());
}

void MatchmakerConnection::d_host() { Host({}); }

void MatchmakerConnection::d_join() {
    Find([this](bool, const std::vector<std::string>& servers) {
        if (!servers.empty()) Join(servers.front(), {});
    });
}

void MatchmakerConnection::d_send(const std::string& text) { Send(text, {}); }

void MatchmakerConnection::d_sendTo(const std::string& text, const std::string& connection) {
    SendTo(text, connection, {});
}

void MatchmakerConnection::d_relay(const std::string& text, const std::string& butTo) { Relay(text, butTo, {}); }

// std::stoull throws if the text doesn't begin with a number or the number is too large.
void MatchmakerConnection::d_rehost(const std::string& id) { Rehost(std::stoull(id), {}); }

void MatchmakerConnection::d_rejoin(const std::string& id) { Rejoin(std::stoull(id), {}); }

void MatchmakerConnection::d_reconnect() { Reconnect({}); }
