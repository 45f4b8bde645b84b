#include "game/board/TileViewController_Ghost.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TileViewController_Ghost);

void TileViewController_Ghost::OnCreate() {
    if (!go_cells) return;
    for (SceneObject* cell : go_cells->Children()) trans_tiles.push_back(cell);
}

SceneObject* TileViewController_Ghost::trans_tile(int x, int y) const {
    if (x < 0 || y < 0 || x >= size_x || y >= size_y) return nullptr;
    const int perRow = trans_tiles.size() == 16 ? 4 : 5;
    const auto index = static_cast<size_t>(x + y * perRow);
    return index < trans_tiles.size() ? trans_tiles[index].Get() : nullptr;
}

void TileViewController_Ghost::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(size_x);
    FIELD(size_y);
    binder.Field("cells", go_cells);
}
