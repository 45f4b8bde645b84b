#pragma once

#include <string_view>

// Enables additional log lines for developers: in development builds with the setting "debugLog". Doesn't affect
// DebugLog below.
struct DebugSwitch {
    static inline bool B_DEBUG = false;
};

// Log channels for unimportant messages. They are disabled and don't even format their text:
// DebugLog::LogError("Animation not found: {}", name).
struct DebugLog {
    template <class... Args>
    static void Log(std::string_view, const Args&...) {}
    template <class... Args>
    static void LogWarning(std::string_view, const Args&...) {}
    template <class... Args>
    static void LogError(std::string_view, const Args&...) {}
};
