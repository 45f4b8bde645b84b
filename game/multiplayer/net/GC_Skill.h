#pragma once

#include "game/core/rules/Abs_.h"

namespace GC {

// The skills that characters use in a match. There are no matches yet.
class GC_Skill : public Abs_ {};

}  // namespace GC
