#include "server/RateLimiter.h"

#include "engine/base/Log.h"
#include "server/Loop.h"

#include <algorithm>

namespace {

constexpr size_t MAX_LINES = 1000;  // maximum number of different lines per minute
constexpr size_t MAX_CHARACTERS = 80;

}  // namespace

// For each Action: burst and rate per connection, then per network.
//
// Frame, Byte: all other players in the room receive them. The burst of a network is smaller than the server's buffer
// for a slow reader (MAX_WAITING in Socket.cpp), and its rate is lower than a slow connection can carry.
// WrongName: guesses of the 100,000 codes of private rooms. NewName: finding that a name is taken reveals as much.
// Query: load on the database. A player needs ten per match, so a whole class can start at once.
const std::array<RateLimiter::Limits, RateLimiter::ACTIONS> RateLimiter::l_limits{{
    {{2000, 200}, {10000, 1000}, 100},
    {{100 << 10, 16 << 10}, {300 << 10, 48 << 10}, 4 << 10},
    {{20, 1.0 / 3}, {}},
    {{8, 0.1}, {100, 1}},
    {{8, 0.1}, {200, 3}},
    {{100, 5}, {600, 60}},
    {{}, {300, 0.2}},
}};

double RateLimiter::Count::Level(const Limit& limit) const {
    return std::max(0.0, d_level - (Loop::Now() - d_time) * limit.d_perSecond);
}

bool RateLimiter::Count::Fits(const Limit& limit, double amount) const {
    return limit.d_burst == 0 || Level(limit) + amount <= limit.d_burst;
}

void RateLimiter::Count::Add(const Limit& limit, double amount) {
    d_level = std::max(0.0, Level(limit) + amount);
    d_time = Loop::Now();
}

// --- clients

// A new connection starts near its normal level, so that reconnecting gains little.
RateLimiter::Client::Client(RateLimiter& limiter, const std::string& address)
    : m_limiter(limiter), s_address(address), s_network(Network::OwnerOf(address)) {
    for (size_t i = 0; i < ACTIONS; ++i) m_counts[i].Add(l_limits[i].m_connection, l_limits[i].d_ordinary * 7 / 8);
}

bool RateLimiter::Client::Allow(Action action, double amount) {
    const auto index = static_cast<size_t>(action);
    const Limits& limits = l_limits[index];
    Count& own = m_counts[index];
    if (!own.Fits(limits.m_connection, amount)) return false;

    const double level = own.Level(limits.m_connection);
    const double charged = level + amount - std::max(level, limits.d_ordinary);
    if (limits.m_network.d_burst > 0 && charged > 0) {
        Count& shared = m_limiter.d_networks[s_network][index];
        if (!shared.Fits(limits.m_network, charged)) return false;
        shared.Add(limits.m_network, charged);
    }
    own.Add(limits.m_connection, amount);
    return true;
}

void RateLimiter::Client::Refund(Action action) {
    const auto index = static_cast<size_t>(action);
    m_counts[index].Add(l_limits[index].m_connection, -1);
    const auto shared = m_limiter.d_networks.find(s_network);
    if (shared != m_limiter.d_networks.end()) shared->second[index].Add(l_limits[index].m_network, -1);
}

void RateLimiter::Client::Report(std::string_view what) {
    std::string text(what.substr(0, MAX_CHARACTERS));
    std::ranges::replace_if(
        text, [](char character) { return static_cast<unsigned char>(character) < ' '; }, ' ');
    auto& repeats = m_limiter.d_repeats;
    const std::pair key{s_network, text};
    if (repeats.size() >= MAX_LINES && !repeats.contains(key)) return;
    const auto [line, isFirst] = repeats.try_emplace(key, 0);
    isFirst ? Log::Warning("client {}: {}", s_address, text) : void(++line->second);
}

void RateLimiter::EveryMinute() {
    for (const auto& [key, count] : std::exchange(d_repeats, {})) {
        if (count > 0) Log::Warning("client {}: {} ({} more times in the last minute)", key.first, key.second, count);
    }
    std::erase_if(d_networks, [](const auto& network) {
        for (size_t i = 0; i < ACTIONS; ++i) {
            const Count::Limit& limit = l_limits[i].m_network;
            if (!network.second[i].Fits(limit, limit.d_burst)) return false;
        }
        return true;
    });
}
