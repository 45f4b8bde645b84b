#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "game/records/UFOReward.h"
#include "game/rules/Abs_.h"
#include "game/rules/Tile.h"

class TileMap;

namespace GC {

// The player's tools: whether they can be used, their prices, and their use.
//
//   if (gc_power.b_canRewind(false)) gc_power.Rewind(false);   // works immediately, like Remove2 and Shuffle
//   gc_power.Remove(false);                                    // waits until the player selects a cell:
//   gc_power.FinishSelection(x, y, GC_Power::Type::Remove, false);   // or CancelSelection
//
// A use is paid with a perk, otherwise with an owned tool, otherwise with gems; that price doubles with each such use
// in a game. The screens only offer owned tools and perks, so players buy packs of tools instead of paying that price.
// `_b_isFree` means that a reward pays for the use. Swipes are blocked while a selection is open. Tools that can't be
// used do nothing and cost nothing.
class GC_Power : public Abs_ {
public:
    using Abs_::Abs_;

    enum class Type {
        Rewind,   // undoes a move
        Remove,   // removes a building
        Remove2,  // removes all low tiles ("Renew")
        Upgrade,  // upgrades a building by one level
        Shuffle,
        Remove_Stone,
        Swap,
        Add,  // places a bought building
    };

    static inline Event<Type> OnUsedPower{"GC_Power.OnUsedPower"};
    static inline Event<Type> OnUsedPowerPaid{"GC_Power.OnUsedPowerPaid"};

    // Number of uses in this game, paid with gems and by perks.
    int i_used_rewind = 0, i_used_remove = 0, i_used_remove2 = 0, i_used_upgrade = 0;
    int i_used_remove_stone = 0;
    int i_used_rewind_free = 0, i_used_remove_free = 0;
    int i_used_remove2_free = 0, i_used_upgrade_free = 0;
    int i_used_remove_stone_free = 0;
    bool b_openedSelection = false;

    void Init() override;

    // --- Whether a tool can be used without spending gems: it is allowed in the stage, owned or free, and useful on
    // the current board
    bool CanUse(UFOReward tool, bool _b_isFree);  // true for rewards that aren't tools
    bool CanUseAny(bool _b_isFree);               // any of the four tools with buttons
    bool IsBarred(Type type) const;               // not allowed in the current stage
    bool b_canRewind(bool _b_isFree);
    bool b_canRemove(bool _b_isFree);
    bool b_canRemove2(bool _b_isFree);
    bool b_canUpgrade(bool _b_isFree);
    bool b_canShuffle(bool _b_isFree);
    bool b_canSwap(bool _b_isFree);
    bool b_canRemoveStone(bool _b_isFree);
    bool b_canPutBuild() const;  // there is a free cell

    // --- Whether a perk or an owned tool is available
    bool Afford_Rewind() const { return CanAfford(Type::Rewind); }
    bool Afford_Remove() const { return CanAfford(Type::Remove); }
    bool Afford_Remove2() const { return CanAfford(Type::Remove2); }
    bool Afford_Upgrade() const { return CanAfford(Type::Upgrade); }

    int Left(Type type) const;  // remaining uses without gems, for the four tools with buttons

    // --- Prices in gems
    int Cost_Rewind() const { return Cost(Type::Rewind); }
    int Cost_Remove() const { return Cost(Type::Remove); }
    int Cost_Remove2() const { return Cost(Type::Remove2); }
    int Cost_Upgrade() const { return Cost(Type::Upgrade); }
    int Cost_Remove_Stone() const { return 0; }

    // --- Tools that work immediately
    void Rewind(bool _b_isFree);
    void Remove2(bool _b_isFree);
    void Shuffle(bool _b_isFree);  // can't be paid with gems

    // --- Tools that need a cell. Return true if the selection was opened.
    bool Remove(bool _b_isFree);
    bool Upgrade(bool _b_isFree);
    bool RemoveStone(bool _b_isFree);
    bool Swap(bool _b_isFree);
    bool PutBuild();
    void FinishSelection(int x, int y, Type _type, bool _b_isFree);
    void FinishSelection2(Cell a, Cell b, Type _type, bool _b_isFree);
    void CancelSelection() { b_openedSelection = false; }

    bool IsThreeOfFourMapAdded() const;  // three quarters of the cells are occupied
    int GetBuildingsNum(int buildingLevel) const;
    void ReportVantorTools(std::string_view toolsType, int gems) const;

private:
    struct Tool;  // how a tool is paid
    static const Tool& ToolOf(Type type);
    int FreeUsesLeft(const Tool& tool) const;
    bool CanAfford(Type type) const { return Left(type) > 0; }
    bool IsAvailable(Type type, bool _b_isFree) const;  // regardless of the board
    int Cost(Type type) const;
    // Returns false without changes if there aren't enough gems. The payment is saved with the changed board.
    bool TryPay(Type type, bool _b_isFree);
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

    std::vector<Cell> _upgrade_excludes;  // cells that can't be upgraded
};

}  // namespace GC
