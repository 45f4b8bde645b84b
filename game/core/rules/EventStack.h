#pragma once

#include "game/core/rules/ChangeRecords.h"
#include "game/core/rules/Kept.h"

#include <array>

// One undoable operation. It owns copies of its records: nothing that happens on another board can
// reach into a history.
struct EventStack {
    Kept<MoveEvent> mov;
    Kept<CreateEvent> cre;
    Kept<RemoveEvent> rmv;
    Kept<UpgradeEvent> upg;
    Kept<ShuffleEvent> shf;
    Kept<SwapEvent> swp;
    Kept<LevelEvent> lvl;   // never undone

    EventStack& Init();     // all absent
};

// The last five undoable operations of a board, oldest first. Entries are filled again and again in
// place, so a swipe adds its entry without allocating.
class EventStacks {
public:
    static constexpr int MAX = 5;

    int Count() const { return i_count; }
    bool IsEmpty() const { return i_count == 0; }
    EventStack& operator[](int i) { return l_entries[Place(i)]; }             // 0 is the oldest
    const EventStack& operator[](int i) const { return l_entries[Place(i)]; }
    EventStack& Newest() { return (*this)[i_count - 1]; }

    // A blank newest entry to fill in; the oldest goes when there are five.
    EventStack& Add();
    void RemoveNewest();
    void Clear() { i_count = 0; }

private:
    size_t Place(int i) const { return static_cast<size_t>((i_first + i) % MAX); }

    std::array<EventStack, MAX> l_entries;
    int i_first = 0, i_count = 0;
};
