#pragma once

#include "engine/net/Errand.h"

#include <atomic>
#include <memory>
#include <string>

// Asks another machine for a sign of life, in the background; none where the errand may not go.
class Ping {
public:
    // An address in digits: an echo, or where the system allows none, its port for secure pages.
    static Ping Echo(const Errand& errand, const std::string& address);
    // Whether somebody takes connections there.
    static Ping Port(const Errand& errand, const std::string& host, int port);

    bool IsDone() const { return m_state->b_isAnswered; }  // never, when nobody answers
    // The system doesn't let this program send echoes, so that silence says nothing about the network.
    bool IsForbidden() const { return m_state->b_isForbidden; }

private:
    struct State {
        std::atomic<bool> b_isAnswered = false, b_isForbidden = false;
    };
    std::shared_ptr<State> m_state = std::make_shared<State>();
};
