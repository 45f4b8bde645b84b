#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "game/ui/UITweenerAnimation.h"

class TileView;

// What stands in the way in a stage, each the component of its own template. Their named set "show"
// brings them in. StageObstacles puts them on the board and takes them away.

// Ice around a building. The strength is the number of merges that it takes to break it.
class iceBlock : public Component {
public:
    Ref<TileView> tileView;  // none: free in its pool

    // The stage opens: it grows from strength 1 to its own.
    void PlayTileAnimation(int maxlevel);
    void SetLevel(int level);  // that strength, with a glint
    void Hide();
    void UpdateSortingOrder(int value);
    void UpdateColor(Colour colour);
    void Bind(Binder& binder) override;

private:
    Ref<SpriteRenderer> sprite;
    Ref<UITweenerAnimation> animation;
};

// A building site in the place of a building that never moves.
class RoadBlock : public Component {
public:
    Ref<TileView> CachedBuilding;  // whose building it hides

    void Show();
    void UpdateSortingOrder(int depth);
    void UpdateColor(Colour colour);
    void Bind(Binder& binder) override;

private:
    Ref<SpriteRenderer> sprite;
    Ref<UITweenerAnimation> animation;
    bool unlockColorSet = false;  // it comes in as it is
};

// A pond over a pale cell: tiles slide across and never stay.
class TileBlock : public Component {
public:
    void Dress(const Sprite* cell);
    void Show();
    void UpdateSortingOrder(int depth);
    void UpdateColor(Colour colour);
    void Bind(Binder& binder) override;

private:
    Ref<SpriteRenderer> sprite, pond;  // the cell, and what is in it
    Ref<UITweenerAnimation> animation;
    bool ShowAnimationProcessing = false;
    float tileAlpha = 1;  // paler once it was shown
};
