#pragma once

#include "game/rules/Abs_.h"
#include "game/rules/EventStack.h"
#include "game/rules/GC_TileMap.h"

namespace GC {

// The undo history of the player's board, and undo for any board. Reverses the records of an operation from last to
// first.
class GC_EventStack : public Abs_ {
public:
    EventStacks l_stack;
    bool b_autoReverse = false;  // undoes entry after entry instead of accepting swipes

    explicit GC_EventStack(GC_TileMap& gc_tileMap) : m_tileMap(gc_tileMap) {}

    void Init() override { l_stack.Clear(); }

    void Add(const EventStack& stack) { Add(l_stack, stack); }
    static void Add(EventStacks& stacks, const EventStack& stack);

    // Undoes the newest i entries and returns them, newest first, to be shown.
    std::vector<EventStack> Reverse(int i);
    static std::vector<EventStack> Reverse(TileMap& tileMap, TileInstances& tileInstances, EventStacks& stacks, int i);
    static void Reverse(TileMap& tileMap, TileInstances& tileInstances, const EventStack& stack);
    void Reverse(const EventStack& stack);

private:
    void UndoStageChanges(const MoveEvent& move);  // restores ice and corrects the stage's goals

    GC_TileMap& m_tileMap;
};

}  // namespace GC
