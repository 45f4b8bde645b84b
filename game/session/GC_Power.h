#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "game/records/UFOReward.h"
#include "game/rules/Abs_.h"
#include "game/rules/Tile.h"

class TileMap;

namespace GC {

// The player's tools: whether one can be used, what it costs, and its use.
//
//   if (gc_power.b_canRewind(false)) gc_power.Rewind(false);   // at once, as Remove2 and Shuffle
//   gc_power.Remove(false);                                    // waits for the player's choice:
//   gc_power.FinishSelection(x, y, GC_Power::Type::Remove, false);   // or CancelSelection
//
// A use is paid with a perk, then with an owned tool, then with gems, whose price doubles with
// every use paid so in this game. `_b_isFree`: given away by a reward; nothing is paid. An open
// selection blocks swipes. Whatever can't be used does nothing and costs nothing.
class GC_Power : public Abs_ {
public:
    using Abs_::Abs_;

    enum class Type {
        Rewind,   // one move back
        Remove,   // one building
        Remove2,  // Renew: all low tiles
        Upgrade,  // one building, by a level
        Shuffle,
        Remove_Stone,
        Swap,
        Add,  // place a bought building
    };

    static inline Event<Type> OnUsedPower{"GC_Power.OnUsedPower"};
    static inline Event<Type> OnUsedPowerPaid{"GC_Power.OnUsedPowerPaid"};

    // Uses in this game: for gems, and by perks.
    int i_used_rewind = 0, i_used_remove = 0, i_used_remove2 = 0, i_used_upgrade = 0;
    int i_used_remove_stone = 0;
    int i_used_rewind_free = 0, i_used_remove_free = 0;
    int i_used_remove2_free = 0, i_used_upgrade_free = 0;
    int i_used_remove_stone_free = 0;
    bool b_openedSelection = false;

    void Init() override;

    // --- Whether a tool can be used now, without spending gems: the stage allows it, it is owned or free, and the
    // board has a use for it
    bool CanUse(UFOReward tool, bool _b_isFree);  // true for rewards that are no tools
    bool CanUseAny(bool _b_isFree);               // of the four with buttons
    bool IsBarred(Type type) const;               // by the stage in play
    bool b_canRewind(bool _b_isFree);
    bool b_canRemove(bool _b_isFree);
    bool b_canRemove2(bool _b_isFree);
    bool b_canUpgrade(bool _b_isFree);
    bool b_canShuffle(bool _b_isFree);
    bool b_canSwap(bool _b_isFree);
    bool b_canRemoveStone(bool _b_isFree);
    bool b_canPutBuild() const;  // a cell is free

    // --- Whether a perk or an owned tool pays
    bool Afford_Rewind() const { return Afford(Type::Rewind); }
    bool Afford_Remove() const { return Afford(Type::Remove); }
    bool Afford_Remove2() const { return Afford(Type::Remove2); }
    bool Afford_Upgrade() const { return Afford(Type::Upgrade); }

    int Left(Type type) const;  // uses that a perk or an owned tool still pays; of the four

    // --- Prices in gems
    int Cost_Rewind() const { return Cost(Type::Rewind); }
    int Cost_Remove() const { return Cost(Type::Remove); }
    int Cost_Remove2() const { return Cost(Type::Remove2); }
    int Cost_Upgrade() const { return Cost(Type::Upgrade); }
    int Cost_Remove_Stone() const { return 0; }

    // --- At once
    void Rewind(bool _b_isFree);
    void Remove2(bool _b_isFree);
    void Shuffle(bool _b_isFree);  // takes no gems

    // --- On a cell that the player picks. True when the selection opened.
    bool Remove(bool _b_isFree);
    bool Upgrade(bool _b_isFree);
    bool RemoveStone(bool _b_isFree);
    bool Swap(bool _b_isFree);
    bool PutBuild();
    void FinishSelection(int x, int y, Type _type, bool _b_isFree);
    void FinishSelection2(Cell a, Cell b, Type _type, bool _b_isFree);
    void CancelSelection() { b_openedSelection = false; }

    bool IsThreeOfFourMapAdded() const;  // three quarters of the cells are filled
    int GetBuildingsNum(int buildingLevel) const;
    void ReportVantorTools(std::string_view toolsType, int gems) const;

private:
    struct Tool;  // what a priced tool is paid with
    static const Tool& ToolOf(Type type);
    int PerksLeft(const Tool& tool) const;
    bool Afford(Type type) const { return Left(type) > 0; }
    bool MayUse(Type type, bool _b_isFree) const;  // whatever the board looks like
    int Cost(Type type) const;
    bool TryPay(Type type, bool _b_isFree);  // false, and nothing is taken: too few gems
    static void Announce(Type type, bool _b_isFree);

    const TileMap& Board() const;
    bool IsLow(const Tile& tile) const;
    template <class Match>
    bool HasTile(Match match) const;
    template <class Match>
    void ListCells(std::vector<Cell>& cells, Match match) const;
    bool Open(const std::vector<Cell>& excludes, Type type);
    void FinishRemove(Cell cell, bool _b_isFree);
    void FinishUpgrade(Cell cell, bool _b_isFree);
    void FinishRemoveStone(Cell cell);
    void FinishPutBuild(Cell cell);
    void FindUpgradeExcludes();

    std::vector<Cell> _upgrade_excludes;  // cells that Upgrade may not take
};

}  // namespace GC
