#pragma once

#include "game/rules/Tile.h"
#include "game/rules/TileInstances.h"

#include <string>
#include <vector>

struct GhostSync;

// A square board with a side of 4, 5 or 6: its cells and the counter for tile ids. GC_TileMap implements the rules.
//
// Arrays and cell numbers use the index x * 6 + y, whatever the board's size (GameUtilsBase::Tile2Int).
class TileMap {
public:
    static constexpr int MAX_SIDE = 6;
    static constexpr int MAX_CELLS = MAX_SIDE * MAX_SIDE;

    std::vector<std::vector<Tile>> ll_tiles;  // ll_tiles[x][y]
    int i_ID_index = 0;                       // the next id
    int size_x = 4, size_y = 4;

    // Creates empty cells and resets the counter. The caller clears the id map.
    void Init() { Init(size_x, size_y); }
    void Init(int x, int y);
    void BuildCells();  // creates empty cells, but keeps the counter

    bool HasCell(int x, int y) const;
    Tile& GetTile(int x, int y) { return ll_tiles[static_cast<size_t>(x)][static_cast<size_t>(y)]; }
    const Tile& GetTile(int x, int y) const { return const_cast<TileMap*>(this)->GetTile(x, y); }
    Tile& GetTile(Cell cell) { return GetTile(cell.x, cell.y); }
    const Tile& GetTile(Cell cell) const { return GetTile(cell.x, cell.y); }
    Tile* GetTile(int level);  // the first tile of that level
    // The cell with that id, or null.
    Tile* FindTile(const TileInstances& tileInstances, std::string_view id);

    int BestLevel() const;  // 0 if there are only stones
    void OrderedLevels(std::vector<int>& levels) const;
    bool HasLevel(int level) const;
    bool HasBuilding() const;  // ignores building sites
    bool HasStone() const;
    int GetFilledCount() const;
    bool HasBomb(int bID) const;
    Tile* GetBomb(int bID);

    // Lists of cells, column by column. Each function clears the list first.
    void GetEmpties(std::vector<Cell>& cells) const;  // cells in which a tile can be placed
    void GetBuildings(std::vector<Cell>& cells) const;
    void GetNonBuildings(std::vector<Cell>& cells) const;
    void GetNonStone(std::vector<Cell>& cells) const;
    void GetNonUpgradables(std::vector<Cell>& cells) const;  // empty cells and tiles of the highest level

    // Snapshots. Cells outside the arrays are skipped; 25 entries are enough for a 4 × 4 board.
    void ToData(GhostSync& sync) const;  // replaces the previous content
    void Sync(const GhostSync& sync, TileInstances& tileInstances);
    void ToData(std::vector<int>& levels, std::vector<std::string>& ids, std::vector<int>& bids,
                std::vector<int>& belong) const;
    // Applies a snapshot if any LEVEL differs; otherwise changes nothing. Cells missing in the snapshot stay.
    void Sync(const std::vector<int>& levels, const std::vector<std::string>& ids, const std::vector<int>& bids,
              const std::vector<int>& belong, TileInstances& tileInstances);

    // Keeps the counter above all ids received from outside. Ids that aren't numbers count as 0.
    void ReserveID(const std::string& id);

    // For logs.
    std::string ToIDs() const;
    std::string ToString() const;

    void Bind(Binder& binder);

private:
    template <class Match>
    void List(std::vector<Cell>& cells, Match match) const;
    template <class Match>
    const Tile* First(Match match) const;
    std::string ToIsometricText() const;
};
