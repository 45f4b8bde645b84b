#pragma once

#include "game/ui/UITweener.h"

// Small helpers for tweeners that screens share.
namespace Tarvik::Utils {

// Shows that factor at once, as the last sample of a run; no finish call, enabled or not as before.
inline void ResetTween(UITweener& tweener, float factor) {
    tweener.ResetToBeginning();
    tweener.SetTweenFactor(factor);
    tweener.Sample(factor, true);
}

inline void ResetAndPlay(UITweener& tweener, bool forward) {
    ResetTween(tweener, forward ? 0 : 1);
    tweener.Play(forward);
}

// On the object itself or its nearest ancestor that has one.
template <class T>
T* FindInParents(const SceneObject* object) {
    return object ? object->GetInParents<T>() : nullptr;
}

}  // namespace Tarvik::Utils
