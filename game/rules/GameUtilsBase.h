#pragma once

#include "game/rules/Tile.h"

#include <string>
#include <string_view>

// The helpers of GameUtils that the rules need too. Above the rules, say GameUtils.
class GameUtilsBase {
public:
    // --- The board
    static TileType GetTileType(int level);
    static bool IsBuilding(const Tile& tile) { return Holds(tile, TileType::Building); }
    static bool IsStone(const Tile& tile) { return Holds(tile, TileType::Stone); }
    static int TileTypeSpToLvl(TileType type);                   // diamond and bomb only
    static int TileTypeStoneToLvl(int level) { return -level; }  // strength to level code and back
    static int Tile2Int(int x, int y) { return x * 6 + y; }
    static Cell Int2Tile(int i) { return {i / 6, i % 6}; }
    // Whether the moving tile may merge into the one in its way.
    static bool IsMergeable(const Tile& tile_last, const Tile& tile);
    // The way of a cell in a quarter turn: past the corner "first" to "final". Gives the length of its
    // ring's side.
    static int RotateBoard(int size, int x, int y, Cell& first, Cell& final, bool anticlockwise);

    // --- Matches. Seats go from 1 to 4; a bomb's id tells its owner's.
    static bool BombBelongsTo(int bombID, int seat) { return bombID % 4 == seat % 4; }
    static int Bomb2Index(int bombID) { return bombID % 4 == 0 ? 4 : bombID % 4; }
    // The others, as seen from the own seat: 1 is the next one.
    static int GetRelativeIndex(int own, int other) { return other - own + (other < own ? 4 : 0); }
    static int GetIndexFromRelative(int own, int relative) { return own + relative - (own + relative > 4 ? 4 : 0); }

    // --- Characters
    static int cID2Index(std::string_view characterID);            // "c1" to "c4": 0 to 3, others 0
    static std::string Index2CID(int index);                       // and back; goes round
    static std::string DefaultSkin(std::string_view characterID);  // of "c1": "s1_1"

private:
    static bool Holds(const Tile& tile, TileType type) { return !tile.b_empty() && GetTileType(tile.level) == type; }
};
