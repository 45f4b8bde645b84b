#pragma once

#include <functional>
#include <list>
#include <map>
#include <string>

// Shares the server's connections between networks, because a single one could open all of them.
//
// A network may use an eighth of the connections that are still free: enough for a school, while several attackers
// together can't fill the server either. Requests and WebSockets are counted separately, so that players can still send
// requests if somebody behind the same address has opened all WebSockets.
class ConnectionLimiter {
public:
    // A connection, from its acceptance to its end.
    class Place {
    public:
        // Connections without a network aren't limited, for example those of a load balancer.
        Place(ConnectionLimiter& limiter, std::string network);
        ~Place();
        Place(const Place&) = delete;
        Place& operator=(const Place&) = delete;

        // If its network has too many requests, the one that has waited longest for its client is closed: ordinary
        // clients send a request within milliseconds. Returns false if there is none.
        bool MakeRoom();
        // Until EndWaiting, the connection waits for its client, and `close` may be called.
        void BeginWaiting(std::function<void()> close);
        void EndWaiting();
        // Returns false if the network has too many WebSockets.
        bool BecomeSocket(const std::string& network);

    private:
        int& Count();

        ConnectionLimiter& m_limiter;
        std::string s_network;
        bool b_isSocket = false;
        std::function<void()> a_close;  // set while it waits
        std::list<Place*>::iterator m_waiting;
    };

    explicit ConnectionLimiter(int max) : i_max(max) {}

    int Max() const { return i_max; }
    int Count() const { return i_count; }

private:
    struct Usage {
        int i_requests = 0, i_sockets = 0;
        std::list<Place*> l_waiting;  // the longest waiting first
    };

    int MaxPerNetwork() const;

    const int i_max;
    int i_count = 0;
    std::map<std::string, Usage> d_networks;
};
