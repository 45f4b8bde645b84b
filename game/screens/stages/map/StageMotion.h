#pragma once

#include "engine/motion/Timeline.h"
#include "game/ui/UITweener.h"

#include <functional>

// Tweeners of the road that wait for their turn. What lies beyond the edge of the screen is switched off, and a
// delay of the tweener's own would stand still with it; this one goes on.
namespace StageMotion {

inline void Stop(UITweener& tweener) {
    Timelines::Kill(&tweener);
    tweener.SetEnabled(false);
}

inline void PlayLater(UITweener& tweener, float delay, std::function<void()> withIt = {}) {
    Stop(tweener);
    tweener.SetTweenFactor(0);
    Sequence().SetId(&tweener).SetTarget(&tweener).SetUnscaled().AppendInterval(delay).AppendCallback(
        [&tweener, start = std::move(withIt)] {
            tweener.PlayForward();
            if (start) start();
        });
}

}  // namespace StageMotion
