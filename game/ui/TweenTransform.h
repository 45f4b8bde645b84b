#pragma once

#include "game/ui/EndStateTweener.h"

// Moves, turns and sizes the object from one object's place to another's; without "from" it sets
// out from where it was at its first sample.
class TweenTransform : public EndStateTweener {
public:
    Ref<SceneObject> from, to;
    bool parentWhenFinished = false;  // ends as a child of "to"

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
