/*
 * Hands out one shared record, filled with the build's version on first use.
 */
#include "game/shell/PlatformSettings.h"

#include "engine/base/Build.h"

PlatformInfo* PlatformSettings::GetCurrentPlatformInfo() {
    static PlatformInfo info{Build::Version()};
    return &info;
}
