#pragma once

#include "game/ui/EndStateTweener.h"

// Moves, rotates and scales the object from one object's transform to another's. Without "from" it starts at its own
// transform at the first update.
class TweenTransform : public EndStateTweener {
public:
    Ref<SceneObject> from, to;
    bool parentWhenFinished = false;  // becomes a child of "to" at the end

    static TweenTransform* Begin(SceneObject& object, float duration, SceneObject* to);
    static TweenTransform* Begin(SceneObject& object, float duration, SceneObject* from, SceneObject* to);

    void SetStartToCurrentValue() override;
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    bool b_hasStart = false;
    Vec3 v3_startPosition, v3_startScale;
    Quat q_startRotation;
};
