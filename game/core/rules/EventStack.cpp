/*
 * Keeps undo entries in a ring: once it is full, the oldest slot is blanked and used again as the
 * newest.
 */
#include "game/core/rules/EventStack.h"

EventStack& EventStack::Init() {
    mov.Reset();
    cre.Reset();
    rmv.Reset();
    upg.Reset();
    shf.Reset();
    swp.Reset();
    lvl.Reset();
    return *this;
}

EventStack& EventStacks::Add() {
    if (i_count == MAX) i_first = (i_first + 1) % MAX;
    else ++i_count;
    return Newest().Init();
}

void EventStacks::RemoveNewest() {
    if (i_count > 0) --i_count;
}
