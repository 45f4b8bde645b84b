#include "game/debug/galleries/RelayRoom.h"

#ifdef BUILD_DEVELOPMENT

#include "engine/base/Clock.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstring>
#include <stdexcept>

#include <fcntl.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

using Line = nlohmann::ordered_json;

RelayRoom::RelayRoom(const std::string& socketPath, std::string uID) : s_uID(std::move(uID)) {
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    if (socketPath.size() >= sizeof(address.sun_path)) throw std::runtime_error("the socket's path is too long");
    std::memcpy(address.sun_path, socketPath.data(), socketPath.size());
    i_socket = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (connect(i_socket, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0) {
        Close();
        throw std::runtime_error("no relay at " + socketPath);
    }
    Write({{"join", s_uID}});
}

RelayRoom::~RelayRoom() { Close(); }

void RelayRoom::Close() {
    if (i_socket >= 0) close(i_socket);
    i_socket = -1;
    s_host.clear();
}

double RelayRoom::Clock() const { return d_clock + Clock::GameTime() - d_clockReceived; }

// --- Sending

bool RelayRoom::Write(const Line& line) {
    const std::string text = line.dump() + "\n";
    size_t done = 0;
    while (i_socket >= 0 && done < text.size()) {
        const ssize_t count = send(i_socket, text.data() + done, text.size() - done, MSG_NOSIGNAL);
        if (count <= 0) {
            Close();
            return false;
        }
        done += static_cast<size_t>(count);
    }
    return i_socket >= 0;
}

bool RelayRoom::SendEvent(uint8_t code, const MatchPayload& payload, const std::string& to) {
    return Write({{"code", code},
                  {"kind", payload.i_kind},
                  {"bytes", std::vector<uint8_t>(payload.s_bytes.begin(), payload.s_bytes.end())},
                  {"to", to}});
}

// --- Receiving

void RelayRoom::Poll() {
    std::array<char, 65536> part;
    while (i_socket >= 0) {
        const ssize_t count = recv(i_socket, part.data(), part.size(), MSG_DONTWAIT);
        if (count < 0 && (errno == EAGAIN || errno == EWOULDBLOCK)) break;
        if (count <= 0) Close();
        if (count > 0) s_receiveBuffer.append(part.data(), static_cast<size_t>(count));
    }
    size_t end = 0;
    while ((end = s_receiveBuffer.find('\n')) != std::string::npos) {
        const std::string line = s_receiveBuffer.substr(0, end);
        s_receiveBuffer.erase(0, end + 1);
        HandleMessage(Line::parse(line));
    }
}

void RelayRoom::HandleMessage(const Line& line) {
    const auto tell = [&line](const char* member, const std::function<void(const std::string&)>& listener) {
        if (line.contains(member) && listener) listener(line[member]);
    };
    if (line.contains("clock")) {
        d_clock = line["clock"];
        d_clockReceived = Clock::GameTime();
    }
    if (line.contains("players")) l_players = line["players"].get<std::vector<std::string>>();
    if (line.contains("host")) s_host = line["host"];
    tell("joined", a_joined);
    tell("left", a_left);
    tell("returned", a_returned);
    if (!line.contains("code") || !a_received) return;
    const auto bytes = line["bytes"].get<std::vector<uint8_t>>();
    a_received(line["code"], {line["kind"], {bytes.begin(), bytes.end()}}, line["from"]);
}

#endif
