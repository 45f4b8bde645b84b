#include "engine/net/Ping.h"

#include <errno.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/ip_icmp.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <thread>

namespace {

constexpr timeval TIMEOUT{5, 0};
constexpr int HTTPS_PORT = 443;

struct Socket {
    int i_descriptor;
    Socket(int family, int type, int protocol) : i_descriptor(socket(family, type | SOCK_CLOEXEC, protocol)) {
        setsockopt(i_descriptor, SOL_SOCKET, SO_SNDTIMEO, &TIMEOUT, sizeof TIMEOUT);
        setsockopt(i_descriptor, SOL_SOCKET, SO_RCVTIMEO, &TIMEOUT, sizeof TIMEOUT);
    }
    ~Socket() {
        if (i_descriptor >= 0) close(i_descriptor);
    }
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;
};

struct AddressList {
    addrinfo* m_first = nullptr;
    AddressList(const std::string& host, int port, int flags) {
        addrinfo wanted{};
        wanted.ai_socktype = SOCK_STREAM;
        wanted.ai_flags = flags;
        if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &m_first) != 0) m_first = nullptr;
    }
    ~AddressList() {
        if (m_first) freeaddrinfo(m_first);
    }
    AddressList(const AddressList&) = delete;
    AddressList& operator=(const AddressList&) = delete;
};

bool IsPortOpen(const std::string& host, int port) {
    const AddressList addresses(host, port, 0);
    for (const addrinfo* address = addresses.m_first; address; address = address->ai_next) {
        const Socket socket(address->ai_family, address->ai_socktype, address->ai_protocol);
        if (connect(socket.i_descriptor, address->ai_addr, address->ai_addrlen) == 0) return true;
    }
    return false;
}

// The kernel sets id and checksum, and delivers only replies to our own requests.
bool HasEcho(const std::string& address, std::atomic<bool>& isForbidden) {
    const AddressList addresses(address, 0, AI_NUMERICHOST);
    const addrinfo* const target = addresses.m_first;
    if (!target) return false;
    const bool isIPv6 = target->ai_family == AF_INET6;
    const Socket socket(target->ai_family, SOCK_DGRAM, isIPv6 ? static_cast<int>(IPPROTO_ICMPV6) : IPPROTO_ICMP);
    isForbidden = socket.i_descriptor < 0;
    if (isForbidden) return false;
    icmphdr request{};
    request.type = isIPv6 ? 128 : ICMP_ECHO;
    if (sendto(socket.i_descriptor, &request, sizeof request, 0, target->ai_addr, target->ai_addrlen) < 0) {
        isForbidden = errno == EPERM || errno == EACCES;
        return false;
    }
    char reply[64];
    return recv(socket.i_descriptor, reply, sizeof reply, 0) > 0;
}

template <class State, class Check>
void CheckAsync(std::shared_ptr<State> state, Check check) {
    ++state->i_running;
    std::thread([state = std::move(state), check = std::move(check)] {
        if (check(*state)) state->b_isAnswered = true;
        --state->i_running;
    }).detach();
}

}  // namespace

Ping Ping::Echo(const Purpose& purpose, const std::string& address) {
    const Ping ping;
    if (!purpose.a_isAllowed()) return ping;
    CheckAsync(ping.m_state, [address](auto& state) { return HasEcho(address, state.b_isForbidden); });
    CheckAsync(ping.m_state, [address](auto&) { return IsPortOpen(address, HTTPS_PORT); });
    return ping;
}

Ping Ping::Port(const Purpose& purpose, const std::string& host, int port) {
    const Ping ping;
    if (!purpose.a_isAllowed()) return ping;
    CheckAsync(ping.m_state, [host, port](auto&) { return IsPortOpen(host, port); });
    return ping;
}
