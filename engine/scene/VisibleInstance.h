#pragma once

#include "engine/base/Tracked.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <vector>

// The instance of a class that exists once per scene, when several scenes are loaded: the game, its interface, its
// input. Returns the one in the visible scene; if there are several or none, the newest.
//   static inline VisibleInstance<Board> Instance;
//   void Board::OnCreate() { Instance = this; }
//
// Use the result only for the current call. Routines and callbacks that continue later keep a Ref.
template <class T>
class VisibleInstance {
public:
    VisibleInstance& operator=(T* component) {
        std::erase_if(l_living, [component](const Ref<T>& one) { return !one || one.Get() == component; });
        l_living.push_back(component);
        return *this;
    }
    // Called when destruction starts, before references are cleared.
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
    std::vector<Ref<T>> l_living;  // in order of creation
};
