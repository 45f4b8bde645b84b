#pragma once

#include "engine/scene/Component.h"

// Follows another object's position and moves up and down with the waves there.
class WaterObject : public Component {
public:
    Ref<SceneObject> parent;
    float shaderStrength = 0;  // height of the waves
    float shaderScale = 1;     // their length
    float d_time = 0;

    void d_debug() { UpdateHeight(d_time); }  // shows it at that time

    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void UpdateHeight(float time);
    float calculateSurface(float x, float z, float time) const;
};
