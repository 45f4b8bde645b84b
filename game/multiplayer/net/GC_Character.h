#pragma once

#include "game/core/rules/Abs_.h"

class TileInstances;
class TileMap;
struct MoveArg;

namespace GC {

// What a character does by itself in a match. There are no matches yet.
class GC_Character : public Abs_ {
public:
    void UpdateMerges(TileMap& /*tileMap*/, TileInstances& /*tileInstances*/, MoveArg& /*mvArg*/) {}
    void UpdateMergesAfter(TileMap& /*tileMap*/, TileInstances& /*tileInstances*/, MoveArg& /*mvArg*/) {}
};

}  // namespace GC
