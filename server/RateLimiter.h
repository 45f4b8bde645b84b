#pragma once

#include "server/Network.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <utility>

// What a client may do only so often. The limits stand in RateLimiter.cpp.
enum class Action { Frame, Byte, Violation, WrongName, NewName, Query, NewAccount };

// Counts what clients do, refuses what is too much, and logs it. Limits apply to each connection, and to all
// connections of one network together: a new connection costs an attacker nothing.
//
// Many players may share a network: a school, or a mobile provider's customers. So what a connection sends at an
// ordinary pace isn't charged to its network, and nobody is refused for what their neighbours do.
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
        double d_ordinary = 0;  // up to this level of the connection, its network isn't charged
    };
    static const std::array<Limits, ACTIONS> l_limits;

public:
    // One connection, or one request.
    class Client {
    public:
        Client(RateLimiter& limiter, const std::string& address);

        // Returns false when over the limit; rejected calls aren't counted.
        bool Allow(Action action, double amount = 1);
        void Refund(Action action);  // takes back one allowed call
        // Logs what the client did. Equal lines of a network are counted, and summed up once a minute.
        void Report(std::string_view what);

    private:
        RateLimiter& m_limiter;
        const std::string s_address, s_network;
        Counts m_counts;
    };

    void EveryMinute();

private:
    std::map<std::string, Counts> d_networks;
    std::map<std::pair<std::string, std::string>, int> d_repeats;  // by network and text: since the last summary
};
