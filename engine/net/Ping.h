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

    bool IsDone() const { return *b_isAnswered; }  // never, when nobody answers

private:
    std::shared_ptr<std::atomic<bool>> b_isAnswered = std::make_shared<std::atomic<bool>>(false);
};
