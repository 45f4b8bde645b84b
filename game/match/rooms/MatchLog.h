#pragma once

#include "engine/base/Event.h"
#include "game/rules/tuning/DebugOptions.h"

#include <fmt/format.h>

#include <string>

// What happens on the way to a match and through it, for developers who switched it on; else the lines are not even
// put together.
struct MatchLog {
    static inline Event<const std::string&> OnRemark;
    static inline Event<const std::string&> OnChat;  // what somebody in the room says

    template <class... Args>
    static void Write(fmt::format_string<const Args&...> text, const Args&... arguments) {
        if (DebugOptions::b_mpLog) OnRemark(fmt::format(text, arguments...));
    }
};
