#include "tests/trial/MatchRelay.h"

#include "engine/data/Json.h"

#include <fmt/format.h>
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

// A game that is connected, as the room sees it.
class MatchRelay::Client : public Room::Client {
public:
    Client(MatchRelay& relay, int socket) : m_relay(relay), i_socket(socket) {}
    ~Client() override { close(i_socket); }
    Client(const Client&) = delete;
    Client& operator=(const Client&) = delete;

    void Send(const Connection::Bytes& frame, bool isBinary) override {
        isBinary ? SendEvent(*frame) : TellProperty(json::parse(*frame));
    }
    void Report(std::string_view what) override { m_relay.a_reported(s_uID, std::string(what)); }
    void OnRemoved(const char*) override {}
    double HeardAt() const override { return m_relay.d_clock; }
    void Disconnect() override {}
    bool AllowWaiting() override { return true; }
    std::string NetworkPrefix() const override { return s_uID; }

    MatchRelay& m_relay;
    const int i_socket;
    int i_number = 0;
    std::string s_uID, s_received;
    bool b_isStalled = false;

private:
    void SendEvent(const std::string& frame) {
        const auto byte = [&frame](size_t i) { return static_cast<uint8_t>(frame[i]); };
        const auto sender = m_relay.d_users.find(byte(0) << 8 | byte(1));
        m_relay.Queue(s_uID, Write({.i_code = byte(2),
                                    .i_kind = byte(3),
                                    .s_bytes = frame.substr(Room::EVENT_HEADER_SIZE),
                                    .s_from = sender == m_relay.d_users.end() ? std::string() : sender->second}));
    }
    // By a player's record, the others know whose messages about the board count.
    void TellProperty(const json& told) {
        PlayerState player;
        if (told["tell"] != "set" || told["key"] == Room::SEATS_KEY) return;
        if (Json::Read(told["value"].get<std::string>(), player) && !player.b_disconnected)
            m_relay.Queue(s_uID, {{"returned", told["key"]}});
    }
};

MatchRelay::MatchRelay(const std::filesystem::path& folder, const std::vector<PlayerState>& players)
    : m_clock(folder), m_room(Room::JUDGED, "relay", false, std::string()), s_path(folder / "room") {
    MatchPlayers::Seats seats;
    for (const PlayerState& player : players) {
        seats[player.i_index] = player.s_uID;
        m_room.Set(0, player.s_uID, player);
    }
    m_room.Set(0, Room::SEATS_KEY, seats);

    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    if (s_path.size() >= sizeof(address.sun_path)) throw std::runtime_error("the socket's path is too long");
    std::memcpy(address.sun_path, s_path.data(), s_path.size());
    i_listener = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    if (bind(i_listener, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0 || listen(i_listener, 8)) {
        throw std::runtime_error("can't create the socket " + s_path);
    }
}

MatchRelay::~MatchRelay() { close(i_listener); }

// --- Connections

std::string MatchRelay::Host() const {
    const Room::Player* host = m_room.PlayerOf(m_room.Master());
    return host ? host->s_user : std::string();
}

MatchRelay::Traffic MatchRelay::TrafficOf(const std::string& uID) const {
    const auto found = d_traffic.find(uID);
    return found == d_traffic.end() ? Traffic{} : found->second;
}

void MatchRelay::Join(Client& client, const std::string& uID) {
    client.s_uID = uID;
    // Messages left over from an earlier connection.
    std::erase_if(l_pending, [&uID](const PendingLine& pending) { return pending.s_to == uID; });
    client.i_number = m_room.Add(uID, client);
    d_users[client.i_number] = uID;
    Broadcast("joined", uID);
}

void MatchRelay::Drop(size_t index) {
    const std::unique_ptr<Client> client = std::move(l_clients[index]);
    l_clients.erase(l_clients.begin() + static_cast<std::ptrdiff_t>(index));
    if (client->i_number == 0) return;
    m_room.Remove(client->i_number, true);
    Broadcast("left", client->s_uID);
}

void MatchRelay::Disconnect(const std::string& uID) {
    for (size_t i = l_clients.size(); i-- > 0;) {
        if (l_clients[i]->s_uID == uID) Drop(i);
    }
}

void MatchRelay::Stall(const std::string& uID, bool on) {
    for (const auto& client : l_clients) {
        if (client->s_uID == uID) client->b_isStalled = on;
    }
}

// --- Input

void MatchRelay::Pump() {
    m_clock.Set(d_clock);
    Accept();
    ReadAll();
    if (d_clock >= d_nextCheck) {  // as the server does
        d_nextCheck = d_clock + 1;
        m_room.TellReturned();
        m_room.LandOverdue();
    }
    Deliver();
}

void MatchRelay::Accept() {
    for (int socket = 0; (socket = accept4(i_listener, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK)) >= 0;)
        l_clients.push_back(std::make_unique<Client>(*this, socket));
}

void MatchRelay::ReadAll() {
    std::array<char, 65536> part;
    for (size_t i = 0; i < l_clients.size();) {
        Client& client = *l_clients[i];
        if (client.b_isStalled) {
            ++i;
            continue;
        }
        ssize_t count = 0;
        while ((count = recv(client.i_socket, part.data(), part.size(), 0)) > 0) {
            client.s_received.append(part.data(), static_cast<size_t>(count));
        }
        const bool isGone = count == 0 || (errno != EAGAIN && errno != EWOULDBLOCK);
        size_t end = 0;
        while ((end = client.s_received.find('\n')) != std::string::npos) {
            const std::string line = client.s_received.substr(0, end);
            client.s_received.erase(0, end + 1);
            HandleLine(client, line);
        }
        isGone ? Drop(i) : static_cast<void>(++i);
    }
}

void MatchRelay::HandleLine(Client& client, const std::string& line) {
    const json told = json::parse(line);
    if (told.contains("join")) return Join(client, told["join"]);
    const auto bytes = told["bytes"].get<std::vector<uint8_t>>();
    const Message message{told["code"], told["kind"], {bytes.begin(), bytes.end()}, client.s_uID};
    Traffic& traffic = d_traffic[client.s_uID];
    ++traffic.i_messages;
    traffic.i_bytes += bytes.size();
    a_seen(message);

    const std::string receiver = told["to"];
    const Room::Player* target = m_room.PlayerOf(receiver);
    if (!receiver.empty() && !target) return;  // has just left
    const int to = target ? target->i_number : 0;
    const std::string header{static_cast<char>(to >> 8), static_cast<char>(to), static_cast<char>(message.i_code),
                             static_cast<char>(message.i_kind)};
    if (m_room.Receive(client.i_number, to, header + message.s_bytes) == Referee::Verdict::Impossible)
        client.Report(fmt::format("impossible by now: event {}", message.i_code));
}

// --- Output. Lines to one client keep their order.

json MatchRelay::Write(const Message& message) {
    return {{"code", message.i_code},
            {"kind", message.i_kind},
            {"bytes", std::vector<uint8_t>(message.s_bytes.begin(), message.s_bytes.end())},
            {"from", message.s_from}};
}

void MatchRelay::Queue(const std::string& to, const json& line) {
    l_pending.push_back({d_clock + d_delay, to, line.dump()});
}

void MatchRelay::Forge(const Message& message) {
    for (const Room::Player& player : m_room.Players()) {
        if (player.s_user != message.s_from) Queue(player.s_user, Write(message));
    }
}

void MatchRelay::Broadcast(const char* what, const std::string& uID) {
    json players = json::array();
    for (const Room::Player& player : m_room.Players()) players.push_back(player.s_user);
    for (const Room::Player& player : m_room.Players())
        Queue(player.s_user, {{what, uID}, {"players", players}, {"host", Host()}});
}

void MatchRelay::Deliver() {
    constexpr double SLACK = 1e-6;
    const std::string clock = json{{"clock", m_room.Time()}}.dump() + "\n";
    std::vector<std::string> texts(l_clients.size(), clock);
    std::erase_if(l_pending, [&](const PendingLine& line) {
        const auto client = std::ranges::find(l_clients, line.s_to, [](const auto& one) { return one->s_uID; });
        if (line.d_due > d_clock + SLACK || (client != l_clients.end() && (*client)->b_isStalled)) return false;
        if (client != l_clients.end()) texts[static_cast<size_t>(client - l_clients.begin())] += line.s_line + "\n";
        return true;
    });
    for (size_t i = 0; i < l_clients.size(); ++i) {
        if (l_clients[i]->b_isStalled) continue;
        // One step writes far less than the buffers of a local socket hold.
        if (send(l_clients[i]->i_socket, texts[i].data(), texts[i].size(), MSG_NOSIGNAL) < 0) continue;
    }
}
