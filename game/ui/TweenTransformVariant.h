#pragma once

#include "game/ui/TweenTransform.h"

// Moves the object to another one along an arc, such as a reward flying to its counter. Each object keeps its own small
// random offset, so that several don't follow the same line.
class TweenTransformVariant : public TweenTransform {
public:
    float variant_x = 0, variant_y = 0, variant_z = 0;  // height of the arc, world units
    float variant_right = 0;                            // perpendicular to the path
    float randomOffet = 0;                              // maximum random offset per axis
    Ref<SceneObject> trans;                             // the moved object; set at the first update
    bool isPlaying = false;
    bool delayFinish = false;  // isPlaying stays true until the owner clears it

    static TweenTransform* Begin(SceneObject& object, float duration, SceneObject* to) {
        return TweenTransform::Begin(object, duration, to);
    }
    static TweenTransform* Begin(SceneObject& object, float duration, SceneObject* from, SceneObject* to) {
        return TweenTransform::Begin(object, duration, from, to);
    }

    bool IsPlaying() const { return isPlaying; }
    void BloomTrail() { SetTrails(true); }
    void DisableTrail() { SetTrails(false); }
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    void CaptureStart();
    Vec3 Arc(float factor) const;
    void SetTrails(bool on);

    Vec3 v3_random;
    Vec3 pos;  // position at the first update
    Quat rot;
};
