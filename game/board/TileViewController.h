#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/core/rules/Tile.h"

#include <vector>

// Shows one board. Nothing is drawn yet.
class TileViewController : public Component {
public:
    std::vector<int> l_activeAnimations;   // one for each that still runs
    Ref<SceneObject> go_parent, go_shadow; // the board and what it throws on the ground
    bool b_showingSelection_2 = false;     // the keys move the second cell of a swap
    Cell v2_selected_1{-1, -1}, v2_selected_2{-1, -1};

    void Active() {}
    void DeActive() {}
    void CloseSelection() {}
    void ShowLevel(bool /*_b*/) {}
    void InitFromPlayer() {}
};
