#pragma once

#include "engine/base/Event.h"
#include "game/rules/Abs_.h"
#include "game/rules/Tile.h"

#include <string>
#include <vector>

class TileInstances;
class TileMap;
struct MoveArg;
struct PlayerState;

namespace GC {

// Passive skills: each merge to level 7 triggers the character's skill.
class GC_Character : public Abs_ {
public:
    using Abs_::Abs_;

    static inline Event<std::string, std::string> OnBeginSkill{"GC_Character.OnBeginSkill"};  // player, character

    // Called after the slide, its new tile and GC_Survival::UpdateStoneFromMerges.
    void UpdateMerges(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg, const std::string& uID);
    // Called after the move was sent. Anything created here is sent separately.
    void UpdateMergesAfter(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg, const std::string& uID);

private:
    const std::vector<Cell>& FindTopMerges(const MoveArg& mvArg);
    void PlaceStones(const PlayerState& player, MoveArg& mvArg);
    void ChargeHole(PlayerState& player, const MoveArg& mvArg, bool isOwner);

    std::vector<Cell> _l_merge_stone;
};

}  // namespace GC
