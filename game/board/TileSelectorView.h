#pragma once

#include "game/board/TileView.h"
#include "game/ui/UIButtonColors.h"

// The tappable area of a cell while a tool needs a target: the cell and the building on it.
class TileSelectorView : public Component {
public:
    Ref<UITweenerAnimation> anim;
    Ref<UIButtonColors> btn;
    Ref<TileView> tile;
    Ref<UIButtonColors> btn_building;

    void SetCallback(const std::function<void()>& action);
    void FitTo(const TileView* building);  // null: only the cell

    void Bind(Binder& binder) override;
};
