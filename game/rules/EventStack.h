#pragma once

#include "game/rules/ChangeRecords.h"
#include "game/rules/ReusableOptional.h"

#include <array>

// An operation that can be undone. Contains copies of its records, so that changes elsewhere can't affect the history.
struct EventStack {
    ReusableOptional<MoveEvent> mov;
    ReusableOptional<CreateEvent> cre;
    ReusableOptional<RemoveEvent> rmv;
    ReusableOptional<UpgradeEvent> upg;
    ReusableOptional<ShuffleEvent> shf;
    ReusableOptional<SwapEvent> swp;
    ReusableOptional<LevelEvent> lvl;  // not undone

    EventStack& Init();  // clears all records
    void Bind(Binder& binder);
};

// The last five operations of a board, oldest first. Entries are reused, so that a swipe doesn't allocate.
class EventStacks {
public:
    static constexpr size_t MAX_ENTRIES = 5;

    bool IsEmpty() const { return i_count == 0; }
    EventStack& Newest() { return (*this)[i_count - 1]; }

    // Standard list interface, so that it is saved as a list.
    using value_type = EventStack;
    size_t size() const { return i_count; }
    EventStack& operator[](size_t i) { return l_entries[RingIndex(i)]; }  // 0 is the oldest
    const EventStack& operator[](size_t i) const { return l_entries[RingIndex(i)]; }
    void resize(size_t size);

    // Returns a cleared new entry. Replaces the oldest one if there are five.
    EventStack& Add();
    void RemoveNewest();
    void Clear() { i_count = 0; }

private:
    size_t RingIndex(size_t i) const { return (i_first + i) % MAX_ENTRIES; }

    std::array<EventStack, MAX_ENTRIES> l_entries;
    size_t i_first = 0, i_count = 0;
};
