#pragma once

#include "engine/base/Event.h"
#include "game/core/rules/Abs_.h"

#include <string>

class TileInstances;
class TileMap;
struct MoveArg;

namespace GC {

// What a character does by itself in a match. There are no matches yet.
class GC_Character : public Abs_ {
public:
    static inline Event<std::string, std::string> OnBeginSkill{"GC_Character.OnBeginSkill"};  // player, character

    void UpdateMerges(TileMap& /*tileMap*/, TileInstances& /*tileInstances*/, MoveArg& /*mvArg*/) {}
    void UpdateMergesAfter(TileMap& /*tileMap*/, TileInstances& /*tileInstances*/, MoveArg& /*mvArg*/) {}
};

}  // namespace GC
