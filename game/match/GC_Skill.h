#pragma once

#include "engine/base/Event.h"
#include "game/records/RoomState.h"
#include "game/rules/Abs_.h"
#include "game/rules/ChangeRecords.h"
#include "game/rules/SessionTypes.h"

#include <string>
#include <string_view>
#include <vector>

class TileInstances;
class TileMap;
struct PlayerState;

namespace GC {

// The skills that characters use in a match, and the effects of flasks.
class GC_Skill : public Abs_ {
public:
    using Abs_::Abs_;

    // Player, skill, level, and a list that depends on the skill: the other seat for Lunard, a 1 for Hathren if stones
    // were passed.
    static inline Event<std::string, std::string, int, std::vector<int>> OnUseSkill{"GC_Skill.OnUseSkill"};
    static inline Event<std::string, std::string, int, std::vector<int>> OnReceiveSkill{"GC_Skill.OnReceiveSkill"};
    // The board's owner, the cell, and the sender and type, or the direction.
    static inline Event<std::string, int, int, std::string> OnFlaskA{"GC_Skill.OnFlaskA"};
    static inline Event<std::string, int, int, int> OnFlaskB{"GC_Skill.OnFlaskB"};
    static inline Event<std::string, int, int, MoveDirection> OnFlaskC{"GC_Skill.OnFlaskC"};

    std::vector<ActiveSkill> l_activeSkills;  // that run now

    void Init() override { Reset(); }
    void Update() override;
    void Reset() { l_activeSkills.clear(); }

    // --- Called by the client that controls the player's board. With a move, the effects belong to that move.
    void UseSkill(const std::string& uID, const std::string& ID, int lvl);
    void UseSkill(const std::string& uID, const std::string& ID, MoveArg& mvArg, int lvl);
    // Called on every client.
    void ReceiveSkill(const std::string& uID, const std::string& ID, int lvl, const std::vector<int>& players);
    bool CanUseSkill(const std::string& /*uID*/, const std::string& /*ID*/) const { return true; }

    bool IsSkillActive(std::string_view ID) const;  // affecting the local player
    bool IsSkillActive(const std::string& uID, std::string_view ID) const;
    const ActiveSkill* GetActiveSkill(std::string_view ID) const;  // the first one affecting the local player, or null

    // Quiller's skill: while it is active, good merges of other players damage the stones. The client that runs
    // Quiller's board tells the others, who call ChipStones.
    void UpdateMergesQuiller(const MoveArg& mvArg, const std::string& uID);
    void ChipStones(const std::string& uID, int points);

    // --- Flasks
    void ApplyFlaskA(const std::string& to, int x, int y, const std::string& from);
    void ApplyFlaskB(const std::string& to, TileMap& tileMap, TileInstances& tileInstances,
                     std::vector<RemoveEventInfo>& removes, int x, int y, int stype);
    void ApplyFlaskC(const std::string& to, TileMap& tileMap, TileInstances& tileInstances,
                     std::vector<UpgradeEventInfo>& upgrades, int x, int y, int stype, int from);

private:
    const ActiveSkill* Find(const std::string& uID, std::string_view ID) const;
    void ApplyAndSend(const std::string& uID, const std::string& ID, int lvl, const std::vector<int>& players);
    void ReverseSwipes(const std::string& uID, int lvl);
    void ExchangeBoards(const std::string& uID, std::vector<int>& players);  // returns the previous owner
    void LockBoard(const PlayerState& player);
};

}  // namespace GC
