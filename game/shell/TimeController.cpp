/*
 * Reads the wall clock once per check, so both ends are compared with the same moment.
 */
#include "game/shell/TimeController.h"

#include "engine/base/Clock.h"

double TimeController::d_currentTime() { return Clock::WallTime(); }

bool TimeController::IsWithinTime(double from, double to) {
    const double now = d_currentTime();
    return from <= now && now <= to;
}
