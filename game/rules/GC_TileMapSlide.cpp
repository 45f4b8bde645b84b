#include "game/rules/GC_TileMap.h"
#include "game/rules/GameUtilsBase.h"
#include "game/rules/GhostPlayer.h"
#include "game/rules/RulesSession.h"
#include "game/rules/tuning/DebugSettings.h"

namespace GC {

namespace {

// A tile's step in a slide.
template <class AnyTile>
struct Step {
    AnyTile& tile;
    AnyTile& target;  // the destination cell, or the tile to merge with
    bool b_merges;
    int i_line;  // column (UP, DOWN) or row (LEFT, RIGHT)
};

// Processes a line, starting at the edge that the tiles move towards. `target` is the nearest cell to that edge that
// the next tile can still reach or merge with. It moves on after every merge, so that no tile merges twice in a swipe.
// `visit` performs each step, or returns false to stop.
template <class AnyTile, class Visit>
bool WalkLine(AnyTile* const* line, int length, int number, Visit& visit) {
    int target = 0;
    for (int i = 0; i < length; ++i) {
        AnyTile& tile = *line[i];
        if (tile.b_empty()) continue;
        if (tile.UnMoveableForever() || tile.Freeze()) {
            target = i;
            continue;
        }
        if (target == i) continue;

        AnyTile& last = *line[target];
        const bool holds = !last.UnMoveableForever();
        if (holds && !last.b_empty() && GameUtilsBase::IsMergeable(last, tile)) {
            ++target;
            if (!visit(Step<AnyTile>{tile, last, true, number})) return false;
            continue;
        }
        if (!holds || !last.b_empty()) {
            // Continues after the obstacle, at the first cell that can contain a tile, at most the tile's own cell.
            do ++target;
            while (target < i && line[target]->UnMoveableForever());
            if (target == i) continue;
        }
        if (!visit(Step<AnyTile>{tile, *line[target], false, number})) return false;
    }
    return true;
}

// Used both for swipes and to check whether a swipe is possible.
template <class AnyMap, class Visit>
void WalkBoard(AnyMap& tileMap, MoveDirection direction, Visit visit) {
    using AnyTile = std::remove_reference_t<decltype(tileMap.GetTile(0, 0))>;
    const bool isColumn = direction == MoveDirection::UP || direction == MoveDirection::DOWN;
    const bool isFromEnd = direction == MoveDirection::UP || direction == MoveDirection::RIGHT;
    const int lines = isColumn ? tileMap.size_x : tileMap.size_y;
    const int length = isColumn ? tileMap.size_y : tileMap.size_x;

    std::array<AnyTile*, TileMap::MAX_SIDE> line;
    for (int number = 0; number < lines; ++number) {
        for (int i = 0; i < length; ++i) {
            const int at = isFromEnd ? length - 1 - i : i;
            line[static_cast<size_t>(i)] = isColumn ? &tileMap.GetTile(number, at) : &tileMap.GetTile(at, number);
        }
        if (!WalkLine(line.data(), length, number, visit)) return;
    }
}

bool IsDirection(MoveDirection direction) {
    return direction >= MoveDirection::UP && direction <= MoveDirection::RIGHT;
}

}  // namespace

MoveEventInfo& GC_TileMap::mv_info() {
    MoveEventInfo& info = _pool_mv_info[_pool_mv_info_index];
    _pool_mv_info_index = (_pool_mv_info_index + 1) % _pool_mv_info.size();
    return info;
}

bool GC_TileMap::MoveTiles(MoveDirection direction, std::vector<MoveEventInfo>& moves, std::vector<int>& movedCol,
                           std::vector<int>& movedRow) {
    return MoveTiles(nullptr, self_tileMap, d_self_tileInstances, direction, moves, movedCol, movedRow);
}

bool GC_TileMap::MoveTiles(GhostPlayer* player, TileMap& tileMap, TileInstances& tileInstances, MoveDirection direction,
                           std::vector<MoveEventInfo>& moves, std::vector<int>& movedCol, std::vector<int>& movedRow) {
    moves.clear();
    movedCol.clear();
    movedRow.clear();
    if (!IsDirection(direction) || tileMap.ll_tiles.empty()) return false;

    const bool isColumn = direction == MoveDirection::UP || direction == MoveDirection::DOWN;
    std::vector<int>& movedLines = isColumn ? movedCol : movedRow;
    WalkBoard(tileMap, direction, [&](const Step<Tile>& step) {
        // Lines are processed in order, so it is enough to check the last entry.
        if (movedLines.empty() || movedLines.back() != step.i_line) movedLines.push_back(step.i_line);
        if (step.b_merges) {
            Merge(player, tileMap, tileInstances, step.tile, step.target, moves);
            return true;
        }
        const Cell to = step.target.Position();
        moves.push_back(mv_info().InitMove(step.tile.ID, step.tile.x, step.tile.y, to.x, to.y));
        ChangeTileInstance(tileMap, tileInstances, step.tile, to.x, to.y);
        return true;
    });
    CheckIDMap(tileMap, tileInstances);
    return !moves.empty();
}

void GC_TileMap::Merge(GhostPlayer* player, TileMap& tileMap, TileInstances& tileInstances, Tile& tile, Tile& tile_last,
                       std::vector<MoveEventInfo>& moves) {
    const Cell to = tile_last.Position();
    int toLevel = MergeLevel(tile, tile_last);
    const bool wasFrozen = tile_last.Freeze();
    if (m_session && m_session->IsLevelMode()) {
        HandleFreezeState(tile_last);
        CalculateMergeTargetTimes(toLevel, wasFrozen, m_host->TilePosition(to.x, to.y));
    }
    if (GameUtilsBase::GetTileType(tile.level) == TileType::Stone) {
        toLevel = tile.level + tile_last.level;
        const bool isDiamond = toLevel <= -DebugSettings::Instance().i_surv_stone2dia_lvl;
        if (isDiamond) toLevel = Tile::LEVEL_DIAMOND;
    }

    MoveEventInfo& info = mv_info().InitMerge(tile.ID, tile_last.ID, tile.x, tile.y, to.x, to.y, toLevel, wasFrozen);
    info.fromLevel = tile.level;
    info.lastLevel = tile_last.level;
    RemoveTileInstance(tileMap, tileInstances, info.toID);
    ChangeTileInstance(tileMap, tileInstances, tile, to.x, to.y, toLevel).belong = -1;
    moves.push_back(info);

    if (m_session) m_session->AddScore(player ? player->i_score : m_session->Score(), toLevel);
}

int GC_TileMap::MergeLevel(const Tile& tile, const Tile& tile_last) {
    return tile_last.Freeze() ? tile_last.level : std::max(tile.level, tile_last.level) + 1;
}

void GC_TileMap::HandleFreezeState(Tile& tile_last) {
    if (tile_last.Freeze()) tile_last.BreakIceBlock();
}

void GC_TileMap::CalculateMergeTargetTimes(int buildLevel, bool tile_lastFreeze, Vec3 worldPos) {
    m_host->ReportStageMerge(buildLevel, tile_lastFreeze, worldPos);
}

bool GC_TileMap::IsMovable(const TileMap& tileMap, MoveDirection direction) {
    if (!IsDirection(direction) || tileMap.ll_tiles.empty()) return false;
    bool moves = false;
    WalkBoard(tileMap, direction, [&moves](const Step<const Tile>&) {
        moves = true;
        return false;
    });
    return moves;
}

bool GC_TileMap::IsGameOver(const TileMap& tileMap) const {
    if (m_session && m_session->IsLevelSuccess()) return false;
    const bool isStage = m_session && m_session->IsLevelMode();
    if (!isStage && tileMap.GetFilledCount() < tileMap.size_x * tileMap.size_y) return false;
    for (int direction = 0; direction < 4; ++direction) {
        if (IsMovable(tileMap, static_cast<MoveDirection>(direction))) return false;
    }
    return true;
}

}  // namespace GC
