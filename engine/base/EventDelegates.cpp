#include "engine/base/EventDelegates.h"

#include <algorithm>
#include <exception>

namespace {
int i_lastId = 0;
}

EventDelegates::~EventDelegates() {
    for (Running* run = m_running; run; run = run->m_outer) run->b_listIsGone = true;
}

EventDelegates& EventDelegates::operator=(const EventDelegates& other) {
    if (this != &other) l_entries = other.l_entries;
    return *this;
}

EventDelegates::Id EventDelegates::Add(const Tracked* owner, Call call, bool oneShot) {
    l_entries.push_back({++i_lastId, oneShot, Ref<const Tracked>(owner), std::move(call)});
    return i_lastId;
}

// During a run a removed entry is still called, but not put back.
template <class Match>
void EventDelegates::Drop(Match match) {
    std::erase_if(l_entries, match);
    for (Running* run = m_running; run; run = run->m_outer) {
        for (Entry& entry : run->l_entries) {
            if (match(entry)) entry.b_oneShot = true;
        }
    }
}

void EventDelegates::Remove(Id id) {
    Drop([id](const Entry& entry) { return entry.i_id == id; });
}

void EventDelegates::Clear() {
    Drop([](const Entry&) { return true; });
}

void EventDelegates::Run() {
    if (l_entries.empty()) return;
    Running run;
    run.l_entries.swap(l_entries);
    run.m_outer = m_running;
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdangling-pointer"  // reset below, if this object still exists
    m_running = &run;
#pragma GCC diagnostic pop
    std::exception_ptr failure;  // the first exception, rethrown after all entries were called
    for (size_t i = 0; i < run.l_entries.size(); ++i) {
        if (run.l_entries[i].m_owner.IsGone()) continue;
        try {
            run.l_entries[i].m_call();
        } catch (...) {
            if (!failure) failure = std::current_exception();
        }
    }
    if (!run.b_listIsGone) {
        m_running = run.m_outer;
        std::erase_if(run.l_entries, [](const Entry& entry) { return entry.b_oneShot || entry.m_owner.IsGone(); });
        if (l_entries.empty())
            l_entries.swap(run.l_entries);  // reuses the storage, so that repeated runs don't allocate
        l_entries.insert(l_entries.end(), std::make_move_iterator(run.l_entries.begin()),
                         std::make_move_iterator(run.l_entries.end()));
    }
    if (failure) std::rethrow_exception(failure);
}
