#pragma once

#include "server/Task.h"

#include <functional>
#include <memory>

namespace boost::asio {
class io_context;
}

// The one thread of a server: rooms, accounts and connections all run here, one after the other, so nothing of them
// needs a lock. Only the database has a thread of its own.
class Loop {
public:
    Loop();
    ~Loop();

    void Run();  // until Stop
    void Stop();
    void RunWaiting();  // after the end: what was handed over last

    void Post(std::function<void()> call);  // from any thread
    void After(double seconds, std::function<void()> call);
    Task<> Sleep(double seconds);
    // The first time after that long, then again and again.
    void Every(double seconds, std::function<void()> call);
    // SIGTERM or SIGINT, once: another one ends the process, whatever it waits for.
    void OnSignal(std::function<void()> call);

    static double Now();  // seconds, steady

    boost::asio::io_context& Context() { return *m_context; }

private:
    std::unique_ptr<boost::asio::io_context> m_context;
};
