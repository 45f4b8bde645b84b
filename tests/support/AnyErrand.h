#pragma once

#include "engine/net/Errand.h"

// A purpose that is always allowed, for tests of the transport alone.
inline constexpr Errand ANY_ERRAND{"test", [] { return true; }};
