#pragma once

#include "game/ui/TweenTransform.h"

// Flies an object to another's place on an arc, as rewards fly to their counter. Each object keeps
// its own small offset for life, so that a swarm never flies in one line.
class TweenTransformVariant : public TweenTransform {
public:
    float variant_x = 0, variant_y = 0, variant_z = 0;  // the arc's height, world units
    float variant_right = 0;                            // across the path
    float randomOffet = 0;                              // bound of the own offset for each axis
    Ref<SceneObject> trans;                             // what moves; known from the first sample on
    bool isPlaying = false;
    bool delayFinish = false;  // isPlaying stays until its owner clears it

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
    void SetOut();
    Vec3 Arc(float factor) const;
    void SetTrails(bool on);

    Vec3 v3_random;
    Vec3 pos;  // where it was at its first sample
    Quat rot;
};
