#pragma once

#include <concepts>
#include <utility>

namespace Tarvik::Utils {

// Raises an event or delivers a result on the main thread; there it runs before this returns. An
// absent function is skipped.
//   Tarvik::Utils::Callback(OnScoreChange);
template <class Action, class... Args>
void Callback(const Action& action, Args&&... args) {
    if constexpr (std::constructible_from<bool, const Action&>) {
        if (!action) return;
    }
    action(std::forward<Args>(args)...);
}

}  // namespace Tarvik::Utils
