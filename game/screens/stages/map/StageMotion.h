#pragma once

#include "engine/motion/Timeline.h"
#include "game/ui/UITweener.h"

#include <functional>

// Starts tweeners of the road after a delay. Objects outside the screen are inactive, which would stop a tweener's own
// delay; this delay continues.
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
