#pragma once

#include "engine/data/Binder.h"

// A value that can be absent, like std::optional, but keeps its lists' memory while it is: records
// that are filled again and again then allocate nothing.
template <class T>
class Kept {
public:
    Kept() = default;
    Kept& operator=(const T& value) {
        m_value = value;
        b_isSet = true;
        return *this;
    }

    explicit operator bool() const { return b_isSet; }
    T* operator->() { return &m_value; }
    const T* operator->() const { return &m_value; }
    T& operator*() { return m_value; }
    const T& operator*() const { return m_value; }

    T& Set() {
        b_isSet = true;
        return m_value;
    }  // present, with what it held before
    void Reset() { b_isSet = false; }
    void reset() { Reset(); }  // as the standard's holders call it

private:
    T m_value;
    bool b_isSet = false;
};

template <class T>
struct BinderKinds::IsOptional<Kept<T>> : std::true_type {
    static void Make(Kept<T>& kept) { kept = T{}; }
};
