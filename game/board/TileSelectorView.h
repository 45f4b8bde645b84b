#pragma once

#include "game/board/TileView.h"
#include "game/ui/UIButtonColors.h"

// The shape of a sprite in one colour, wider on all sides: a line around the same sprite in front of it.
class SpriteOutline : public SpriteRenderer {
public:
    float f_thickness = 0;

    Rect LocalBounds() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
};

// A cell while a tool needs a target. Its tappable area is the cell and the building on it. When it is chosen, a line
// surrounds the building, or the ground of an empty cell.
class TileSelectorView : public Component {
public:
    Ref<UITweenerAnimation> anim;
    Ref<UIButtonColors> btn;
    Ref<TileView> tile;
    Ref<UIButtonColors> btn_building;
    Ref<SceneObject> template_mark;

    void SetCallback(const std::function<void()>& action);
    void FitTo(const TileView* building);  // null: only the cell
    void UpdateLogicalDepth(int cellDepth);
    void SetChosen(bool isChosen, const TileView* building);

    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_mark;
    int i_groundOrder = 0;
};
