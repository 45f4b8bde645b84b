#pragma once

#include "game/shell/TimeController.h"

#include <string>

// The connection to a match's room. There is none yet: the shared clock is the own one.
class NetConnection {
public:
    static inline std::string s_cachedRoomID;     // the room to come back to
    static inline float f_backgroundTimeout = 0;  // seconds that it is kept while the game is in the background

    static double ServerTime() { return TimeController::d_currentTime(); }  // seconds, the same for all players
};
