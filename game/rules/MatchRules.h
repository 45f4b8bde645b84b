#pragma once

#include "game/rules/GC_TileMap.h"

#include <optional>
#include <string_view>

// What a match does to a single board. Games apply it to the boards that they show, and the server to those that it
// follows (FollowedBoard.h).
namespace MatchRules {

// The tile that appears after a slide. It follows from the board: the server can check it, and every client that takes
// over a board goes on alike. Returns nothing if the board is full.
struct NewTile {
    Cell m_cell;
    int i_level;
};
std::optional<NewTile> DrawTile(const TileMap& tileMap, float matchStart, int seat);

// The level of a tile that is hit by a stone. Stones add up to diamonds.
int LevelAfterStone(const Tile& tile, int strength);

// After a slide and its new tile: damages stones, and removes merges to level 7 unless the character keeps them.
void ApplyMerges(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg, std::string_view character);
// Reduces the strength of all stones.
void ChipStones(TileMap& tileMap, TileInstances& tileInstances, int points, std::vector<LevelEventInfo>& levels,
                std::vector<RemoveEventInfo>& removes);
int CountTopMerges(const MoveArg& mvArg);   // merges to level 7
int CountGoodMerges(const MoveArg& mvArg);  // each damages all stones by one point

// Hathren's skill: removes low buildings, except those placed by this move, and up to the given number of stones,
// which are listed.
struct TakenStone {
    Cell m_cell;
    int i_points;
};
std::vector<TakenStone> RemoveHathPattern(TileMap& tileMap, TileInstances& tileInstances, MoveArg& mvArg,
                                          int maxRemoveCount);

// Mirelle's black holes: the damage to stones that each needs, and the strength of the stones that it sends.
int CountDamage(const MoveArg& mvArg);
inline int HoleCharge(int level) { return 11 - level; }
inline int HoleStrength(int level) { return level + 4; }

// Baszel's flasks: B empties a row or column, C lowers a building next to the cell where it lands.
inline constexpr int FLASK_B = 1, FLASK_C = 2;
std::vector<Cell> LineOfFlaskB(const TileMap& tileMap, int x, int y, int stype);
struct FlaskTarget {
    Cell m_cell;
    MoveDirection m_direction;
    bool b_isHit;
};
FlaskTarget TargetOfFlaskC(const TileMap& tileMap, int x, int y, int stype);
inline int LevelsLostByFlaskC(int throwersLevel) { return throwersLevel == 3 ? 2 : 1; }
inline int LevelAfterFlaskC(int level, int lost) { return std::max(1, level - lost); }

}  // namespace MatchRules
