#pragma once

#include "game/core/rules/Abs_.h"

namespace GC {

// What a character does by itself in a match. There are no matches yet.
class GC_Character : public Abs_ {};

}  // namespace GC
