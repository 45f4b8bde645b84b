#pragma once

#include "engine/net/Purpose.h"

#include <atomic>
#include <memory>
#include <string>

// Checks in the background whether another machine responds. Sends nothing if the purpose isn't allowed.
class Ping {
public:
    // Pings an IP address. If the system doesn't permit pings, tries to connect to its HTTPS port.
    static Ping Echo(const Purpose& purpose, const std::string& address);
    // Checks whether a port accepts connections.
    static Ping Port(const Purpose& purpose, const std::string& host, int port);

    bool HasAnswer() const { return m_state->b_isAnswered; }  // stays false without an answer
    // The other machine has refused, or hasn't responded for 5 seconds.
    bool HasFailed() const { return m_state->i_running == 0 && !HasAnswer(); }
    // The system doesn't permit this program to send pings, so a missing answer says nothing about the network.
    bool IsForbidden() const { return m_state->b_isForbidden; }

private:
    struct State {
        std::atomic<bool> b_isAnswered = false, b_isForbidden = false;
        std::atomic<int> i_running = 0;  // number of checks
    };
    std::shared_ptr<State> m_state = std::make_shared<State>();
};
