#pragma once

#include "game/core/rules/Abs_.h"

class TileInstances;
class TileMap;
struct MoveArg;

namespace GC {

// Stones, bombs and the end of a match of four. There are no matches yet.
class GC_Survival : public Abs_ {
public:
    void UpdateStoneFromMerges(TileMap& /*tileMap*/, TileInstances& /*tileInstances*/, MoveArg& /*mvArg*/) {}
};

}  // namespace GC
