#pragma once

#include "game/core/rules/Abs_.h"
#include "game/core/rules/GhostPlayer.h"

#include <map>
#include <memory>

namespace GC {

// The boards of the other participants of a match.
class GC_Ghost : public Abs_ {
public:
    std::map<std::string, std::unique_ptr<GhostPlayer>> d_players;
};

}  // namespace GC
