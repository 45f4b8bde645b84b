#include "server/RateLimiter.h"

#include "engine/base/Log.h"
#include "server/Loop.h"

#include <algorithm>

namespace {

constexpr size_t MAX_LINES = 1000;  // maximum number of different lines per minute
constexpr size_t MAX_CHARACTERS = 80;

}  // namespace

// For each Action: burst and rate per connection or account, then per network.
//
// Frame, Byte: all other players in the room receive them. The burst of a network is smaller than the server's buffer
// for a slow reader (MAX_QUEUED_BYTES in Socket.cpp), and its rate is lower than a slow connection can carry.
// Frames with too many bytes wait until they fit.
// WrongName: guesses of the 100,000 codes of private rooms. NewName: finding that a name is taken reveals as much.
// Query: load on the database. A player needs ten per match, so a whole class can start at once.
// Enter: the master of a room answers each newcomer, and has a limit, too. Return: that answer is the whole match.
// Wait: an empty room that waits 45 s for the players of its match. At most 1,000 at a time: enough for a provider
// whose line has failed, and less than the connections that one network may have. Command: the same for requests of an
// account. Its network is charged only for what no player needs. Anonymous: requests without a valid account. Further
// ones are answered late. ReplacedAccount: a further new account, for which an unused one is deleted (NewAccounts.h).
// Handshake: each TLS connection costs up to a millisecond of the server's only thread, even if the client gives up.
// Further ones are left to another thread.
RateLimiter::Limits RateLimiter::LimitsOf(Action action) {
    switch (action) {
        case Action::Frame: return {{2000, 200}, {10000, 1000}, 100};
        case Action::Byte: return {{112 << 10, 16 << 10}, {300 << 10, 48 << 10}, 16 << 10};
        case Action::WrongName: return {{8, 0.1}, {100, 1}};
        case Action::NewName: return {{8, 0.1}, {200, 3}};
        case Action::Query: return {{100, 5}, {600, 60}};
        case Action::Enter: return {{20, 0.5}, {200, 10}, 4};
        case Action::Return: return {{4, 0.1}, {}};
        case Action::Wait: return {{}, {500, 11}};
        case Action::Command: return {{100, 0.5}, {600, 60}, 30};
        case Action::Anonymous: return {{20, 1}, {300, 30}};
        case Action::NewAccount: return {{5, 0.02}, {300, 1}};
        case Action::ReplacedAccount: return {{1, 0.02}, {20, 20}};
        case Action::Handshake: return {{}, {100, 30}};
    }
    return {};
}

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
    : m_limiter(limiter),
      s_address(address),
      s_network(Network::PrefixOf(address)),
      m_counts(std::make_shared<Counts>()) {
    for (size_t i = 0; i < m_counts->size(); ++i) {
        const Limits limits = LimitsOf(static_cast<Action>(i));
        (*m_counts)[i].Add(limits.m_client, limits.d_networkThreshold * 7 / 8);
    }
}

RateLimiter::Client::Client(RateLimiter& limiter, const std::string& address, const std::string& account)
    : m_limiter(limiter),
      s_address(address),
      s_network(Network::PrefixOf(address)),
      m_counts(limiter.d_accounts.try_emplace(account, std::make_shared<Counts>()).first->second) {}

bool RateLimiter::Client::Allow(Action action, double amount) {
    const auto index = static_cast<size_t>(action);
    const Limits limits = LimitsOf(action);
    Count& own = (*m_counts)[index];
    if (!own.Fits(limits.m_client, amount)) return false;

    const double level = own.Level(limits.m_client);
    const double charged = level + amount - std::max(level, limits.d_networkThreshold);
    if (limits.m_network.d_burst > 0 && charged > 0) {
        Count& shared = m_limiter.d_networks[s_network][index];
        if (!shared.Fits(limits.m_network, charged)) return false;
        shared.Add(limits.m_network, charged);
    }
    own.Add(limits.m_client, amount);
    return true;
}

void RateLimiter::Client::Refund(Action action) {
    const auto index = static_cast<size_t>(action);
    const Limits limits = LimitsOf(action);
    Count& own = (*m_counts)[index];
    const double charged = std::clamp(own.Level(limits.m_client) - limits.d_networkThreshold, 0.0, 1.0);
    own.Add(limits.m_client, -1);
    const auto shared = m_limiter.d_networks.find(s_network);
    if (shared != m_limiter.d_networks.end()) shared->second[index].Add(limits.m_network, -charged);
}

void RateLimiter::Client::Report(std::string_view what) {
    std::string text(what.substr(0, MAX_CHARACTERS));
    std::ranges::replace_if(text, [](char character) { return static_cast<unsigned char>(character) < ' '; }, ' ');
    auto& repeats = m_limiter.d_repeats;
    const std::pair key{s_network, text};
    if (repeats.size() >= MAX_LINES && !repeats.contains(key)) return;
    const auto [line, isFirst] = repeats.try_emplace(key, 0);
    isFirst ? Log::Warning("client {}: {}", s_address, text) : void(++line->second);
}

void RateLimiter::CleanUp() {
    for (const auto& [key, count] : std::exchange(d_repeats, {})) {
        if (count > 0) Log::Warning("client {}: {} ({} more times in the last minute)", key.first, key.second, count);
    }
    const auto isUnused = [](const Counts& counts, Count::Limit Limits::* which) {
        for (size_t i = 0; i < counts.size(); ++i) {
            const Count::Limit limit = LimitsOf(static_cast<Action>(i)).*which;
            if (limit.d_burst > 0 && counts[i].Level(limit) > 0) return false;
        }
        return true;
    };
    std::erase_if(d_networks, [&](const auto& entry) { return isUnused(entry.second, &Limits::m_network); });
    std::erase_if(d_accounts, [&](const auto& entry) { return isUnused(*entry.second, &Limits::m_client); });
}
