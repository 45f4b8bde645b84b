#pragma once

#include "game/core/rules/Abs_.h"

class TileInstances;
class TileMap;
struct MoveArg;

namespace GC {

// Stones, bombs and the end of a match of four. There are no matches yet.
class GC_Survival : public Abs_ {
public:
    float GetBombInterval(int /*bID*/) const { return 30; }   // seconds from lighting to the bang
    void UpdateStoneFromMerges(TileMap& /*tileMap*/, TileInstances& /*tileInstances*/, MoveArg& /*mvArg*/) {}
};

}  // namespace GC
