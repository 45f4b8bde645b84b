#include "engine/base/Event.h"

#include <algorithm>

void EventListeners::Remove(const void* owner) {
    if (IsEmpty()) return;
    std::erase_if(ListToChange(), [owner](const Listener& entry) { return entry.m_owner == owner; });
}

void EventListeners::Clear() {
    if (!IsEmpty()) ListToChange().clear();
}

void EventListeners::Push(Listener entry) { ListToChange().push_back(std::move(entry)); }

void EventListeners::PushAllOf(const EventListeners& other) {
    if (other.IsEmpty()) return;
    const std::shared_ptr<List> source = other.m_listeners;
    List& list = ListToChange();
    list.insert(list.end(), source->begin(), source->end());
}

void EventListeners::RemoveLast(const void* owner, const Key& key) {
    if (IsEmpty()) return;
    List& list = ListToChange();
    const auto isIt = [owner, &key](const Listener& entry) { return entry.m_owner == owner && entry.m_key == key; };
    const auto last = std::find_if(list.rbegin(), list.rend(), isIt);
    if (last != list.rend()) list.erase(std::next(last).base());
}

// Copies the list if a raise is using it. Drops listeners whose object is gone.
EventListeners::List& EventListeners::ListToChange() {
    if (!m_listeners) {
        m_listeners = std::make_shared<List>();
    } else if (m_listeners.use_count() > 1) {
        m_listeners = std::make_shared<List>(*m_listeners);
    }
    std::erase_if(*m_listeners, [](const Listener& entry) { return entry.IsGone(); });
    return *m_listeners;
}
