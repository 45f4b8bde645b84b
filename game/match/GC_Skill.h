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

// The skills that characters use in a match, and what flasks do where they land.
class GC_Skill : public Abs_ {
public:
    using Abs_::Abs_;

    // Who cast it, which one, at which level, and the list that goes with it: of Lunard's exchange the other seat, of
    // Hathren's a 1 when stones were passed on.
    static inline Event<std::string, std::string, int, std::vector<int>> OnUseSkill{"GC_Skill.OnUseSkill"};
    static inline Event<std::string, std::string, int, std::vector<int>> OnReceiveSkill{"GC_Skill.OnReceiveSkill"};
    // Whose board, the cell, and who sent it, which kind, or in which direction.
    static inline Event<std::string, int, int, std::string> OnFlaskA{"GC_Skill.OnFlaskA"};
    static inline Event<std::string, int, int, int> OnFlaskB{"GC_Skill.OnFlaskB"};
    static inline Event<std::string, int, int, MoveDirection> OnFlaskC{"GC_Skill.OnFlaskC"};

    std::vector<ActiveSkill> l_activeSkills;  // that run now

    void Init() override { Reset(); }
    void Update() override;
    void Reset() { l_activeSkills.clear(); }

    // --- By the client that runs the caster's board. With a move: what happens belongs to it.
    void UseSkill(const std::string& uID, const std::string& ID, int lvl);
    void UseSkill(const std::string& uID, const std::string& ID, MoveArg& mvArg, int lvl);
    // On every client.
    void ReceiveSkill(const std::string& uID, const std::string& ID, int lvl, const std::vector<int>& players);
    bool CanUseSkill(const std::string& /*uID*/, const std::string& /*ID*/) const { return true; }

    bool IsSkillActive(std::string_view ID) const;  // on the own player
    bool IsSkillActive(const std::string& uID, std::string_view ID) const;
    const ActiveSkill* GetActiveSkill(std::string_view ID) const;  // the first on the own player, or none

    // Hathren's: low buildings go, but for what this move placed, and stones up to the given count, which are listed.
    struct TakenStone {
        Cell m_cell;
        int i_points;
    };
    static std::vector<TakenStone> RemoveHathPattern(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg,
                                                     int maxRemoveCount);
    // Quiller's: good merges of the others chip his stones while it runs.
    void UpdateMergesQuiller(const MoveArg& mvArg, const std::string& uID);

    // --- Flasks
    void ApplyFlaskA(const std::string& to, int x, int y, const std::string& from);
    void ApplyFlaskB(const std::string& to, TileMap& tileMap, TileInstances& tileInstances,
                     std::vector<RemoveEventInfo>& removes, int x, int y, int stype);
    void ApplyFlaskC(const std::string& to, TileMap& tileMap, TileInstances& tileInstances,
                     std::vector<UpgradeEventInfo>& upgrades, int x, int y, int stype, const std::string& from);

private:
    const ActiveSkill* Find(const std::string& uID, std::string_view ID) const;
    void Announce(const std::string& uID, const std::string& ID, int lvl, const std::vector<int>& players);
    void TurnSwipes(const std::string& uID, int lvl);
    void Chip(const std::string& uID, int points);
    void ExchangeBoards(const std::string& uID, std::vector<int>& players);  // gives back whose it was
    void LockBoard(const PlayerState& player);
};

}  // namespace GC
