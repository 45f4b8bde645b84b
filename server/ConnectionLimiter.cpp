#include "server/ConnectionLimiter.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int MIN_COUNT = 4;  // even if the server is almost full

// A network may use 1/ShareDivisor(kind) of the free connections.
constexpr int ShareDivisor(ConnectionLimiter::Kind kind) {
    switch (kind) {
        case ConnectionLimiter::Kind::Handshake: return 32;
        case ConnectionLimiter::Kind::Rejected: return 4;
        default: return 8;
    }
}

}  // namespace

int ConnectionLimiter::MaxPerNetwork(Kind kind) const {
    return std::max((i_max - i_count) / ShareDivisor(kind), MIN_COUNT);
}

ConnectionLimiter::Slot::Slot(ConnectionLimiter& limiter) : m_limiter(limiter) { ++m_limiter.i_count; }

ConnectionLimiter::Slot::~Slot() {
    Leave();
    --m_limiter.i_count;
}

bool ConnectionLimiter::Slot::TrySetKind(Kind kind, const std::string& network) {
    const auto found = m_limiter.d_groups.find({network, kind});
    if (!network.empty() && found != m_limiter.d_groups.end() &&
        found->second.i_count >= m_limiter.MaxPerNetwork(kind)) {
        if (found->second.l_waiting.empty()) return false;
        Slot& longest = *found->second.l_waiting.front();
        const std::function<void()> close = longest.a_close;
        longest.EndWaiting();
        close();
    }
    Leave();
    m_group = {network, kind};
    b_isInGroup = true;
    ++m_limiter.d_groups[m_group].i_count;
    return true;
}

void ConnectionLimiter::Slot::Leave() {
    EndWaiting();
    if (!std::exchange(b_isInGroup, false)) return;
    const auto group = m_limiter.d_groups.find(m_group);
    if (--group->second.i_count == 0) m_limiter.d_groups.erase(group);
}

void ConnectionLimiter::Slot::BeginWaiting(std::function<void()> close) {
    EndWaiting();
    a_close = std::move(close);
    std::list<Slot*>& waiting = m_limiter.d_groups[m_group].l_waiting;
    m_waiting = waiting.insert(waiting.end(), this);
}

void ConnectionLimiter::Slot::EndWaiting() {
    if (!std::exchange(a_close, nullptr)) return;
    m_limiter.d_groups[m_group].l_waiting.erase(m_waiting);
}
