/*
 * Passes each event on to the recorder under the service name "Analytics", with one parameter or
 * none.
 */
#include "game/services/AnalyticsController.h"

#include "game/services/EventRecorder.h"

void AnalyticsController::LogEvent(std::string_view name) { EventRecorder::Add("Analytics", name); }

void AnalyticsController::LogEvent(std::string_view name, std::string_view parameter, std::string_view value) {
    EventRecorder::Add("Analytics", name, {{parameter, value}});
}
