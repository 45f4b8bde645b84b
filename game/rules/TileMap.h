#pragma once

#include "game/rules/Tile.h"
#include "game/rules/TileInstances.h"

#include <string>
#include <vector>

struct GhostSync;

// One square board of 4, 5 or 6 cells a side: the cells and the counter that gives tiles their ids.
// Knows what lies where, never how it moves (GC_TileMap does).
//
// Flat forms of a board number a cell as x * 6 + y, whatever the board's size (GameUtilsBase::Tile2Int).
class TileMap {
public:
    static constexpr int MAX_SIDE = 6;
    static constexpr int MAX_CELLS = MAX_SIDE * MAX_SIDE;

    std::vector<std::vector<Tile>> ll_tiles;  // ll_tiles[x][y]
    int i_ID_index = 0;                       // the next id
    int size_x = 4, size_y = 4;

    // New empty cells and a counter at 0. The id map is the caller's to clear.
    void Init() { Init(size_x, size_y); }
    void Init(int x, int y);
    void BuildCells();  // new empty cells alone; the counter goes on

    bool HasCell(int x, int y) const;
    Tile& GetTile(int x, int y) { return ll_tiles[static_cast<size_t>(x)][static_cast<size_t>(y)]; }
    const Tile& GetTile(int x, int y) const { return const_cast<TileMap*>(this)->GetTile(x, y); }
    Tile& GetTile(Cell cell) { return GetTile(cell.x, cell.y); }
    const Tile& GetTile(Cell cell) const { return GetTile(cell.x, cell.y); }
    Tile* GetTile(int level);  // the first one of that level
    // The cell that holds the id, or none.
    Tile* FindTile(const TileInstances& tileInstances, std::string_view id);

    int BestLevel() const;  // 0 when there are only stones
    void OrderedLevels(std::vector<int>& levels) const;
    bool HasLevel(int level) const;
    bool HasBuilding() const;  // one that isn't fixed
    bool HasStone() const;
    int GetFilledCount() const;
    bool HasBomb(int bID) const;
    Tile* GetBomb(int bID);

    // Lists of cells, column by column. Each clears the given list first.
    void GetEmpties(std::vector<Cell>& cells) const;  // where a tile may be put
    void GetBuildings(std::vector<Cell>& cells) const;
    void GetNonBuildings(std::vector<Cell>& cells) const;
    void GetNonStone(std::vector<Cell>& cells) const;
    void GetNonUpgradables(std::vector<Cell>& cells) const;  // empty, or as high as the best

    // Snapshots. Cells beyond the end of the arrays are left out; 25 entries cover a board of side 4.
    void ToData(GhostSync& sync) const;  // whatever it held before
    void Sync(const GhostSync& sync, TileInstances& tileInstances);
    void ToData(std::vector<int>& levels, std::vector<std::string>& ids, std::vector<int>& bids,
                std::vector<int>& belong) const;
    // Rebuilds the board when a LEVEL differs; otherwise nothing changes. Cells that the snapshot doesn't know stay.
    void Sync(const std::vector<int>& levels, const std::vector<std::string>& ids, const std::vector<int>& bids,
              const std::vector<int>& belong, TileInstances& tileInstances);

    // The counter stays above every id that came from outside. What is no number counts as 0.
    void KeepCounterAbove(const std::string& id);

    // For logs.
    std::string ToIDs() const;
    std::string ToString() const;

    void Bind(Binder& binder);

private:
    template <class Match>
    void List(std::vector<Cell>& cells, Match match) const;
    template <class Match>
    const Tile* First(Match match) const;
    std::string ToDiamond() const;
};
