/*
 * Default answers of a board's host: undoing a move lets frozen tiles at merge targets recover,
 * and a headless board passes its merges on as events.
 */
#include "game/core/rules/IBoardHost.h"

#include "game/core/rules/BoardEvents.h"
#include "game/core/rules/EventStack.h"
#include "game/core/rules/TileMap.h"

void IBoardHost::HandleReverseEvent(TileMap& tileMap, const EventStack& stack) {
    if (!stack.mov || !stack.mov->b_inited) return;
    for (const MoveEventInfo& move : stack.mov->l_moves) {
        // HasCell comes before GetTile because the recorded target may lie outside this map.
        if (!move.IsMerge() || !tileMap.HasCell(move.toX, move.toY)) continue;
        Tile& tile = tileMap.GetTile(move.toX, move.toY);
        if (tile.Freeze()) tile.FreezeRecover();
    }
}

void HeadlessBoardHost::ReportMerges(const MoveEvent& move) {
    for (const MoveEventInfo& info : move.l_moves) {
        if (info.IsMerge()) BoardEvents::OnMerge(nullptr, info.toLevel, !move.l_levels.empty());
    }
}
