/*
 * Animates a position between from and to. Reading and writing go through one pair of calls, value
 * and SetValue, which both pass worldSpace on, so the two ends are understood in whichever space
 * that flag selects.
 */
#pragma once

#include "game/ui/framework/EndStateTweener.h"

// Moves the object in its parent's space or in the world's.
class TweenPosition : public EndStateTweener {
public:
    Vec3 from, to;
    // Set it before the ends are captured: changing it converts neither from nor to.
    bool worldSpace = false;

    // From the present position.
    static TweenPosition* Begin(SceneObject& object, float duration, Vec3 pos);
    static TweenPosition* Begin(SceneObject& object, float duration, Vec3 pos, bool worldSpace);

    Vec3 value() const { return Place(worldSpace); }
    void SetValue(Vec3 position) { SetPlace(position, worldSpace); }

    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;
};
