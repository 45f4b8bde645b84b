#pragma once

#include "engine/base/Log.h"

#include <string_view>

// Log lines of one developer, marked with a prefix.
struct KeshLogHelper {
    enum class KeshLogType { Error, Console };

    static constexpr const char* LOG_PREFIX = "[sky] ";
    static inline KeshLogType logType = KeshLogType::Error;

    static void Log(std::string_view content) {
        if (logType == KeshLogType::Error) ::Log::Error("{}{}", LOG_PREFIX, content);
        if (logType == KeshLogType::Console) ::Log::Info("{}{}", LOG_PREFIX, content);
    }
};
