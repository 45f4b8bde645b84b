#pragma once

#include <string_view>

// Named events for statistics: kept by the recorder.
class AnalyticsController {
public:
    static void LogEvent(std::string_view name);
    static void LogEvent(std::string_view name, std::string_view parameter, std::string_view value);
};
