#include "engine/base/Tracked.h"

#include <deque>

namespace {

// Never freed, because references may be read during static destruction.
std::deque<TrackSlot>& Slots() {
    static auto* slots = new std::deque<TrackSlot>;
    return *slots;
}

TrackSlot* m_firstFree = nullptr;

}  // namespace

TrackSlot* Tracked::Slot() const {
    if (m_slot) return m_slot;
    if (m_firstFree) {
        m_slot = m_firstFree;
        m_firstFree = m_slot->m_nextFree;
    } else {
        m_slot = &Slots().emplace_back();
    }
    return m_slot;
}

void Tracked::Expire() {
    if (!m_slot) return;
    ++m_slot->i_generation;
    m_slot->m_nextFree = m_firstFree;
    m_firstFree = m_slot;
    m_slot = nullptr;
}
