#pragma once

#include "game/rules/ChangeRecords.h"
#include "game/rules/Kept.h"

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
    Kept<LevelEvent> lvl;  // never undone

    EventStack& Init();  // all absent
    void Bind(Binder& binder);
};

// The last five undoable operations of a board, oldest first. Entries are filled again and again in
// place, so a swipe adds its entry without allocating.
class EventStacks {
public:
    static constexpr size_t MAX = 5;

    bool IsEmpty() const { return i_count == 0; }
    EventStack& Newest() { return (*this)[i_count - 1]; }

    // As any list, so that it is saved as one.
    using value_type = EventStack;
    size_t size() const { return i_count; }
    EventStack& operator[](size_t i) { return l_entries[Place(i)]; }  // 0 is the oldest
    const EventStack& operator[](size_t i) const { return l_entries[Place(i)]; }
    void resize(size_t size);

    // A blank newest entry to fill in; the oldest goes when there are five.
    EventStack& Add();
    void RemoveNewest();
    void Clear() { i_count = 0; }

private:
    size_t Place(size_t i) const { return (i_first + i) % MAX; }

    std::array<EventStack, MAX> l_entries;
    size_t i_first = 0, i_count = 0;
};
