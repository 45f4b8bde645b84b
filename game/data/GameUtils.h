#pragma once

#include "game/core/rules/Tile.h"

#include <string>
#include <string_view>

// Static helpers that many parts of the game share. Each group lives in a source file of its own.
class GameUtils {
public:
    // --- The board (game/core/rules/GameUtilsBoard.cpp)
    static TileType GetTileType(int level);
    static int TileTypeSpToLvl(TileType type);      // diamond and bomb only
    static int TileTypeStoneToLvl(int level) { return -level; }   // strength to level code and back
    static int Tile2Int(int x, int y) { return x * 6 + y; }
    static Cell Int2Tile(int i) { return {i / 6, i % 6}; }
    // Whether the moving tile may merge into the one in its way.
    static bool IsMergeable(const Tile& tile_last, const Tile& tile);
    // The way of a cell in a quarter turn: past the corner "first" to "final". Gives the length of its
    // ring's side.
    static int RotateBoard(int size, int x, int y, Cell& first, Cell& final, bool anticlockwise);

    // --- Characters (game/data/GameUtilsCharacters.cpp)
    static std::string DefaultSkin(std::string_view characterID);   // of "c1": "s1_1"

    // --- Reports (game/data/GameUtilsReports.cpp)
    static std::string FormatScoreForReport(int score);   // the event for its range: "sg_game_score_1000"
};
