#pragma once

#include "server/Network.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <utility>

// Actions with a rate limit. The limits are in RateLimiter.cpp.
enum class Action { Frame, Byte, Violation, WrongName, NewName, Query, NewAccount };

// Counts actions of clients, refuses those over the limit, and logs them. Limits apply to each connection and to all
// connections of a network together, because an attacker can open many connections.
//
// Many players may share a network, for example a school or a mobile provider. So actions at a normal rate aren't
// counted for the network, and players aren't refused because of their neighbours.
//
//   if (!m_client.Allow(Action::Byte, frame.size())) return Close("too many bytes");
class RateLimiter {
    // A leaky bucket.
    class Count {
    public:
        struct Limit {
            double d_burst = 0, d_perSecond = 0;  // 0: no limit
        };
        double Level(const Limit& limit) const;
        bool Fits(const Limit& limit, double amount) const;
        void Add(const Limit& limit, double amount);

    private:
        double d_level = 0, d_time = 0;
    };
    static constexpr size_t ACTIONS = 7;
    using Counts = std::array<Count, ACTIONS>;
    struct Limits {
        Count::Limit m_connection, m_network;
        double d_ordinary = 0;  // below this level of the connection, its network isn't charged
    };
    static const std::array<Limits, ACTIONS> l_limits;

public:
    // One connection, or one request.
    class Client {
    public:
        Client(RateLimiter& limiter, const std::string& address);

        // Returns false when over the limit; rejected calls aren't counted.
        bool Allow(Action action, double amount = 1);
        void Refund(Action action);  // undoes one allowed call
        // Logs an event of the client. Repeated lines of a network are counted and summarised once a minute.
        void Report(std::string_view what);

    private:
        RateLimiter& m_limiter;
        const std::string s_address, s_network;
        Counts m_counts;
    };

    void EveryMinute();

private:
    std::map<std::string, Counts> d_networks;
    // key: network and text; count since the last summary
    std::map<std::pair<std::string, std::string>, int> d_repeats;
};
