/*
 * Passes events on to the recorder under "Flurry", timed ones without a duration, and sorts scores
 * into buckets.
 */
#include "game/services/FlurryController.h"

#include "game/services/EventRecorder.h"

void FlurryController::LogEvent(std::string_view name) { EventRecorder::Add("Flurry", name); }

void FlurryController::LogEvent(std::string_view name, std::string_view key, std::string_view value) {
    EventRecorder::Add("Flurry", name, {{key, value}});
}

void FlurryController::LogTimedEvent(std::string_view name, std::string_view key, std::string_view value) {
    LogEvent(name, key, value);
}

int FlurryController::CeilingStore(int score) {
    if (score < 0) return 0;
    const int step = score < 30000 ? 1000 : score < 80000 ? 5000 : 10000;
    // Rounds up to a full step: 80001 has step 10000, and 90000 / 10000 * 10000 gives 90000.
    // Exactly 80000 stays 80000.
    return (score + step - 1) / step * step;
}
