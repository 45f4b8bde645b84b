#pragma once

#include "game/ui/UITweener.h"

// Helper functions for tweeners.
namespace Tarvik::Utils {

// Shows that factor at once, like the last update of a run, without finish callbacks and without changing "enabled".
inline void ResetTween(UITweener& tweener, float factor) {
    tweener.ResetToBeginning();
    tweener.SetTweenFactor(factor);
    tweener.Sample(factor, true);
}

inline void ResetAndPlay(UITweener& tweener, bool forward) {
    ResetTween(tweener, forward ? 0 : 1);
    tweener.Play(forward);
}

// On this object or its nearest parent that has one.
template <class T>
T* FindInParents(const SceneObject* object) {
    return object ? object->GetInParents<T>() : nullptr;
}

}  // namespace Tarvik::Utils
