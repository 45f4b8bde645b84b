#pragma once

#include <functional>
#include <list>
#include <map>
#include <string>
#include <utility>

// Shares the server's connections between networks, because a single one could open all of them.
//
// A network may use an eighth of the connections that are still free: enough for a school, while several attackers
// together can't fill the server either. Each kind is counted separately, so that players can still send requests if
// somebody behind the same address has opened all WebSockets, or begins TLS handshakes without finishing them.
class ConnectionLimiter {
public:
    enum class Kind {
        Handshake,  // unfinished; fewer than of the others, because each needs 100 KB
        Rejected,   // to be closed soon
        Request,
        WebSocket  // waits while its player is in no room
    };

    // A connection, from its acceptance to its end.
    class Slot {
    public:
        explicit Slot(ConnectionLimiter& limiter);
        ~Slot();
        Slot(const Slot&) = delete;
        Slot& operator=(const Slot&) = delete;

        // If the network has too many connections of that kind, the one that has waited longest for its client is
        // closed: ordinary clients answer within milliseconds. Returns false if none is waiting; then nothing changes.
        // Connections without a network aren't limited, for example those of a load balancer.
        bool TrySetKind(Kind kind, const std::string& network);
        // Until EndWaiting, the connection waits for its client, and `close` may be called.
        void BeginWaiting(std::function<void()> close);
        void EndWaiting();

    private:
        void Leave();

        ConnectionLimiter& m_limiter;
        std::pair<std::string, Kind> m_group;
        bool b_isInGroup = false;
        std::function<void()> a_close;  // set while it waits
        std::list<Slot*>::iterator m_waiting;
    };

    explicit ConnectionLimiter(int max) : i_max(max) {}

    int Max() const { return i_max; }
    int Count() const { return i_count; }

private:
    struct Group {
        int i_count = 0;
        std::list<Slot*> l_waiting;  // the longest waiting first
    };

    int MaxPerNetwork(Kind kind) const;

    const int i_max;
    int i_count = 0;
    std::map<std::pair<std::string, Kind>, Group> d_groups;
};
