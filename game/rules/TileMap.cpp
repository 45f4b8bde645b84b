/*
 * Holds the cells of a board in columns, searches them and exchanges them with snapshots. Simple
 * queries go through First, which skips empty cells, or List, which doesn't. ToData and Sync share
 * one index formula that doesn't depend on the board's size, so an entry means the same cell on
 * both sides. The id map belongs to the caller: Sync rebuilds it together with the cells, while
 * Init and BuildCells don't touch it.
 */
#include "game/rules/TileMap.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/records/GhostSync.h"
#include "game/rules/GameUtilsBase.h"

#include <charconv>
#include <limits>

void TileMap::Init(int x, int y) {
    // Stages may contain any number, but cell numbers support at most a side of 6.
    if (!Ensure(x > 0 && y > 0 && x <= MAX_SIDE && y <= MAX_SIDE, "board: no side of {} x {}", x, y)) {
        // A stage of 7 x 4 becomes 6 x 4. With more than 6 rows, two cells would share an index:
        // (0,6) and (1,0) both give 6.
        x = std::clamp(x, 1, MAX_SIDE);
        y = std::clamp(y, 1, MAX_SIDE);
    }
    size_x = x;
    size_y = y;
    i_ID_index = 0;
    BuildCells();
}

void TileMap::BuildCells() {
    // Drops all old columns, so pointers and references to tiles become invalid here.
    ll_tiles.assign(static_cast<size_t>(size_x), {});
    for (int x = 0; x < size_x; ++x) {
        for (int y = 0; y < size_y; ++y) ll_tiles[static_cast<size_t>(x)].emplace_back(x, y);
    }
}

bool TileMap::HasCell(int x, int y) const {
    // Checks the columns that exist rather than size_x and size_y, so the answer is false for
    // every cell until they are built.
    return x >= 0 && y >= 0 && static_cast<size_t>(x) < ll_tiles.size() &&
           static_cast<size_t>(y) < ll_tiles[static_cast<size_t>(x)].size();
}

template <class Match>
const Tile* TileMap::First(Match match) const {
    for (const std::vector<Tile>& column : ll_tiles) {
        for (const Tile& tile : column) {
            if (!tile.b_empty() && match(tile)) return &tile;
        }
    }
    return nullptr;
}

// Unlike First, also offers empty cells to the condition, which must exclude them itself if they
// aren't wanted.
template <class Match>
void TileMap::List(std::vector<Cell>& cells, Match match) const {
    cells.clear();
    for (const std::vector<Tile>& column : ll_tiles) {
        for (const Tile& tile : column) {
            if (match(tile)) cells.push_back(tile.Position());
        }
    }
}

Tile* TileMap::GetTile(int level) {
    return const_cast<Tile*>(First([level](const Tile& tile) { return tile.level == level; }));
}

// The map stores only a position, so this returns whatever tile is there now. It finds the right
// one only if the map is updated whenever a tile moves.
Tile* TileMap::FindTile(const TileInstances& tileInstances, std::string_view id) {
    const Cell* cell = tileInstances.Find(id);
    return cell && HasCell(cell->x, cell->y) ? &GetTile(*cell) : nullptr;
}

int TileMap::BestLevel() const {
    int best = 0;
    for (const std::vector<Tile>& column : ll_tiles) {
        for (const Tile& tile : column) best = std::max(best, tile.level);
    }
    return best;
}

void TileMap::OrderedLevels(std::vector<int>& levels) const {
    levels.clear();
    for (const std::vector<Tile>& column : ll_tiles) {
        for (const Tile& tile : column) levels.push_back(tile.level);
    }
    std::sort(levels.begin(), levels.end());
}

bool TileMap::HasLevel(int level) const {
    return First([level](const Tile& tile) { return tile.level == level; }) != nullptr;
}

bool TileMap::HasBuilding() const {
    return First([](const Tile& tile) {
               return GameUtilsBase::GetTileType(tile.level) == TileType::Building && !tile.UnMoveableForever();
           }) != nullptr;
}

bool TileMap::HasStone() const {
    return First([](const Tile& tile) { return GameUtilsBase::GetTileType(tile.level) == TileType::Stone; }) != nullptr;
}

int TileMap::GetFilledCount() const {
    int count = 0;
    for (const std::vector<Tile>& column : ll_tiles) {
        for (const Tile& tile : column) count += tile.b_empty() ? 0 : 1;
    }
    return count;
}

// Expects a real bomb id: -1 would match the first tile that isn't a bomb.
bool TileMap::HasBomb(int bID) const {
    return First([bID](const Tile& tile) { return tile.bID == bID; }) != nullptr;
}

Tile* TileMap::GetBomb(int bID) {
    return const_cast<Tile*>(First([bID](const Tile& tile) { return tile.bID == bID; }));
}

// A pond has no tile either, but nothing can stay there, so the id alone isn't enough.
void TileMap::GetEmpties(std::vector<Cell>& cells) const {
    List(cells, [](const Tile& tile) { return tile.b_empty() && !tile.UnMoveableForever(); });
}

void TileMap::GetBuildings(std::vector<Cell>& cells) const { List(cells, GameUtilsBase::IsBuilding); }

// The exact complement of GetBuildings: each cell is in one of the two lists.
void TileMap::GetNonBuildings(std::vector<Cell>& cells) const { List(cells, std::not_fn(GameUtilsBase::IsBuilding)); }

void TileMap::GetNonStone(std::vector<Cell>& cells) const { List(cells, std::not_fn(GameUtilsBase::IsStone)); }

void TileMap::GetNonUpgradables(std::vector<Cell>& cells) const {
    // Starting at 0 keeps stones, diamonds and bombs from setting the top. Levels 1, 3, 3 and -2
    // give 3, which lists both 3s and the empty cells; with stones alone, only the empty cells are
    // listed.
    int top = 0;
    for (const std::vector<Tile>& column : ll_tiles) {
        for (const Tile& tile : column) {
            if (!tile.b_empty()) top = std::max(top, tile.level);
        }
    }
    List(cells, [top](const Tile& tile) { return tile.b_empty() || tile.level >= top; });
}

void TileMap::ToData(GhostSync& sync) const {
    // Marks entries that have no cell on this board, which level 0 couldn't do, as it means an
    // empty cell. On a 4 x 4 board, indexes 4 and 5 keep the mark, and Sync skips them.
    std::ranges::fill(sync.lvls, GhostSync::NO_CELL);
    ToData(sync.lvls, sync.ids, sync.bids, sync.belong);
}

void TileMap::Sync(const GhostSync& sync, TileInstances& tileInstances) {
    Sync(sync.lvls, sync.ids, sync.bids, sync.belong, tileInstances);
}

void TileMap::ToData(std::vector<int>& levels, std::vector<std::string>& ids, std::vector<int>& bids,
                     std::vector<int>& belong) const {
    const size_t end = std::min({levels.size(), ids.size(), bids.size(), belong.size()});
    for (const std::vector<Tile>& column : ll_tiles) {
        for (const Tile& tile : column) {
            const auto i = static_cast<size_t>(GameUtilsBase::Tile2Int(tile.x, tile.y));
            // With 25 entries, cell (4,0) has index 24 and is still written; (4,1) has 25 and is
            // left out.
            if (i >= end) continue;
            levels[i] = tile.level;
            ids[i] = tile.ID;
            bids[i] = tile.bID;
            belong[i] = tile.belong;
        }
    }
}

void TileMap::Sync(const std::vector<int>& levels, const std::vector<std::string>& ids, const std::vector<int>& bids,
                   const std::vector<int>& belong, TileInstances& tileInstances) {
    if (ll_tiles.empty()) BuildCells();
    const size_t end = std::min({levels.size(), ids.size(), bids.size(), belong.size()});
    // Returns `end` both for cells beyond the arrays and for those marked as missing, so one
    // comparison covers both cases.
    const auto entryOf = [&levels, end](const Tile& tile) {
        const auto i = static_cast<size_t>(GameUtilsBase::Tile2Int(tile.x, tile.y));
        return i < end && levels[i] != GhostSync::NO_CELL ? i : end;
    };

    bool differs = false;
    for (const std::vector<Tile>& column : ll_tiles) {
        for (const Tile& tile : column) {
            const size_t i = entryOf(tile);
            if (i >= end) continue;
            // Different ids alone don't count, except where the snapshot has an empty cell and a
            // tile is still here.
            differs |= levels[i] != tile.level || (levels[i] == 0 && !tile.b_empty());
        }
    }
    if (!differs) return;

    Log::Warning("Resync");
    // Tiles may have changed places or ids, so the map is refilled from nothing, including the
    // tiles of cells that the snapshot doesn't cover.
    tileInstances.Clear();
    for (std::vector<Tile>& column : ll_tiles) {
        for (Tile& tile : column) {
            const size_t i = entryOf(tile);
            if (i < end) {
                // An owner of -1 stored in an unsigned byte reads back as 255.
                constexpr int NO_OWNER_BYTE = 255;
                tile.Create(ids[i], levels[i], belong[i] == NO_OWNER_BYTE ? -1 : belong[i]);
                // Has to be set separately, as Create would keep the bomb id of the previous tile.
                tile.bID = bids[i];
            }
            if (tile.b_empty()) continue;
            // Duplicate ids would break the id map.
            if (!Ensure(!tileInstances.Contains(tile.ID), "Already Contains key: {}", tile.ID)) {
                // The first cell in column order keeps the id; the later one loses its tile.
                tile.Empty();
                continue;
            }
            tileInstances.Set(tile.ID, tile.Position());
            // Otherwise the counter could later hand out an id that is already on the board.
            ReserveID(tile.ID);
        }
    }
}

void TileMap::ReserveID(const std::string& id) {
    int value = 0;
    const char* end = id.data() + id.size();
    const auto [stop, error] = std::from_chars(id.data(), end, value);
    // "17" raises the counter to at least 18, while "17a" or an empty id only ensures 1. The
    // largest int also counts as 0, because adding 1 would overflow.
    if (error != std::errc() || stop != end || value == std::numeric_limits<int>::max()) value = 0;
    i_ID_index = std::max(i_ID_index, value + 1);
}

std::string TileMap::ToIDs() const {
    std::string text;
    if (ll_tiles.empty()) return text;
    // Rows count upwards, so the highest one is printed first.
    for (int y = size_y - 1; y >= 0; --y) {
        for (int x = 0; x < size_x; ++x) {
            const Tile& tile = GetTile(x, y);
            text += tile.b_empty() ? "n" : tile.ID + "_" + std::to_string(tile.level);
            text += x == size_x - 1 ? "\n" : ",";
        }
    }
    return text;
}

std::string TileMap::ToString() const {
    if (ll_tiles.empty()) return {};
    if (size_x == size_y && (size_x == 4 || size_x == 5)) return ToIsometricText();
    std::string text;
    for (int y = size_y - 1; y >= 0; --y) {
        for (int x = 0; x < size_x; ++x) {
            text += std::to_string(GetTile(x, y).level);
            text += x == size_x - 1 ? "\n" : ",";
        }
    }
    return text;
}

// The board as it is displayed: cell (0,0) in front, x to the upper right.
std::string TileMap::ToIsometricText() const {
    std::string text;
    // Each line holds the cells with the same x + y, from the back corner to the front.
    for (int distance = 2 * (size_x - 1); distance >= 0; --distance) {
        const int first = std::max(0, distance - size_x + 1);
        const int last = std::min(distance, size_x - 1);
        // Each cell that a line lacks indents it by 2, half the width of a cell. With a side of 4
        // and a distance of 5, x runs from 2 to 3 and the indent is 4.
        text.append(static_cast<size_t>(size_x - 1 - (last - first)) * 2, ' ');
        for (int x = first; x <= last; ++x) text += fmt::format("{:^4}", GetTile(x, distance - x).level);
        text += "\n";
    }
    return text;
}

void TileMap::Bind(Binder& binder) {
    FIELD(ll_tiles);
    FIELD(i_ID_index);
    FIELD(size_x);
    FIELD(size_y);
}
