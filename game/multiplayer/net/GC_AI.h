#pragma once

#include "game/core/rules/GC_TileMap.h"

namespace GC {

// Computer opponents. There are no matches yet.
class GC_AI : public Abs_ {
public:
    // A swipe that moves something, towards one corner as long as that goes.
    static MoveDirection GetNextBestMove(const TileMap& _tileMap, int /*_type*/, int /*_aiType*/,
                                         const std::vector<std::string>* /*_mergingIDs*/) {
        for (const MoveDirection direction : {MoveDirection::DOWN, MoveDirection::LEFT, MoveDirection::RIGHT}) {
            if (GC_TileMap::IsMovable(_tileMap, direction)) return direction;
        }
        return MoveDirection::UP;
    }
};

}  // namespace GC
