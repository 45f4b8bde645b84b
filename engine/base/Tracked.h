#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>

// Ref<T> is the only way to keep a reference to an object: it becomes null when the object is destroyed. Raw pointers
// must not outlive the call that received them. Main thread only.

// Shared by all references to an object; outlives the object.
struct TrackSlot {
    uint32_t i_generation = 0;
    TrackSlot* m_nextFree = nullptr;
};

// Base class of everything that a Ref can point to.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) {}  // a copy has references of its own
    Tracked& operator=(const Tracked&) { return *this; }
    virtual ~Tracked() { Expire(); }

    TrackSlot* Slot() const;

protected:
    // Clears all references before the destructor runs.
    void Expire();

private:
    mutable TrackSlot* m_slot = nullptr;  // created with the first Ref
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) { Hold(object); }
    template <class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Ref(const Ref<U>& other) {
        Hold(other.Get());
    }

    T* Get() const { return m_slot && m_slot->i_generation == i_generation ? m_object : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

    // Whether the object was destroyed; false if the reference was never set.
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
