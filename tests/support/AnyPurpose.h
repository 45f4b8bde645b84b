#pragma once

#include "engine/net/Purpose.h"

// A purpose that is always allowed, for tests of the transport alone.
inline constexpr Purpose ANY_PURPOSE{"test", [] { return true; }};
