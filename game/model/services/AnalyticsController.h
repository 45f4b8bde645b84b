#pragma once

#include "game/model/services/EventRecorder.h"

#include <initializer_list>
#include <string>
#include <string_view>

// Named events for statistics. The service takes word characters alone: names are made to fit.
class AnalyticsController {
public:
    static void LogEvent(std::string_view _event);
    // "Done", and a second event whose name tells both.
    static void LogEvent(std::string_view _event, std::string_view _param1);
    static void LogEvent(std::string_view _event, std::string_view _param1, std::string_view _param2);
    static void LogEvent(std::string_view _event, std::string_view _param1, double _param2);
    static void LogEvent(std::string_view _event, std::initializer_list<ReportPair> _param);

    // "_a b" is "0__a_b"; 40 characters at most.
    static std::string validName(std::string_view _s);
};
