#pragma once

#include "engine/base/Event.h"
#include "game/rules/tuning/DebugOptions.h"

#include <fmt/format.h>

#include <string>

// A log of connections and matches for developers. Costs nothing while disabled.
struct MatchLog {
    static inline Event<const std::string&> OnRemark;
    static inline Event<const std::string&> OnChat;  // a chat message in the room

    template <class... Args>
    static void Write(fmt::format_string<const Args&...> text, const Args&... arguments) {
        if (DebugOptions::b_mpLog) OnRemark(fmt::format(text, arguments...));
    }
};
