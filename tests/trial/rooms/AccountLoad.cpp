#include "tests/trial/rooms/AccountLoad.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>

namespace {

constexpr int MATCHES = 4;  // per player: three are lost, and there are three hearts

// A persistent connection, as the game uses.
class Connection {
public:
    explicit Connection(const std::string& address) {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_port = htons(static_cast<uint16_t>(std::stoi(address.substr(address.rfind(':') + 1))));
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const int now = 1;
        setsockopt(i_socket, IPPROTO_TCP, TCP_NODELAY, &now, sizeof now);
        b_isOpen = connect(i_socket, reinterpret_cast<sockaddr*>(&place), sizeof place) == 0;
    }
    ~Connection() { close(i_socket); }
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    // Returns the body; empty when the connection is lost.
    std::string Ask(const std::string& from, const std::string& command, const std::string& body) {
        const std::string request =
            fmt::format("POST /v1/{} HTTP/1.1\r\nHost: x\r\nForwarded: for={}\r\nContent-Length: {}\r\n\r\n{}", command,
                        from, body.size(), body);
        if (!b_isOpen || send(i_socket, request.data(), request.size(), MSG_NOSIGNAL) < 0) return {};
        std::string answer;
        char bytes[8192];
        while (true) {
            const ssize_t count = recv(i_socket, bytes, sizeof bytes, 0);
            if (count <= 0) {
                b_isOpen = false;
                return {};
            }
            answer.append(bytes, static_cast<size_t>(count));
            const size_t text = answer.find("\r\n\r\n"), length = answer.find("Content-Length: ");
            if (text == std::string::npos || length == std::string::npos) continue;
            if (answer.size() >= text + 4 + std::stoul(answer.substr(length + 16))) return answer.substr(text + 4);
        }
    }

private:
    int i_socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    bool b_isOpen = false;
};

std::string TokenIn(const std::string& answer) {
    const size_t begin = answer.find("\"token\":\"");
    return begin == std::string::npos ? "" : answer.substr(begin + 9, answer.find('"', begin + 9) - begin - 9);
}

}  // namespace

AccountLoad::AccountLoad(std::vector<std::string> servers, int players) : l_servers(std::move(servers)) {
    for (int i = 0; i < players; ++i) l_threads.emplace_back([this, i] { Play(i); });
}

void AccountLoad::End() {
    b_isEnding = true;
    for (std::thread& thread : l_threads) thread.join();
    l_threads.clear();
}

void AccountLoad::Play(int player) {
    Connection connection(l_servers[static_cast<size_t>(player) % l_servers.size()]);
    std::string network;
    const auto ask = [&](const std::string& command, const std::string& body) {
        const auto start = std::chrono::steady_clock::now();
        std::string answer = connection.Ask(network, command, body);
        const std::chrono::duration<float, std::milli> taken = std::chrono::steady_clock::now() - start;
        if (!answer.starts_with("{\"result\"")) ++i_refused;
        const std::lock_guard lock(m_lock);
        l_milliseconds.push_back(taken.count());
        return answer;
    };
    for (int round = 0; !b_isEnding; ++round) {
        network = fmt::format("11.{}.{}.{}", player & 255, round >> 8 & 255, round & 255);
        const std::string secret = fmt::format("somebody-{}-{}-0123456789", player, round);
        const std::string token = TokenIn(ask("getToken", fmt::format(R"({{"dID":"{}"}})", secret)));
        if (token.empty()) return;  // the server has ended
        ask("login", fmt::format(R"({{"token":"{}","dID":"{}"}})", token, secret));
        for (int match = 0; match < MATCHES && !b_isEnding; ++match) {
            const std::string fields =
                fmt::format(R"({{"token":"{}","room":"r{}","char":"c1","r":"{}"}})", token, match, match % 4 + 1);
            ask("startBattle", fields);
            ask("completeBattle", fields);
        }
        if (b_isEnding) return;  // maybe before the first match, so there is no reward to double
        ask("doubleReward", fmt::format(R"({{"token":"{}"}})", token));
        ++i_finished;
    }
}

std::string AccountLoad::Describe(double seconds) {
    const std::lock_guard lock(m_lock);
    if (l_milliseconds.empty()) return "nobody yet";
    const auto share = [&](double part) {
        const auto place =
            l_milliseconds.begin() + static_cast<std::ptrdiff_t>(part * static_cast<double>(l_milliseconds.size() - 1));
        std::nth_element(l_milliseconds.begin(), place, l_milliseconds.end());
        return *place;
    };
    return fmt::format(
        "{} players finished, {:.0f} commands a second, median {:.1f} ms, 99 of 100 below {:.0f} ms, {} refused",
        i_finished.load(), static_cast<double>(l_milliseconds.size()) / seconds, share(0.5), share(0.99),
        i_refused.load());
}
