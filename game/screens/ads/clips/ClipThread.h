#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

// The network's own thread: does things some seconds later, one after the other. With the manual clock it
// follows the frames, so that each run is the same.
class ClipThread {
public:
    using Action = std::function<void()>;

    ~ClipThread() { Stop(); }

    // From any thread. Owed: a film isn't over before.
    void After(double seconds, const void* owner, Action action, bool isOwed = false);
    // What it still waits with is dropped; what runs has ended. Never from the thread itself.
    void Cancel(const void* owner);
    bool Owes();

    // With the manual clock, once a frame: all that is due has run when this returns.
    void Follow();
    // Everything that is owed, now.
    void PayAll();
    void Stop();  // drops the rest

private:
    struct Item {
        double d_due;
        const void* m_owner;
        Action m_action;
        bool b_isOwed;
    };
    double Now() const;
    void TellChange();
    void Run(const std::stop_token& stop);
    bool RunNext(std::unique_lock<std::mutex>& lock);
    std::vector<Item>::iterator FindNext();

    std::mutex m_lock;
    std::condition_variable_any m_changed;
    std::vector<Item> l_items;  // as they came; the earliest of those that are due runs first
    bool b_isRunning = false;   // one of them, outside the lock
    const void* m_running = nullptr;
    bool b_isOwedRunning = false;
    bool b_isManual = false;
    bool b_paysAll = false;
    int i_changes = 0;  // of all this
    double d_now = 0;   // of the manual clock
    std::jthread m_thread;
};
