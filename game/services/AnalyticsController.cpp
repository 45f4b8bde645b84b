#include "game/services/AnalyticsController.h"

#include "engine/base/Log.h"

void AnalyticsController::LogEvent(std::string_view name) { Log::Info("statistics: {}", name); }

void AnalyticsController::LogEvent(std::string_view name, std::string_view parameter, std::string_view value) {
    Log::Info("statistics: {}, {} {}", name, parameter, value);
}
