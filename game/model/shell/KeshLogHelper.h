#pragma once

#include "engine/base/Log.h"

#include <string_view>

// Log lines of one developer, marked with a prefix.
struct KeshLogHelper {
    enum class KeshLogType { Error, Console };

    static constexpr const char* OWNER = "[sky] ";
    static inline KeshLogType logType = KeshLogType::Error;

    static void Log(std::string_view content) {
        if (logType == KeshLogType::Error) ::Log::Error("{}{}", OWNER, content);
        if (logType == KeshLogType::Console) ::Log::Info("{}{}", OWNER, content);
    }
};
