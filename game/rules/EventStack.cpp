#include "game/rules/EventStack.h"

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
    if (i_count == MAX_ENTRIES)
        i_first = (i_first + 1) % MAX_ENTRIES;
    else
        ++i_count;
    return Newest().Init();
}

void EventStacks::RemoveNewest() {
    if (i_count > 0) --i_count;
}

void EventStacks::resize(size_t size) {
    Clear();
    for (size_t i = 0; i < std::min(size, MAX_ENTRIES); ++i) Add();
}

void EventStack::Bind(Binder& binder) {
    FIELD(mov);
    FIELD(cre);
    FIELD(rmv);
    FIELD(upg);
    FIELD(shf);
    FIELD(swp);
    FIELD(lvl);
}
