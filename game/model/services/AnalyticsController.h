#pragma once

#include "game/model/services/EventRecorder.h"

#include <initializer_list>
#include <string>
#include <string_view>

// Named events for statistics. The service only accepts word characters, so names are adjusted.
class AnalyticsController {
public:
    static void LogEvent(std::string_view _event);
    // Logs the event with the value "Done", and a second event whose name contains both texts.
    static void LogEvent(std::string_view _event, std::string_view _param1);
    static void LogEvent(std::string_view _event, std::string_view _param1, std::string_view _param2);
    static void LogEvent(std::string_view _event, std::string_view _param1, double _param2);
    static void LogEvent(std::string_view _event, std::initializer_list<ReportPair> _param);

    // "_a b" becomes "0__a_b". At most 40 characters.
    static std::string validName(std::string_view _s);
};
