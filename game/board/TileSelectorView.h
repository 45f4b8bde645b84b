#pragma once

#include "game/board/TileView.h"
#include "game/ui/UIButtonColors.h"

// What is tapped to choose a cell while a tool waits for its target: the cell itself, and the building
// that rises above it, as players aim at what they see.
class TileSelectorView : public Component {
public:
    Ref<UITweenerAnimation> anim;
    Ref<UIButtonColors> btn;
    Ref<TileView> tile;
    Ref<UIButtonColors> btn_building;

    void SetCallback(const std::function<void()>& action);
    void Cover(const TileView* building);  // none: the cell alone

    void Bind(Binder& binder) override;
};
