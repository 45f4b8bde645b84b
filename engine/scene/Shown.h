#pragma once

#include "engine/base/Tracked.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <vector>

// Several scenes can be loaded at once, each with a component of its own that answers for the whole: the
// game, its interface, its input. This gives the one whose scene is shown; of several the newest, and so
// too when none is.
//   static inline Shown<Board> Instance;
//   void Board::OnCreate() { Instance = this; }
//
// What it gives is for the call at hand. Whoever goes on later, in a routine or a callback, keeps a Ref.
template <class T>
class Shown {
public:
    Shown& operator=(T* component) {
        std::erase_if(l_living, [component](const Ref<T>& one) { return !one || one.Get() == component; });
        l_living.push_back(component);
        return *this;
    }
    // Its end has begun, ahead of the moment in which all references read none.
    void Forget(const T* component) {
        std::erase_if(l_living, [component](const Ref<T>& one) { return one.Get() == component; });
    }

    T* Get() const {
        T* newest = nullptr;
        for (auto one = l_living.rbegin(); one != l_living.rend(); ++one) {
            T* component = one->Get();
            if (!component) continue;
            if (component->Object().IsActiveInHierarchy()) return component;
            if (!newest) newest = component;
        }
        return newest;
    }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

private:
    std::vector<Ref<T>> l_living;  // in the order in which they came
};
