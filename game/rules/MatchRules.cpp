#include "game/rules/MatchRules.h"

#include "engine/base/Random.h"
#include "game/records/Chars.h"
#include "game/rules/GameUtilsBase.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/rules/tuning/GameTuning.h"

#include <bit>

namespace MatchRules {

std::optional<NewTile> DrawTile(const TileMap& tileMap, float matchStart, int seat) {
    uint32_t seed = std::bit_cast<uint32_t>(matchStart) + static_cast<uint32_t>(seat);
    for (const std::vector<Tile>& column : tileMap.ll_tiles) {
        for (const Tile& tile : column)
            seed = Random(static_cast<int>(seed + static_cast<uint32_t>(tile.level))).Next();
    }
    Random random(static_cast<int>(seed));
    static std::vector<Cell> empty;  // reused
    tileMap.GetEmpties(empty);
    if (empty.empty()) return {};
    const Cell cell = empty[static_cast<size_t>(random.Int(0, static_cast<int>(empty.size())))];
    return NewTile{cell, random.Value() < GameTuning::Instance().f_genLvl2Chance ? 2 : 1};
}

int LevelAfterStone(const Tile& tile, int strength) {
    if (!GameUtilsBase::IsStone(tile)) return -strength;
    const int points = strength - tile.level;
    return points >= DebugSettings::Instance().i_surv_stone2dia_lvl ? Tile::LEVEL_DIAMOND : -points;
}

void ApplyMerges(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg, std::string_view character) {
    const DebugSettings& tuning = DebugSettings::Instance();
    for (const MoveEventInfo& move : mvArg._moves) {
        const bool isTop = move.IsMerge() && move.toLevel == tuning.i_surv_building2stone_lvl;
        if (!isTop || character == Chars::ysolde) continue;
        GC::GC_TileMap::RemoveTiles(tileMap, tileInstances, {{move.toX, move.toY}}, mvArg._removes,
                                    RemoveType::Consume);
    }
    const int points = CountGoodMerges(mvArg);
    if (points > 0) ChipStones(tileMap, tileInstances, points, mvArg._levels, mvArg._removes);
}

void ChipStones(TileMap& tileMap, TileInstances& tileInstances, int points, std::vector<LevelEventInfo>& levels,
                std::vector<RemoveEventInfo>& removes) {
    for (int x = 0; x < tileMap.size_x; ++x) {
        for (int y = 0; y < tileMap.size_y; ++y) {
            Tile& tile = tileMap.GetTile(x, y);
            if (!GameUtilsBase::IsStone(tile)) continue;
            if (-tile.level <= points) {
                GC::GC_TileMap::RemoveTiles(tileMap, tileInstances, {{x, y}}, removes, RemoveType::Normal);
                continue;
            }
            levels.push_back({tile.ID, tile.level, tile.level + points});
            tile.level += points;
        }
    }
}

int CountTopMerges(const MoveArg& mvArg) {
    const int top = DebugSettings::Instance().i_surv_building2stone_lvl;
    return static_cast<int>(std::ranges::count_if(
        mvArg._moves, [top](const MoveEventInfo& move) { return move.IsMerge() && move.toLevel == top; }));
}

int CountGoodMerges(const MoveArg& mvArg) {
    const int good = DebugSettings::Instance().i_surv_building2stone_reduce_lvl;
    return static_cast<int>(std::ranges::count_if(
        mvArg._moves, [good](const MoveEventInfo& move) { return move.IsMerge() && move.toLevel >= good; }));
}

std::vector<TakenStone> RemoveHathPattern(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg,
                                          int maxRemoveCount) {
    const auto isNew = [&mvArg](const Tile& tile) {
        return std::ranges::any_of(
            mvArg._creates, [&tile](const CreateEventInfo& info) { return info.x == tile.x && info.y == tile.y; });
    };
    std::vector<TakenStone> stones;
    std::vector<Cell> cells;
    for (const std::vector<Tile>& column : tileMap.ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.b_empty()) continue;
            const bool isLow = GameUtilsBase::IsBuilding(tile) && tile.level <= 2 && !isNew(tile);
            const bool isStone = GameUtilsBase::GetTileType(tile.level) == TileType::Stone &&
                                 static_cast<int>(stones.size()) < maxRemoveCount;
            if (isStone) stones.push_back({tile.Position(), -tile.level});
            if (isLow || isStone) cells.push_back(tile.Position());
        }
    }
    GC::GC_TileMap::RemoveTiles(tileMap, tileInstances, cells, mvArg._removes, RemoveType::Skill);
    return stones;
}

int CountDamage(const MoveArg& mvArg) {
    int damage = 0;
    for (const LevelEventInfo& info : mvArg._levels) {
        if (GameUtilsBase::GetTileType(info.toLevel) == TileType::Stone) damage += info.toLevel - info.level;
    }
    for (const RemoveEventInfo& info : mvArg._removes) {
        if (GameUtilsBase::GetTileType(info.level) == TileType::Stone) damage -= info.level;
    }
    return damage;
}

std::vector<Cell> LineOfFlaskB(const TileMap& tileMap, int x, int y, int stype) {
    const bool isColumn = stype % 2 != 0;
    std::vector<Cell> line;
    for (int i = 0; i < (isColumn ? tileMap.size_y : tileMap.size_x); ++i) {
        line.push_back(isColumn ? Cell{x, i} : Cell{i, y});
    }
    return line;
}

FlaskTarget TargetOfFlaskC(const TileMap& tileMap, int x, int y, int stype) {
    using enum MoveDirection;
    // At the edge, the opposite neighbour counts twice.
    const FlaskTarget right{{x + 1, y}, RIGHT, true}, left{{x - 1, y}, LEFT, true}, up{{x, y + 1}, UP, true},
        down{{x, y - 1}, DOWN, true};
    const std::array<FlaskTarget, 4> neighbours{x == tileMap.size_x - 1 ? left : right, x == 0 ? right : left,
                                                y == tileMap.size_y - 1 ? down : up, y == 0 ? up : down};
    const auto first = static_cast<size_t>(stype % 4);
    for (size_t i = 0; i < neighbours.size(); ++i) {
        const FlaskTarget& neighbour = neighbours[(first + i) % 4];
        const Tile& tile = tileMap.GetTile(neighbour.m_cell);
        if (GameUtilsBase::IsBuilding(tile) && tile.level >= 2) return neighbour;
    }
    return {neighbours[(first + 3) % 4].m_cell, neighbours[0].m_direction, false};
}

}  // namespace MatchRules
