#pragma once

#include "server/Task.h"

#include <functional>
#include <memory>

namespace boost::asio {
class io_context;
}

// The server's main thread: rooms, accounts and connections all run here, so they need no locks. Only the database has
// its own thread.
class Loop {
public:
    Loop();
    ~Loop();

    void Run();  // until Stop
    void Stop();
    void RunWaiting();  // after the end: runs the calls that are still queued

    void Post(std::function<void()> call);  // from any thread
    void After(double seconds, std::function<void()> call);
    Task<> Sleep(double seconds);
    // First after that interval, then periodically.
    void Every(double seconds, std::function<void()> call);
    // Handles SIGTERM or SIGINT once; a second signal ends the process immediately.
    void OnSignal(std::function<void()> call);
    void OnHangup(std::function<void()> call);  // handles each SIGHUP, which otherwise ends the process

    static double Now();  // seconds, monotonic

    boost::asio::io_context& Context() { return *m_context; }

private:
    std::unique_ptr<boost::asio::io_context> m_context;
};
