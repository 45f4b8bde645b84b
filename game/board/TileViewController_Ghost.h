#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <vector>

// The small board on which another participant of a match is seen. It has its cells, no tiles yet.
class TileViewController_Ghost : public Component {
public:
    int size_x = 5, size_y = 5;
    std::vector<Ref<SceneObject>> trans_tiles;  // row by row

    SceneObject* trans_tile(int x, int y) const;  // a cell's anchor; none off the board

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> go_cells;  // its children are the anchors
};
