#pragma once

#include <memory>
#include <string>

// A cell of a board with its tile, if any.
//
// `level` is the type of the tile:  1 and above  a building of that level
//                                 0            nothing
//                                 -98, -99     a diamond, a bomb
//                                 other below  a stone; its strength is -level
// Use the id, not the level, to check whether a cell is empty.
//
// Stages have three kinds of obstacles. Their names in saved stages (TILE_TYPE), in this code and on the board:
//   UNFILLED   pond           TileBlock
//   UNMOVABLE  building site  RoadBlock
//   FREEZE     ice            iceBlock

class Binder;

struct Cell {
    int x = 0;  // column, left to right
    int y = 0;  // row, BOTTOM TO TOP
    bool operator==(const Cell&) const = default;
};

enum class TileType { Building, Empty, Stone, Diamond, Bomb };

// A stage's property of a cell.
struct TileProperty {
    enum class TILE_TYPE {
        TILE,       // normal
        UNFILLED,   // a pond: tiles slide across it, but can't stay
        UNMOVABLE,  // a building site: its tile can't move or merge
        FREEZE,     // ice: its tile can't move, and each merge breaks one layer of ice
        NONE,
    };
    struct RewindData {  // the initial state of a frozen cell
        TILE_TYPE type = TILE_TYPE::TILE;
        int count = 0;
        void Bind(Binder& binder);
    };

    int id = 0;     // number of the cell in the stage's text
    int level = 0;  // initial level code
    TILE_TYPE type = TILE_TYPE::TILE;
    int count = 0;  // layers of ice, 1 or 2
    RewindData rewindData;

    void Bind(Binder& binder);
};
using RewindData = TileProperty::RewindData;

class Tile {
public:
    static constexpr int LEVEL_DIAMOND = -98;
    static constexpr int LEVEL_BOMB = -99;

    std::string ID;  // empty: no tile
    int x = 0, y = 0;
    int level = 0;
    int bID = -1;                                // bomb id; -1: not a bomb
    int belong = -1;                             // seat of the player who passed it here, 1 to 4; -1: none
    bool Locking = false;                        // unused, but saved with the board
    std::shared_ptr<TileProperty> tileProperty;  // shared with the loaded stage; null outside stages

    Tile() = default;
    Tile(int x_, int y_) : x(x_), y(y_) {}

    bool b_empty() const { return ID.empty(); }
    Cell Position() const { return {x, y}; }

    void Create(const std::string& id, int newLevel, int owner);
    void CreateBomb(const std::string& id, int bombID, int owner);
    // Removes the tile. The owner stays until the next tile arrives.
    void Empty();

    // A pond or a building site.
    bool UnMoveableForever() const {
        return Is(TileProperty::TILE_TYPE::UNFILLED) || Is(TileProperty::TILE_TYPE::UNMOVABLE);
    }
    bool Freeze() const { return Is(TileProperty::TILE_TYPE::FREEZE); }
    bool RewindFreeze() const;  // whether it was frozen at the start of the stage
    bool IsPlain() const;       // has no effective property
    void BreakIceBlock();
    void FreezeRecover();  // restores one layer, up to two

    void Bind(Binder& binder);

private:
    bool Is(TileProperty::TILE_TYPE type) const { return tileProperty && tileProperty->type == type; }
};
