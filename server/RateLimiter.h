#pragma once

#include "server/Network.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <utility>

// What a caller may do only so often. The limits stand in RateLimiter.cpp.
enum class Action { Frame, Byte, Violation, WrongName, NewName };

// The one place that counts what callers do, decides when it is too much, and tells the log. A connection is barred
// soon, the network that it comes from only after much more: many people may share one. Counts drain with time.
//
//   if (!m_client.Allow(Action::Byte, frame.size())) return Close("too many bytes");
class RateLimiter {
    class Count {
    public:
        struct Limit {
            double d_atOnce = 0, d_aSecond = 0;  // 0: there is none
        };
        bool Fits(const Limit& limit, double amount) const;
        void Add(const Limit& limit, double amount);

    private:
        double Level(const Limit& limit) const;

        double d_level = 0, d_time = 0;
    };
    static constexpr size_t ACTIONS = 5;
    using Counts = std::array<Count, ACTIONS>;
    struct Limits {
        Count::Limit m_connection, m_network;
    };
    static const std::array<Limits, ACTIONS> l_limits;

public:
    // One connection.
    class Client {
    public:
        Client(RateLimiter& limiter, const std::string& address);

        // False: it is too much, and doesn't count.
        bool Allow(Action action, double amount = 1);
        void Refund(Action action);  // the last one was none
        // A line of the log. The same again is counted, and told once a minute.
        void Report(std::string_view what);

    private:
        RateLimiter& m_limiter;
        const std::string s_address, s_network;
        Counts m_counts;
    };

    void EveryMinute();

private:
    std::map<std::string, Counts> d_networks;
    std::map<std::pair<std::string, std::string>, int> d_lines;  // by network and text: how often since it was told
};
