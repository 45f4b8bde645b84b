#pragma once

#include "engine/base/Event.h"
#include "game/core/rules/Abs_.h"

#include <string>

class TileInstances;
class TileMap;
struct MoveArg;

namespace GC {

// Stones, bombs and the end of a match of four. There are no matches yet.
class GC_Survival : public Abs_ {
public:
    // Whose board, that player as seen from the own seat, and the cell.
    static inline Event<std::string, int, int> OnExplodeBomb{"GC_Survival.OnExplodeBomb"};
    static inline bool b_clockwise = true;  // the way round the table

    float GetBombInterval(int /*bID*/) const { return 30; }  // seconds from lighting to the bang
    void UpdateStoneFromMerges(TileMap& /*tileMap*/, TileInstances& /*tileInstances*/, MoveArg& /*mvArg*/) {}
};

}  // namespace GC
