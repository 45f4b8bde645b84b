#pragma once

#include "game/model/shell/MainThreadCall.h"

#include <type_traits>
#include <utility>

namespace Tarvik::Utils {

// Raises an event or calls a callback on the main thread: on the main thread immediately, from other threads in the
// next frame with copies of the arguments. An empty function is ignored.
//   Tarvik::Utils::Callback(OnScoreChange);
template <class Action, class... Args>
void Callback(const Action& action, Args&&... args) {
    if constexpr (requires { action.operator bool(); }) {
        if (!action) return;
    }
    if (MainThreadCall::CurrentThreadID() == MainThreadCall::MainThreadID) {
        action(std::forward<Args>(args)...);
    } else {
        MainThreadCall::SafeCallback(std::decay_t<const Action&>(action),
                                     std::decay_t<Args>(std::forward<Args>(args))...);
    }
}

}  // namespace Tarvik::Utils
