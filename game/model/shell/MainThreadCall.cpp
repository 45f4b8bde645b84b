#include "game/model/shell/MainThreadCall.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <mutex>

// Created first, so that callbacks of other components don't have to wait for it.
REGISTER_COMPONENT_ORDERED(MainThreadCall, -1000);

namespace {

struct WaitCall {
    double time = 0;  // game time after which the call is due
    MainThreadCall::Action a;
    bool TimeUp() const { return Clock::GameTime() > time; }
};

// The counts are atomic, so an idle frame needs no lock. Never freed, because other threads may still add calls during
// shutdown.
template <class Item>
struct Queue {
    std::mutex locker;
    std::vector<Item> l_items;
    std::atomic<int> count = 0;

    void Add(Item item) {
        const std::lock_guard lock(locker);
        l_items.push_back(std::move(item));
        ++count;
    }
};
Queue<MainThreadCall::Action>& Calls() {
    static auto& calls = *new Queue<MainThreadCall::Action>;
    return calls;
}
Queue<WaitCall>& WaitCalls() {
    static auto& calls = *new Queue<WaitCall>;
    return calls;
}

void Run(const MainThreadCall::Action& action) {
    if (!action) return;
    try {
        action();
    } catch (const std::exception& error) {
        Log::Error("main thread: an action failed: {}", error.what());
    } catch (...) {
        Log::Error("main thread: an action failed");
    }
}

// Removes the calls before they run: an action may queue another one, and none must run twice.
std::vector<MainThreadCall::Action> TakeCalls() {
    Queue<MainThreadCall::Action>& calls = Calls();
    const std::lock_guard lock(calls.locker);
    calls.count = 0;
    return std::exchange(calls.l_items, {});
}

std::vector<MainThreadCall::Action> TakeDue() {
    Queue<WaitCall>& calls = WaitCalls();
    const std::lock_guard lock(calls.locker);
    std::vector<MainThreadCall::Action> due;
    for (size_t i = calls.l_items.size(); i-- > 0;) {
        if (!calls.l_items[i].TimeUp()) continue;
        due.push_back(std::move(calls.l_items[i].a));
        calls.l_items.erase(calls.l_items.begin() + static_cast<std::ptrdiff_t>(i));
        --calls.count;
    }
    return due;
}

}  // namespace

int MainThreadCall::CurrentThreadID() {
    static std::atomic<int> lastID = 0;
    thread_local const int id = ++lastID;
    return id;
}

void MainThreadCall::AddCall(Action action) { Calls().Add(std::move(action)); }

void MainThreadCall::SafeWaitCallback(Action action, float waittime) {
    WaitCalls().Add({Clock::GameTime() + static_cast<double>(waittime), std::move(action)});
}

void MainThreadCall::RunCalls() {
    if (Calls().count == 0) return;
    for (const Action& action : TakeCalls()) Run(action);
}

void MainThreadCall::OnFrame() {
    RunCalls();
    if (WaitCalls().count != 0) {
        for (const Action& action : TakeDue()) Run(action);
    }
}
