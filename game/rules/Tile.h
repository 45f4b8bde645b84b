#pragma once

#include <memory>
#include <string>

// One cell of a board and the tile that it may hold.
//
// `level` says what the tile is:  1 and above  a building of that level
//                                 0            nothing
//                                 -98, -99     a diamond, a bomb
//                                 other below  a stone of the negated strength
// Whether a cell is empty, however, is decided by its id alone.

class Binder;

struct Cell {
    int x = 0;  // column, left to right
    int y = 0;  // row, BOTTOM TO TOP
    bool operator==(const Cell&) const = default;
};

enum class TileType { Building, Empty, Stone, Diamond, Bomb };

// What a stage makes of a cell.
struct TileProperty {
    enum class TILE_TYPE {
        TILE,       // plain
        UNFILLED,   // a hole: no tile enters it
        UNMOVABLE,  // fixed: its tile never moves and nothing merges into it
        FREEZE,     // frozen: its tile never moves, merges break the ice layer by layer
        NONE,
    };
    struct RewindData {  // as loaded, when the cell began frozen
        TILE_TYPE type = TILE_TYPE::TILE;
        int count = 0;
        void Bind(Binder& binder);
    };

    int id = 0;     // number of the cell in the stage's text
    int level = 0;  // level code that the stage starts with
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
    int bID = -1;                                // bomb id; -1 when there is no bomb
    int belong = -1;                             // seat (1 to 4) of the player who passed it here; -1 for nobody
    bool Locking = false;                        // reserved; saved with the board
    std::shared_ptr<TileProperty> tileProperty;  // shared with the loaded stage; none elsewhere

    Tile() = default;
    Tile(int x_, int y_) : x(x_), y(y_) {}

    bool b_empty() const { return ID.empty(); }
    Cell Position() const { return {x, y}; }

    void Create(const std::string& id, int newLevel, int owner);
    void CreateBomb(const std::string& id, int bombID, int owner);
    // Takes the tile away. Who owned it stays written, until the next tile comes.
    void Empty();

    // A hole or a fixed cell.
    bool UnMoveableForever() const {
        return Is(TileProperty::TILE_TYPE::UNFILLED) || Is(TileProperty::TILE_TYPE::UNMOVABLE);
    }
    bool Freeze() const { return Is(TileProperty::TILE_TYPE::FREEZE); }
    bool RewindFreeze() const;  // was frozen when the stage began
    bool IsPlain() const;       // no property that matters
    void BreakIceBlock();
    void FreezeRecover();  // gives one layer back, up to two

    void Bind(Binder& binder);

private:
    bool Is(TileProperty::TILE_TYPE type) const { return tileProperty && tileProperty->type == type; }
};
