#pragma once

#include "engine/data/Binder.h"

// Like std::optional, but keeps the memory of its value when reset, so that records that are filled repeatedly don't
// allocate.
template <class T>
class ReusableOptional {
public:
    ReusableOptional() = default;
    ReusableOptional& operator=(const T& value) {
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
    }  // sets the value, keeping the previous content
    void Reset() { b_isSet = false; }
    void reset() { Reset(); }  // same name as in the standard library

private:
    T m_value;
    bool b_isSet = false;
};

template <class T>
struct BinderKinds::IsOptional<ReusableOptional<T>> : std::true_type {
    static void Make(ReusableOptional<T>& optional) { optional = T{}; }
};
