#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

// The network's own thread: runs actions after a delay, one at a time. With the manual clock it is synchronised with
// the frames, so that every run is identical.
class ClipThread {
public:
    using Action = std::function<void()>;

    ~ClipThread() { Stop(); }

    // Schedules an action, from any thread. `isOwed`: a film doesn't count as over until the action has run.
    void After(double seconds, const void* owner, Action action, bool isOwed = false);
    // Drops the owner's scheduled actions and waits for a running one to finish. Must not be called on this thread.
    void Cancel(const void* owner);
    bool HasPending();

    // Call it once per frame with the manual clock. All due actions have run when it returns.
    void RunDue();
    // Runs all owed actions immediately.
    void RunPending();
    void Stop();  // drops the remaining actions
    void Rest();  // ends the thread until the next action is due or scheduled

private:
    struct Item {
        double d_due;
        const void* m_owner;
        Action m_action;
        bool b_isOwed;
    };
    double Now() const;
    void Start();
    void NotifyChange();
    void Run(const std::stop_token& stop);
    bool RunNext(std::unique_lock<std::mutex>& lock);
    std::vector<Item>::iterator FindNext();

    std::mutex m_lock;
    std::condition_variable_any m_changed;
    std::vector<Item> l_items;  // in insertion order; the due action with the earliest time runs first
    bool b_isRunning = false;   // true while an action runs, outside the lock
    const void* m_runningOwner = nullptr;
    bool b_isOwedRunning = false;
    bool b_isManual = false;
    bool b_runsOwedNow = false;
    int i_changes = 0;  // change counter, to wake up the thread
    double d_now = 0;   // time of the manual clock
    std::jthread m_thread;
};
