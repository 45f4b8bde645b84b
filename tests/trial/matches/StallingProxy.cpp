#include "tests/trial/matches/StallingProxy.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <chrono>
#include <stdexcept>
#include <vector>

namespace {

constexpr int TICK = 5;  // milliseconds

sockaddr_in Loopback(int port) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(static_cast<uint16_t>(port));
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return place;
}

int NewSocket() { return socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0); }

void SetNoDelay(int file) {
    const int yes = 1;
    setsockopt(file, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
}

}  // namespace

StallingProxy::StallingProxy(const std::string& server) : i_listener(NewSocket()), i_serverPort(PortOf(server)) {
    sockaddr_in place = Loopback(0);
    auto* plain = reinterpret_cast<sockaddr*>(&place);
    socklen_t size = sizeof place;
    if (bind(i_listener, plain, size) != 0 || listen(i_listener, 64) != 0 || getsockname(i_listener, plain, &size) != 0)
        throw std::runtime_error("can't listen on a local port");
    i_port = ntohs(place.sin_port);
    m_thread = std::thread([this] { Run(); });
}

StallingProxy::~StallingProxy() {
    b_isEnding = true;
    m_thread.join();
    for (const auto& [file, peer] : d_peers) close(file);
    close(i_listener);
}

std::string StallingProxy::Address() const { return "http://127.0.0.1:" + std::to_string(i_port); }

void StallingProxy::Run() {
    while (!b_isEnding) {
        if (b_isStalled) {
            std::this_thread::sleep_for(std::chrono::milliseconds(TICK));
            continue;
        }
        std::vector<pollfd> files{{i_listener, POLLIN, 0}};
        for (const auto& [file, peer] : d_peers) files.push_back({file, POLLIN, 0});
        poll(files.data(), files.size(), TICK);
        if (files.front().revents != 0) Accept();
        for (size_t i = 1; i < files.size(); ++i) {
            if (files[i].revents != 0 && d_peers.contains(files[i].fd)) Forward(files[i].fd);
        }
    }
}

void StallingProxy::Accept() {
    const int client = accept4(i_listener, nullptr, nullptr, SOCK_CLOEXEC), server = NewSocket();
    const sockaddr_in place = Loopback(i_serverPort);
    if (client < 0 || connect(server, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0) {
        if (client >= 0) close(client);
        close(server);
        return;
    }
    SetNoDelay(client);
    SetNoDelay(server);
    d_peers[client] = server;
    d_peers[server] = client;
}

void StallingProxy::Forward(int from) {
    std::array<char, 65536> part;
    const ssize_t count = recv(from, part.data(), part.size(), 0);
    if (count <= 0) return Close(from);
    for (ssize_t sent = 0; sent < count;) {
        const ssize_t now = send(d_peers[from], part.data() + sent, static_cast<size_t>(count - sent), MSG_NOSIGNAL);
        if (now <= 0) return Close(from);
        sent += now;
    }
}

void StallingProxy::Close(int file) {
    const int peer = d_peers[file];
    for (const int end : {file, peer}) {
        d_peers.erase(end);
        close(end);
    }
}
