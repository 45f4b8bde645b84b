#pragma once

#include "game/core/rules/Abs_.h"

namespace GC {

// Computer opponents. There are no matches yet.
class GC_AI : public Abs_ {};

}  // namespace GC
