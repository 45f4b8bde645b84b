#pragma once

#include "game/core/rules/Abs_.h"

namespace GC {

// Stones, bombs and the end of a match of four. There are no matches yet.
class GC_Survival : public Abs_ {};

}  // namespace GC
