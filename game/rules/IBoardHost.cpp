#include "game/rules/IBoardHost.h"

#include "game/rules/BoardEvents.h"
#include "game/rules/ChangeRecords.h"

void IBoardHost::ReportStageMerge(int level, bool wasFrozen, Vec3 position) {
    BoardEvents::OnStageMerge(level, wasFrozen, position);
}

void IBoardHost::ReportStageUndo(int level, bool wasFrozen) { BoardEvents::OnStageUndo(level, wasFrozen); }

void HeadlessBoardHost::ReportMerges(const MoveEvent& move) {
    for (const MoveEventInfo& info : move.l_moves) {
        if (info.IsMerge()) BoardEvents::OnMerge(nullptr, info.toLevel, !move.l_levels.empty());
    }
}
