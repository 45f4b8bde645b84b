#pragma once

#include "game/core/rules/Abs_.h"

#include <string>

namespace GC {

// Who takes part in a match.
class GC_Multiplayer : public Abs_ {
public:
    std::string s_selfID;   // the own player's id; empty outside a match
};

}  // namespace GC
