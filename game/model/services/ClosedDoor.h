#pragma once

#include "engine/base/Event.h"

// A service that isn't there was asked for: the interface tells the player.
struct ClosedDoor {
    static inline Event<> OnKnock{"ClosedDoor.OnKnock"};
};
