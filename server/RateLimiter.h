#pragma once

#include "engine/base/Enums.h"
#include "server/Network.h"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

// Actions with a rate limit. The limits are in RateLimiter::LimitsOf.
enum class Action {
    Frame,
    Byte,
    WrongName,
    NewName,
    Query,
    Enter,
    Return,
    Wait,
    Command,
    Anonymous,
    NewAccount,
    ReplacedAccount,
    Handshake
};

// Counts actions of clients, refuses those over the limit, and logs them. Limits apply to each connection or account,
// and to all of a network together, because an attacker can open many connections.
//
// Many players may share a network, for example a school or a mobile provider. So actions at a normal rate aren't
// counted for the network, and players aren't refused because of their neighbours.
//
//   if (!m_client.Allow(Action::Query)) return Error("busy");
class RateLimiter {
public:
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

private:
    using Counts = std::array<Count, CountOf<Action>()>;
    struct Limits {
        Count::Limit m_client, m_network;
        double d_networkThreshold = 0;  // below this level of the client, its network isn't charged
    };
    static Limits LimitsOf(Action action);

public:
    // One connection, or an account (or the user of a room) with all its connections.
    class Client {
    public:
        Client(RateLimiter& limiter, const std::string& address);
        Client(RateLimiter& limiter, const std::string& address, const std::string& account);

        // Returns false when over the limit; rejected calls aren't counted.
        bool Allow(Action action, double amount = 1);
        void Refund(Action action);  // undoes one allowed call
        // Logs an event of the client. Repeated lines of a network are counted and summarised once a minute.
        void Report(std::string_view what);
        const std::string& Address() const { return s_address; }

    private:
        RateLimiter& m_limiter;
        const std::string s_address, s_network;
        const std::shared_ptr<Counts> m_counts;
    };

    void CleanUp();

private:
    std::map<std::string, Counts> d_networks;
    std::map<std::string, std::shared_ptr<Counts>> d_accounts;
    // key: network and text; count since the last summary
    std::map<std::pair<std::string, std::string>, int> d_repeats;
};
