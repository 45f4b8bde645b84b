#include "game/rules/GC_TileMap.h"
#include "game/rules/GameUtilsBase.h"
#include "game/rules/random/Picks.h"

namespace GC {

void GC_TileMap::RemoveTiles(TileMap& tileMap, TileInstances& tileInstances, const std::vector<Cell>& cells,
                             std::vector<RemoveEventInfo>& removes, RemoveType type) {
    for (const Cell cell : cells) {
        const Tile& tile = tileMap.GetTile(cell);
        if (tile.b_empty()) continue;
        removes.push_back({tile.ID, cell.x, cell.y, tile.level, type});
        RemoveTileInstance(tileMap, tileInstances, removes.back().ID);
    }
    CheckIDMap(tileMap, tileInstances);
}

void GC_TileMap::RemoveTiles(const std::vector<Cell>& cells, std::vector<RemoveEventInfo>& removes) {
    RemoveTiles(self_tileMap, d_self_tileInstances, cells, removes, RemoveType::Normal);
}

void GC_TileMap::UpgradeTile(TileMap& tileMap, TileInstances& /*tileInstances*/, int x, int y,
                             std::vector<UpgradeEventInfo>& upgrades, int specificLvl, UpgradeType type) {
    Tile& tile = tileMap.GetTile(x, y);
    if (tile.b_empty()) return;
    const int fromLevel = tile.level;
    tile.level = specificLvl != 0 ? specificLvl : fromLevel + 1;
    upgrades.push_back({tile.ID, x, y, tile.level, type, fromLevel});
}

void GC_TileMap::UpgradeTile(int x, int y, std::vector<UpgradeEventInfo>& upgrades, int specificLvl, UpgradeType type) {
    UpgradeTile(self_tileMap, d_self_tileInstances, x, y, upgrades, specificLvl, type);
}

void GC_TileMap::SwapTiles(int fromX, int fromY, int toX, int toY, std::vector<MoveEventInfo>& moves) {
    Tile& from = self_tileMap.GetTile(fromX, fromY);
    Tile& to = self_tileMap.GetTile(toX, toY);
    moves.emplace_back().InitSwap(from.ID, to.ID, fromX, fromY, toX, toY);
    SwapTileInstance(from, to);
    CheckIDMap(self_tileMap, d_self_tileInstances);
}

// Swaps pairs of normal cells, each cell once, including empty ones.
void GC_TileMap::ShuffleTiles(std::vector<MoveEventInfo>& moves) {
    std::vector<Cell> cells;
    for (const std::vector<Tile>& column : self_tileMap.ll_tiles) {
        for (const Tile& tile : column) cells.push_back(tile.Position());
    }
    std::vector<Cell> partners = cells;
    Tarvik::Utils::Shuffle(partners);

    std::array<bool, TileMap::MAX_CELLS> isDone{};
    const auto done = [&isDone](Cell cell) -> bool& {
        return isDone[static_cast<size_t>(GameUtilsBase::Tile2Int(cell.x, cell.y))];
    };
    for (size_t i = 0; i < cells.size(); ++i) {
        const Cell a = cells[i], b = partners[i];
        if (a == b || done(a) || done(b)) continue;
        if (!self_tileMap.GetTile(a).IsPlain() || !self_tileMap.GetTile(b).IsPlain()) continue;
        SwapTiles(a.x, a.y, b.x, b.y, moves);
        done(a) = done(b) = true;
    }
}

std::vector<int> GC_TileMap::ShuffleInOrder() const {
    const int side = self_tileMap.size_x;
    std::vector<int> path;
    for (int y = 0; y < side; ++y) {
        // Row by row in alternating directions, ending in the far corner.
        const bool isRising = (side - 1 - y) % 2 == 0;
        for (int i = 0; i < side; ++i) path.push_back(GameUtilsBase::Tile2Int(isRising ? i : side - 1 - i, y));
    }
    return path;
}

void GC_TileMap::ShuffleTilesInOrder(std::vector<MoveEventInfo>& moves) {
    std::vector<Tile> tiles;  // the original board
    for (const std::vector<Tile>& column : self_tileMap.ll_tiles) {
        tiles.insert(tiles.end(), column.begin(), column.end());
    }
    std::vector<size_t> order(tiles.size());  // indices into `tiles`, lowest level first
    std::iota(order.begin(), order.end(), size_t{0});
    std::stable_sort(order.begin(), order.end(), [&tiles](size_t a, size_t b) {
        if (tiles[a].b_empty() != tiles[b].b_empty()) return tiles[a].b_empty();
        return tiles[a].level < tiles[b].level;
    });

    const std::vector<int> path = ShuffleInOrder();
    std::vector<Cell> destinations(tiles.size());
    for (size_t place = 0; place < order.size(); ++place) {
        destinations[order[place]] = GameUtilsBase::Int2Tile(path[place]);
    }
    for (size_t i = 0; i < tiles.size(); ++i) {
        const Cell to = destinations[i];
        moves.emplace_back().InitSwap(tiles[i].ID, self_tileMap.GetTile(to).ID, tiles[i].x, tiles[i].y, to.x, to.y);
    }

    // Moves whole cells, including their stage properties.
    for (size_t i = 0; i < tiles.size(); ++i) {
        const Cell to = destinations[i];
        const int column = to.x * self_tileMap.size_y;
        tiles[i].belong = tiles[static_cast<size_t>(column + to.y)].belong;
        tiles[i].x = to.x;
        tiles[i].y = to.y;
        self_tileMap.GetTile(to) = tiles[i];
        d_self_tileInstances.Set(tiles[i].ID, to);
    }
    CheckIDMap(self_tileMap, d_self_tileInstances);
}

// Rotates ids, levels and owners, but not bomb ids and stage properties.
void GC_TileMap::RotateTiles(TileMap& tileMap, TileInstances& tileInstances, bool AC) {
    const std::vector<std::vector<Tile>> before = std::move(tileMap.ll_tiles);
    tileMap.BuildCells();
    for (const std::vector<Tile>& column : before) {
        for (const Tile& tile : column) {
            Cell corner, to;
            GameUtilsBase::RotateBoard(tileMap.size_x, tile.x, tile.y, corner, to, AC);
            tileMap.GetTile(to).Create(tile.ID, tile.level, tile.belong);
            tileInstances.Set(tile.ID, to);
        }
    }
    CheckIDMap(tileMap, tileInstances);
}

}  // namespace GC
