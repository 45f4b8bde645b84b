#pragma once

#include "game/ui/EndStateTweener.h"

// What moves its object from place to place, in its parent's space or in the world's.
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

// The straight way.
class TweenPosition : public PlaceTweener {
public:
    // From the present position.
    static TweenPosition* Begin(SceneObject& object, float duration, Vec3 pos);
    static TweenPosition* Begin(SceneObject& object, float duration, Vec3 pos, bool worldSpace);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};
