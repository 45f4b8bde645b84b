#pragma once

#include "game/core/rules/GC_TileMap.h"

#include <map>

namespace GC {

// Computer opponents. They don't play yet.
class GC_AI : public Abs_ {
public:
    struct ThinkTimer {
        float timer = 0;  // seconds until the next move
    };
    std::map<std::string, ThinkTimer> d_thinkTimer;

    void Start_Survival() {}                                                // boards of the own opponents begin
    void ResetTimer(const std::string& /*_ID*/, bool /*_predictMulti*/) {}  // thinks anew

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
