#pragma once

#include "game/core/rules/Abs_.h"

namespace GC {

// Writes down what happens on the own board, for the other participants of a match. There are no matches yet.
class GC_GhostWriter : public Abs_ {};

}  // namespace GC
