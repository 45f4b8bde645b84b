#pragma once

#include <string_view>

// Keyed events for statistics: one log line each.
class FlurryController {
public:
    static void LogEvent(std::string_view name, std::string_view key, std::string_view value);
};
