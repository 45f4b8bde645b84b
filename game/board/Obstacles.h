#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "game/ui/UITweenerAnimation.h"

class TileView;

// Obstacles of stages, each with its own template and an animation "show". StageObstacles adds and removes them.

// Ice around a building. Its strength is the number of merges needed to break it.
class iceBlock : public Component {
public:
    Ref<TileView> tileView;  // null: unused, in the pool

    // At the start of a stage: grows from strength 1 to the actual one.
    void PlayTileAnimation(int maxlevel);
    void SetLevel(int level);  // changes the strength, with a flash
    void ShowAtOnce();
    void Hide();
    void UpdateSortingOrder(int value);
    void UpdateColor(Colour colour);
    void Bind(Binder& binder) override;

private:
    Ref<SpriteRenderer> sprite;
    Ref<UITweenerAnimation> animation;
};

// A building site in place of a building that can't be moved.
class RoadBlock : public Component {
public:
    Ref<TileView> CachedBuilding;  // the hidden building

    void Show();
    void ShowAtOnce();
    void UpdateSortingOrder(int depth);
    void UpdateColor(Colour colour);
    void Bind(Binder& binder) override;

private:
    Ref<SpriteRenderer> sprite;
    Ref<UITweenerAnimation> animation;
    bool unlockColorSet = false;  // keeps its colours when it appears
};

// A pond on a pale cell: tiles slide across it, but can't stay.
class TileBlock : public Component {
public:
    void SetSprite(const Sprite* cell);
    void Show();
    void ShowAtOnce();
    void UpdateSortingOrder(int depth);
    void UpdateColor(Colour colour);
    void Bind(Binder& binder) override;

private:
    Ref<SpriteRenderer> sprite, pond;  // the cell and its content
    void EndShow();

    Ref<UITweenerAnimation> animation;
    bool ShowAnimationProcessing = false;
    float tileAlpha = 1;  // reduced after it has appeared
};
