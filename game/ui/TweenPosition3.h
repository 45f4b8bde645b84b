#pragma once

#include "game/ui/TweenPosition.h"

// Moves the object with a separate curve for each axis, evaluated at the raw progress. An axis whose curve has no keys
// doesn't move.
class TweenPosition3 : public PlaceTweener {
public:
    Curve curve_x{std::vector<Curve::Key>{}}, curve_y{std::vector<Curve::Key>{}}, curve_z{std::vector<Curve::Key>{}};

    // Moves in a straight line, without the curves.
    static TweenPosition* Begin(SceneObject& object, float duration, Vec3 pos) {
        return TweenPosition::Begin(object, duration, pos);
    }
    static TweenPosition* Begin(SceneObject& object, float duration, Vec3 pos, bool worldSpace) {
        return TweenPosition::Begin(object, duration, pos, worldSpace);
    }

    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;
};
