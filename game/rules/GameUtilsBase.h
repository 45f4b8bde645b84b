#pragma once

#include "game/rules/Tile.h"

#include <string>
#include <string_view>

// The functions of GameUtils that the rules need. Higher layers use GameUtils.
class GameUtilsBase {
public:
    // --- The board
    static TileType GetTileType(int level);
    static bool IsBuilding(const Tile& tile) { return Holds(tile, TileType::Building); }
    static bool IsStone(const Tile& tile) { return Holds(tile, TileType::Stone); }
    static int TileTypeSpToLvl(TileType type);                   // only for diamonds and bombs
    static int TileTypeStoneToLvl(int level) { return -level; }  // converts between strength and level code
    static int Tile2Int(int x, int y) { return x * 6 + y; }
    static Cell Int2Tile(int i) { return {i / 6, i % 6}; }
    // Whether the moving tile can merge with the one in its way.
    static bool IsMergeable(const Tile& tile_last, const Tile& tile);
    // The path of a cell in a quarter turn: around the corner "first" to "final". Returns the side length of its ring.
    static int RotateBoard(int size, int x, int y, Cell& first, Cell& final, bool anticlockwise);

    // --- Matches. Seats are numbered 1 to 4; a bomb's id contains its owner's seat.
    static bool BombBelongsTo(int bombID, int seat) { return bombID % 4 == seat % 4; }
    static int Bomb2Index(int bombID) { return bombID % 4 == 0 ? 4 : bombID % 4; }
    // The other players relative to the own seat: 1 is the next one.
    static int GetRelativeIndex(int own, int other) { return other - own + (other < own ? 4 : 0); }
    static int GetIndexFromRelative(int own, int relative) { return own + relative - (own + relative > 4 ? 4 : 0); }

    // --- Characters
    static int cID2Index(std::string_view characterID);            // "c1" to "c4": 0 to 3; others: 0
    static std::string Index2CID(int index);                       // the inverse; wraps around
    static std::string DefaultSkin(std::string_view characterID);  // "s1_1" for "c1"

private:
    static bool Holds(const Tile& tile, TileType type) { return !tile.b_empty() && GetTileType(tile.level) == type; }
};
