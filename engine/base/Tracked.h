#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>

// The only way to hold an object over time is Ref<T>: it knows when its object is gone and then
// reads as none, in closures, events and sequences too. Raw pointers live no longer than a call.
// Main thread only.

// A place that outlives the object that it was lent to.
struct TrackSlot {
    uint32_t i_generation = 0;
    TrackSlot* m_nextFree = nullptr;
};

// Base of everything that can be held by a Ref.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) {}  // a copy is another object
    Tracked& operator=(const Tracked&) { return *this; }
    virtual ~Tracked() { Expire(); }

    TrackSlot* Slot() const;

protected:
    // Makes all references read none from now on, ahead of the destructor.
    void Expire();

private:
    mutable TrackSlot* m_slot = nullptr;  // borrowed with the first Ref
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) { Hold(object); }
    template <class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Ref(const Ref<U>& other) { Hold(other.Get()); }

    T* Get() const { return m_slot && m_slot->i_generation == i_generation ? m_object : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

    // Held something once that is gone now; false when it was never set.
    bool IsGone() const { return m_slot && !Get(); }

private:
    void Hold(T* object) {
        if (!object) return;
        m_object = object;
        m_slot = object->Slot();
        i_generation = m_slot->i_generation;
    }

    T* m_object = nullptr;
    TrackSlot* m_slot = nullptr;
    uint32_t i_generation = 0;
};
