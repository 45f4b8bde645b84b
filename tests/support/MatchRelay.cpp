#include "tests/support/MatchRelay.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstring>
#include <stdexcept>

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

using nlohmann::json;

MatchRelay::MatchRelay(std::string socketPath) : s_path(std::move(socketPath)) {
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    if (s_path.size() >= sizeof(address.sun_path)) throw std::runtime_error("the socket's path is too long");
    std::memcpy(address.sun_path, s_path.data(), s_path.size());
    unlink(s_path.c_str());
    i_listener = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    if (bind(i_listener, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0 || listen(i_listener, 8)) {
        throw std::runtime_error("can't create the socket " + s_path);
    }
}

MatchRelay::~MatchRelay() {
    for (const Client& client : l_clients) close(client.i_socket);
    close(i_listener);
    unlink(s_path.c_str());
}

// --- Connections

const MatchRelay::Client* MatchRelay::Find(const std::string& uID) const {
    const auto found = std::ranges::find(l_clients, uID, &Client::s_uID);
    return found == l_clients.end() || uID.empty() ? nullptr : &*found;
}

std::string MatchRelay::Host() const {
    const auto oldest = std::ranges::find_if(l_clients, [](const Client& client) { return !client.s_uID.empty(); });
    return oldest == l_clients.end() ? std::string() : oldest->s_uID;
}

json MatchRelay::Players() const {
    json players = json::array();
    for (const Client& client : l_clients) {
        if (!client.s_uID.empty()) players.push_back(client.s_uID);
    }
    return players;
}

MatchRelay::Traffic MatchRelay::TrafficOf(const std::string& uID) const {
    const auto found = std::ranges::find(l_traffic, uID, &std::pair<std::string, Traffic>::first);
    return found == l_traffic.end() ? Traffic{} : found->second;
}

void MatchRelay::Join(Client& client, const std::string& uID) {
    client.s_uID = uID;
    // Messages left over from an earlier connection.
    std::erase_if(l_pending, [&uID](const PendingLine& pending) { return pending.s_to == uID; });
    Broadcast({{"joined", uID}, {"players", Players()}, {"host", Host()}});
}

void MatchRelay::Drop(size_t index) {
    const std::string uID = l_clients[index].s_uID;
    close(l_clients[index].i_socket);
    l_clients.erase(l_clients.begin() + static_cast<std::ptrdiff_t>(index));
    if (!uID.empty()) Broadcast({{"left", uID}, {"players", Players()}, {"host", Host()}});
}

void MatchRelay::Disconnect(const std::string& uID) {
    for (size_t i = l_clients.size(); i-- > 0;) {
        if (l_clients[i].s_uID == uID) Drop(i);
    }
}

void MatchRelay::Stall(const std::string& uID, bool on) {
    const auto client = std::ranges::find(l_clients, uID, &Client::s_uID);
    if (client != l_clients.end()) client->b_isStalled = on;
}

// --- Input

void MatchRelay::Pump() {
    Accept();
    ReadAll();
    Deliver();
}

void MatchRelay::Accept() {
    for (int socket = 0; (socket = accept4(i_listener, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK)) >= 0;) {
        l_clients.push_back({.i_socket = socket, .s_uID = {}, .s_received = {}});
    }
}

void MatchRelay::ReadAll() {
    std::array<char, 65536> part;
    for (size_t i = 0; i < l_clients.size();) {
        if (l_clients[i].b_isStalled) {
            ++i;
            continue;
        }
        ssize_t count = 0;
        while ((count = recv(l_clients[i].i_socket, part.data(), part.size(), 0)) > 0) {
            l_clients[i].s_received.append(part.data(), static_cast<size_t>(count));
        }
        const bool isGone = count == 0 || (errno != EAGAIN && errno != EWOULDBLOCK);
        size_t end = 0;
        while ((end = l_clients[i].s_received.find('\n')) != std::string::npos) {
            const std::string line = l_clients[i].s_received.substr(0, end);
            l_clients[i].s_received.erase(0, end + 1);
            HandleLine(l_clients[i], line);
        }
        isGone ? Drop(i) : static_cast<void>(++i);
    }
}

void MatchRelay::HandleLine(Client& client, const std::string& line) {
    const json told = json::parse(line);
    if (told.contains("join")) return Join(client, told["join"]);
    if (told.contains("returned")) return Broadcast(told);
    const auto bytes = told["bytes"].get<std::vector<uint8_t>>();
    Message message{told["code"], told["kind"], {bytes.begin(), bytes.end()}, client.s_uID, told["to"]};
    auto traffic = std::ranges::find(l_traffic, client.s_uID, &std::pair<std::string, Traffic>::first);
    if (traffic == l_traffic.end()) traffic = l_traffic.insert(traffic, {client.s_uID, {}});
    ++traffic->second.i_messages;
    traffic->second.i_bytes += bytes.size();
    if (a_seen) a_seen(message);
    Forge(message);
}

// --- Output. Lines to one client keep their order.

void MatchRelay::Forge(const Message& message) {
    const json line{{"code", message.i_code},
                    {"kind", message.i_kind},
                    {"bytes", std::vector<uint8_t>(message.s_bytes.begin(), message.s_bytes.end())},
                    {"from", message.s_from}};
    for (const Client& client : l_clients) {
        const bool isMeant = message.s_to.empty() ? client.s_uID != message.s_from : client.s_uID == message.s_to;
        if (isMeant) l_pending.push_back({d_clock + d_delay, client.s_uID, line.dump()});
    }
}

void MatchRelay::Broadcast(const json& line) {
    for (const Client& client : l_clients) {
        l_pending.push_back({d_clock + d_delay, client.s_uID, line.dump()});
    }
}

void MatchRelay::Deliver() {
    constexpr double SLACK = 1e-6;
    const std::string clock = json{{"clock", d_clock}}.dump() + "\n";
    std::vector<std::string> texts(l_clients.size(), clock);
    std::erase_if(l_pending, [&](const PendingLine& line) {
        const auto client = std::ranges::find(l_clients, line.s_to, &Client::s_uID);
        if (line.d_due > d_clock + SLACK || (client != l_clients.end() && client->b_isStalled)) return false;
        if (client != l_clients.end()) texts[static_cast<size_t>(client - l_clients.begin())] += line.s_line + "\n";
        return true;
    });
    for (size_t i = 0; i < l_clients.size(); ++i) {
        if (l_clients[i].b_isStalled) continue;
        // One step writes far less than the buffers of a local socket hold.
        if (send(l_clients[i].i_socket, texts[i].data(), texts[i].size(), MSG_NOSIGNAL) < 0) continue;
    }
}
