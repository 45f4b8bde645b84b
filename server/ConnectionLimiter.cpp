#include "server/ConnectionLimiter.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int PART = 8;       // a network may use 1/PART of the free connections
constexpr int MIN_COUNT = 4;  // even if the server is almost full

}  // namespace

int ConnectionLimiter::MaxPerNetwork() const { return std::max((i_max - i_count) / PART, MIN_COUNT); }

ConnectionLimiter::Place::Place(ConnectionLimiter& limiter, std::string network)
    : m_limiter(limiter), s_network(std::move(network)) {
    ++m_limiter.i_count;
    ++Count();
}

ConnectionLimiter::Place::~Place() {
    EndWaiting();
    --m_limiter.i_count;
    --Count();
    const auto usage = m_limiter.d_networks.find(s_network);
    if (usage->second.i_requests + usage->second.i_sockets == 0) m_limiter.d_networks.erase(usage);
}

int& ConnectionLimiter::Place::Count() {
    Usage& usage = m_limiter.d_networks[s_network];
    return b_isSocket ? usage.i_sockets : usage.i_requests;
}

bool ConnectionLimiter::Place::MakeRoom() {
    if (s_network.empty() || Count() <= m_limiter.MaxPerNetwork()) return true;
    const std::list<Place*>& waiting = m_limiter.d_networks[s_network].l_waiting;
    if (waiting.empty()) return false;
    Place& longest = *waiting.front();
    const std::function<void()> close = longest.a_close;
    longest.EndWaiting();
    close();
    return true;
}

void ConnectionLimiter::Place::BeginWaiting(std::function<void()> close) {
    EndWaiting();
    a_close = std::move(close);
    std::list<Place*>& waiting = m_limiter.d_networks[s_network].l_waiting;
    m_waiting = waiting.insert(waiting.end(), this);
}

void ConnectionLimiter::Place::EndWaiting() {
    if (!std::exchange(a_close, nullptr)) return;
    m_limiter.d_networks[s_network].l_waiting.erase(m_waiting);
}

bool ConnectionLimiter::Place::BecomeSocket(const std::string& network) {
    EndWaiting();
    --Count();
    b_isSocket = true;
    s_network = network;
    return ++Count() <= m_limiter.MaxPerNetwork();
}
