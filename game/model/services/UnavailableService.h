#pragma once

#include "engine/base/Event.h"

// Raised when the player tries to use an unavailable service, so that the interface can inform them.
struct UnavailableService {
    static inline Event<> OnRequested{"UnavailableService.OnRequested"};
};
