#pragma once

#include "game/board/TileView.h"
#include "game/ui/framework/UIButtonColors.h"

// What is tapped to choose a cell while a tool waits for its target.
class TileSelectorView : public Component {
public:
    Ref<UITweenerAnimation> anim;
    Ref<UIButtonColors> btn;
    Ref<TileView> tile;

    void Bind(Binder& binder) override;
};
