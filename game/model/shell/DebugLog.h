#pragma once

#include <string_view>

// Lines for developers, everywhere in the game. On in development builds with the setting "debugLog".
struct DebugSwitch {
    static inline bool B_DEBUG = false;
};

// The game's own channels for remarks that nobody acts on. They write nothing, so the texts are not
// even put together: DebugLog::LogError("Animation not found: {}", name).
struct DebugLog {
    template <class... Args>
    static void Log(std::string_view, const Args&...) {}
    template <class... Args>
    static void LogWarning(std::string_view, const Args&...) {}
    template <class... Args>
    static void LogError(std::string_view, const Args&...) {}
};
