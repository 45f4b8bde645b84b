/*
 * Adds up frame times until a report takes the whole seconds and starts again from zero.
 */
#include "game/model/services/UpGameTime.h"

#include "engine/base/Clock.h"
#include "game/model/services/VantorController.h"

REGISTER_COMPONENT(UpGameTime);

void UpGameTime::OnFrame() { duration += Clock::FrameTime(); }

void UpGameTime::ReportGameDuration() {
    // Emptied even if nothing is sent: 0.8 is lost, 61.7 gives 61.
    const float seconds = std::exchange(duration, 0.0f);
    if (seconds > 1 && VantorController::Instance) VantorController::Report_game_duration(static_cast<int>(seconds));
}
