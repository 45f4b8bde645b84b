#pragma once

#include "engine/base/Event.h"

// Raised when the player tries to use an unavailable service, so that the interface can inform them.
struct ClosedDoor {
    static inline Event<> OnKnock{"ClosedDoor.OnKnock"};
};
