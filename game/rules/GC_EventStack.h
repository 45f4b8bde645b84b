#pragma once

#include "game/rules/Abs_.h"
#include "game/rules/EventStack.h"
#include "game/rules/GC_TileMap.h"

namespace GC {

// The undo history of the own board, and undoing for any board. An operation is undone by working its
// records backwards, from the last to the first.
class GC_EventStack : public Abs_ {
public:
    EventStacks l_stack;
    bool b_autoReverse = false;  // undo one entry after the other instead of taking swipes

    explicit GC_EventStack(GC_TileMap& gc_tileMap) : m_tileMap(gc_tileMap) {}

    void Init() override { l_stack.Clear(); }

    void Add(const EventStack& stack) { Add(l_stack, stack); }
    static void Add(EventStacks& stacks, const EventStack& stack);

    // Undoes the newest i entries; gives them back, newest first. The caller shows them.
    std::vector<EventStack> Reverse(int i);
    static std::vector<EventStack> Reverse(TileMap& tileMap, TileInstances& tileInstances, EventStacks& stacks, int i);
    static void Reverse(TileMap& tileMap, TileInstances& tileInstances, const EventStack& stack);
    void Reverse(const EventStack& stack);

private:
    GC_TileMap& m_tileMap;
};

}  // namespace GC
