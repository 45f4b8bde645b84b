#include "game/rules/GC_EventStack.h"

#include "engine/base/Log.h"
#include "game/rules/IBoardHost.h"
#include "game/rules/RulesSession.h"

#include <ranges>

namespace GC {

namespace {

void RemoveCreated(TileMap& tileMap, TileInstances& tileInstances, const std::vector<CreateEventInfo>& creates) {
    for (const CreateEventInfo& info : creates | std::views::reverse) {
        GC_TileMap::RemoveTileInstance(tileMap, tileInstances, info.ID);
    }
}

void UndoMerge(TileMap& tileMap, TileInstances& tileInstances, const MoveEventInfo& info) {
    GC_TileMap::RemoveTileInstance(tileMap, tileInstances, info.ID);
    // Old saves don't contain the merged levels.
    const int guess = info.b_Freeze ? info.toLevel : info.toLevel - 1;
    GC_TileMap::AddTileInstance(tileMap, tileInstances, {info.fromX, info.fromY},
                                info.fromLevel != 0 ? info.fromLevel : guess, info.ID);
    GC_TileMap::AddTileInstance(tileMap, tileInstances, {info.toX, info.toY},
                                info.lastLevel != 0 ? info.lastLevel : guess, info.toID);
}

void UndoMove(TileMap& tileMap, TileInstances& tileInstances, const MoveEventInfo& info) {
    Tile* tile = tileMap.FindTile(tileInstances, info.ID);
    if (!Ensure(tile, "undo: no tile {} on the board", info.ID)) return;
    if (info.b_merged) {
        UndoMerge(tileMap, tileInstances, info);
    } else if (tile->x != info.fromX || tile->y != info.fromY) {
        GC_TileMap::ChangeTileInstance(tileMap, tileInstances, *tile, info.fromX, info.fromY);
    }
}

void UndoSwaps(TileMap& tileMap, TileInstances& tileInstances, const std::vector<MoveEventInfo>& swaps) {
    for (const MoveEventInfo& info : swaps | std::views::reverse) {
        GC_TileMap::SwapTileInstance(tileMap, tileInstances, tileMap.GetTile(info.fromX, info.fromY),
                                     tileMap.GetTile(info.toX, info.toY));
    }
}

void UndoUpgrade(TileMap& tileMap, TileInstances& tileInstances, const UpgradeEventInfo& info) {
    Tile* tile = tileMap.FindTile(tileInstances, info.ID);
    if (!Ensure(tile, "undo: no tile {} on the board", info.ID)) return;
    tile->level = info.fromLevel != 0 ? info.fromLevel : tile->level - 1;
}

void UndoShuffle(TileMap& tileMap, TileInstances& tileInstances, const ShuffleEvent& event) {
    if (!event.l_moves.empty() || !event.sync_from) {
        UndoSwaps(tileMap, tileInstances, event.l_moves);
        return;
    }
    tileMap.Sync(*event.sync_from, tileInstances);
}

// Restores a layer of ice for each merge in a cell that is still frozen.
void RestoreIce(TileMap& tileMap, const MoveEvent& move) {
    for (const MoveEventInfo& info : move.l_moves) {
        if (!info.IsMerge() || !tileMap.HasCell(info.toX, info.toY)) continue;
        Tile& tile = tileMap.GetTile(info.toX, info.toY);
        if (tile.Freeze()) tile.FreezeRecover();
    }
}

}  // namespace

void GC_EventStack::Add(EventStacks& stacks, const EventStack& stack) {
    EventStack& entry = stacks.Add();
    // Copies only existing parts, so that the others keep their memory.
    if (stack.mov) entry.mov = *stack.mov;
    if (stack.cre) entry.cre = *stack.cre;
    if (stack.rmv) entry.rmv = *stack.rmv;
    if (stack.upg) entry.upg = *stack.upg;
    if (stack.shf) entry.shf = *stack.shf;
    if (stack.swp) entry.swp = *stack.swp;
    if (stack.lvl) entry.lvl = *stack.lvl;
}

std::vector<EventStack> GC_EventStack::Reverse(int i) {
    std::vector<EventStack> undone = Reverse(m_tileMap.self_tileMap, m_tileMap.d_self_tileInstances, l_stack, i);
    for (const EventStack& stack : undone) {
        if (stack.mov && stack.mov->b_inited) UndoStageChanges(*stack.mov);
    }
    return undone;
}

void GC_EventStack::UndoStageChanges(const MoveEvent& move) {
    const RulesSession* session = RulesSession::Current();
    if (!session || !session->IsLevelMode()) return;
    RestoreIce(m_tileMap.self_tileMap, move);
    for (const MoveEventInfo& info : move.l_moves | std::views::reverse) {
        if (info.IsMerge()) m_tileMap.m_host->ReportStageUndo(info.toLevel, info.b_Freeze);
    }
}

std::vector<EventStack> GC_EventStack::Reverse(TileMap& tileMap, TileInstances& tileInstances, EventStacks& stacks,
                                               int i) {
    std::vector<EventStack> undone;
    for (; i > 0 && !stacks.IsEmpty(); --i) {
        Reverse(tileMap, tileInstances, stacks.Newest());
        undone.push_back(stacks.Newest());
        stacks.RemoveNewest();
    }
    return undone;
}

void GC_EventStack::Reverse(const EventStack& stack) {
    Reverse(m_tileMap.self_tileMap, m_tileMap.d_self_tileInstances, stack);
}

void GC_EventStack::Reverse(TileMap& tileMap, TileInstances& tileInstances, const EventStack& stack) {
    if (stack.cre) RemoveCreated(tileMap, tileInstances, stack.cre->l_creates);
    if (stack.mov && stack.mov->b_inited) {
        if (stack.mov->b_rotate) {
            GC_TileMap::RotateTiles(tileMap, tileInstances, stack.mov->b_rotateClockwise);
            return;
        }
        RemoveCreated(tileMap, tileInstances, stack.mov->l_creates);
        for (const MoveEventInfo& info : stack.mov->l_moves | std::views::reverse) {
            UndoMove(tileMap, tileInstances, info);
        }
    }
    if (stack.rmv) {
        for (const RemoveEventInfo& info : stack.rmv->l_removes | std::views::reverse) {
            GC_TileMap::AddTileInstance(tileMap, tileInstances, {info.x, info.y}, info.level, info.ID);
        }
    }
    if (stack.upg) {
        for (const UpgradeEventInfo& info : stack.upg->l_upgrades | std::views::reverse) {
            UndoUpgrade(tileMap, tileInstances, info);
        }
    }
    if (stack.shf) UndoShuffle(tileMap, tileInstances, *stack.shf);
    if (stack.swp) UndoSwaps(tileMap, tileInstances, stack.swp->l_swaps);
    GC_TileMap::CheckIDMap(tileMap, tileInstances);
}

}  // namespace GC
