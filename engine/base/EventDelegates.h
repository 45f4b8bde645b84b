#pragma once

#include "engine/base/Tracked.h"

#include <functional>
#include <vector>

// The callback list of widgets and tweeners. Entries are persistent or one-shot. A run takes the list, calls every
// entry in order and puts the persistent ones back. Entries added during a run are first called by the next run, ahead
// of the older ones; entries removed during a run are still called, but not put back. An entry may destroy the list:
// the remaining entries are still called.
class EventDelegates {
public:
    using Call = std::function<void()>;
    using Id = int;  // 0: none

    EventDelegates() = default;
    EventDelegates(const EventDelegates& other) : l_entries(other.l_entries) {}
    EventDelegates& operator=(const EventDelegates& other);
    ~EventDelegates();

    Id Add(Call call, bool oneShot = false) { return Add(nullptr, std::move(call), oneShot); }
    // Dropped when its owner is gone.
    Id Add(const Tracked* owner, Call call, bool oneShot = false);
    template <class Owner>
    Id Add(Owner* owner, void (Owner::*method)(), bool oneShot = false) {
        return Add(static_cast<const Tracked*>(owner), [owner, method] { (owner->*method)(); }, oneShot);
    }
    void Set(Call call, bool oneShot = false) {
        Clear();
        Add(std::move(call), oneShot);
    }
    void Remove(Id id);
    void Clear();

    bool IsEmpty() const { return l_entries.empty(); }
    int Count() const { return static_cast<int>(l_entries.size()); }

    void Run();

private:
    struct Entry {
        Id i_id = 0;
        bool b_oneShot = false;
        Ref<const Tracked> m_owner;
        Call m_call;
    };
    // A run in progress; runs can nest.
    struct Running {
        std::vector<Entry> l_entries;
        bool b_listIsGone = false;
        Running* m_outer = nullptr;
    };

    template <class Match>
    void Drop(Match match);

    std::vector<Entry> l_entries;
    Running* m_running = nullptr;
};
