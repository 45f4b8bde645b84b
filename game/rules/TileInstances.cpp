/*
 * Hash table with open addressing: an id sits in its home slot or, if that is taken, in a later
 * one, wrapping around at the end. Find, Set and Remove start from SlotOf, which relies on some
 * slots being free and on no gap between an entry and its home.
 */
#include "game/rules/TileInstances.h"

namespace {
constexpr size_t INITIAL_CAPACITY = 64;  // enough for the largest board
}

TileInstances::TileInstances() : l_slots(INITIAL_CAPACITY) {}

const Cell* TileInstances::Find(std::string_view id) const {
    if (id.empty()) return nullptr;
    const Slot& slot = l_slots[SlotOf(id)];
    return slot.s_id.empty() ? nullptr : &slot.m_cell;
}

void TileInstances::Set(const std::string& id, Cell cell) {
    if (id.empty()) return;
    size_t at = SlotOf(id);
    if (l_slots[at].s_id.empty()) {
        // With 64 slots, 48 ids fit and the 49th doubles the table. The slot is then searched
        // again, as the mask has changed.
        if (static_cast<size_t>(i_count + 1) * 4 > l_slots.size() * 3) {
            Grow();
            at = SlotOf(id);
        }
        l_slots[at].s_id = id;
        ++i_count;
    }
    l_slots[at].m_cell = cell;
}

void TileInstances::Remove(std::string_view id) {
    if (id.empty()) return;
    size_t hole = SlotOf(id);
    if (l_slots[hole].s_id.empty()) return;
    --i_count;
    // Moves later entries up, so that searches don't stop at the gap.
    for (size_t i = Next(hole); !l_slots[i].s_id.empty(); i = Next(i)) {
        const size_t mask = l_slots.size() - 1;
        const size_t way = (i - Home(l_slots[i].s_id)) & mask;
        // An entry whose home lies after the hole must stay. With the hole at 5 and an entry at 7,
        // home 6 gives 1 < 2 and stays; home 4 gives 3 and moves.
        if (way < ((i - hole) & mask)) continue;
        l_slots[hole].s_id.swap(l_slots[i].s_id);
        l_slots[hole].m_cell = l_slots[i].m_cell;
        hole = i;
    }
    l_slots[hole].s_id.clear();
}

void TileInstances::Clear() {
    for (Slot& slot : l_slots) slot.s_id.clear();
    i_count = 0;
}

std::vector<std::string> TileInstances::IDs() const {
    std::vector<std::string> ids;
    for (const Slot& slot : l_slots) {
        if (!slot.s_id.empty()) ids.push_back(slot.s_id);
    }
    return ids;
}

// Ids are consecutive decimal numbers, so their value is the best hash.
size_t TileInstances::Home(std::string_view id) const {
    size_t value = 0;
    for (const char c : id) value = value * 10 + static_cast<unsigned char>(c);
    return value & (l_slots.size() - 1);
}

size_t TileInstances::SlotOf(std::string_view id) const {
    size_t at = Home(id);
    while (!l_slots[at].s_id.empty() && l_slots[at].s_id != id) at = Next(at);
    return at;
}

void TileInstances::Grow() {
    std::vector<Slot> old(l_slots.size() * 2);
    old.swap(l_slots);
    // Set counts the entries again and ignores free slots, whose ids are empty.
    i_count = 0;
    for (const Slot& slot : old) Set(slot.s_id, slot.m_cell);
}
