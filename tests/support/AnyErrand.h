#pragma once

#include "engine/net/Errand.h"

// For tests of how things travel, not of whether they may.
inline constexpr Errand ANY_ERRAND{"test", [] { return true; }};
