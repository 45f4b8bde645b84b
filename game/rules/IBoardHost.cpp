#include "game/rules/IBoardHost.h"

#include "game/rules/BoardEvents.h"
#include "game/rules/EventStack.h"
#include "game/rules/RulesSession.h"
#include "game/rules/TileMap.h"

#include <ranges>

void IBoardHost::ReportStageMerge(int level, bool wasFrozen, Vec3 position) {
    BoardEvents::OnStageMerge(level, wasFrozen, position);
}

void IBoardHost::ReportStageUndo(int level, bool wasFrozen) { BoardEvents::OnStageUndo(level, wasFrozen); }

void IBoardHost::HandleReverseEvent(TileMap& tileMap, const EventStack& stack) {
    if (!stack.mov || !stack.mov->b_inited) return;
    for (const MoveEventInfo& move : stack.mov->l_moves) {
        if (!move.IsMerge() || !tileMap.HasCell(move.toX, move.toY)) continue;
        Tile& tile = tileMap.GetTile(move.toX, move.toY);
        if (tile.Freeze()) tile.FreezeRecover();
    }
    const RulesSession* session = RulesSession::Current();
    if (!session || !session->IsLevelMode()) return;
    for (const MoveEventInfo& move : stack.mov->l_moves | std::views::reverse) {
        if (move.IsMerge()) ReportStageUndo(move.toLevel, move.b_Freeze);
    }
}

void HeadlessBoardHost::ReportMerges(const MoveEvent& move) {
    for (const MoveEventInfo& info : move.l_moves) {
        if (info.IsMerge()) BoardEvents::OnMerge(nullptr, info.toLevel, !move.l_levels.empty());
    }
}
