#include "server/RateLimiter.h"

#include "engine/base/Log.h"
#include "server/Loop.h"

#include <algorithm>

namespace {

constexpr size_t MOST_LINES = 1000;  // different ones within a minute
constexpr size_t MOST_LETTERS = 80;

}  // namespace

// By action. Bytes are what all others in a room have to read: when three guests send as much as they may, the fourth
// still has time to read it (MOST_WAITING in Socket.cpp). Wrong names are guesses at 100,000 numbers, and who makes
// rooms of one number after the other learns which are taken.
const std::array<RateLimiter::Limits, RateLimiter::ACTIONS> RateLimiter::l_limits{{
    {{2000, 200}, {}},
    {{100 << 10, 16 << 10}, {}},
    {{20, 1.0 / 3}, {}},
    {{8, 0.1}, {100, 1}},
    {{8, 0.1}, {200, 3}},
}};

double RateLimiter::Count::Level(const Limit& limit) const {
    return std::max(0.0, d_level - (Loop::Now() - d_time) * limit.d_aSecond);
}

bool RateLimiter::Count::Fits(const Limit& limit, double amount) const {
    return limit.d_atOnce == 0 || Level(limit) + amount <= limit.d_atOnce;
}

void RateLimiter::Count::Add(const Limit& limit, double amount) {
    d_level = std::max(0.0, Level(limit) + amount);
    d_time = Loop::Now();
}

// --- callers

RateLimiter::Client::Client(RateLimiter& limiter, const std::string& address)
    : m_limiter(limiter), s_address(address), s_network(Network::OwnerOf(address)) {}

bool RateLimiter::Client::Allow(Action action, double amount) {
    const auto kind = static_cast<size_t>(action);
    const Limits& limits = l_limits[kind];
    if (!m_counts[kind].Fits(limits.m_connection, amount)) return false;
    if (limits.m_network.d_atOnce > 0) {
        Count& shared = m_limiter.d_networks[s_network][kind];
        if (!shared.Fits(limits.m_network, amount)) return false;
        shared.Add(limits.m_network, amount);
    }
    m_counts[kind].Add(limits.m_connection, amount);
    return true;
}

void RateLimiter::Client::Refund(Action action) {
    const auto kind = static_cast<size_t>(action);
    m_counts[kind].Add(l_limits[kind].m_connection, -1);
    const auto shared = m_limiter.d_networks.find(s_network);
    if (shared != m_limiter.d_networks.end()) shared->second[kind].Add(l_limits[kind].m_network, -1);
}

void RateLimiter::Client::Report(std::string_view what) {
    std::string text(what.substr(0, MOST_LETTERS));
    std::ranges::replace_if(
        text, [](char letter) { return static_cast<unsigned char>(letter) < ' '; }, ' ');
    auto& lines = m_limiter.d_lines;
    const std::pair key{s_network, text};
    if (lines.size() >= MOST_LINES && !lines.contains(key)) return;
    const auto [line, isFirst] = lines.try_emplace(key, 0);
    isFirst ? Log::Info("connection: {} {}", s_address, text) : void(++line->second);
}

void RateLimiter::EveryMinute() {
    for (const auto& [key, count] : std::exchange(d_lines, {})) {
        if (count > 0) Log::Info("connection: {} {}, {} times more", key.first, key.second, count);
    }
    std::erase_if(d_networks, [](const auto& network) {
        for (size_t kind = 0; kind < l_limits.size(); ++kind) {
            const Count::Limit& limit = l_limits[kind].m_network;
            if (!network.second[kind].Fits(limit, limit.d_atOnce)) return false;
        }
        return true;
    });
}
