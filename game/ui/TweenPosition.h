#pragma once

#include "game/ui/EndStateTweener.h"

// Base class of tweeners that move their object, in local or world space.
class PlaceTweener : public EndStateTweener {
public:
    Vec3 from, to;
    bool worldSpace = false;

    Vec3 value() const { return Place(worldSpace); }
    void SetValue(Vec3 position) { SetPlace(position, worldSpace); }

    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }
    void Bind(Binder& binder) override;
};

// Moves in a straight line.
class TweenPosition : public PlaceTweener {
public:
    // From the current position.
    static TweenPosition* Begin(SceneObject& object, float duration, Vec3 pos);
    static TweenPosition* Begin(SceneObject& object, float duration, Vec3 pos, bool worldSpace);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};
