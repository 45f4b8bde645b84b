#pragma once

#include "engine/draw/Material.h"
#include "engine/scene/Component.h"

// Added to a Camera: distorts its picture while enabled. Used by the globe's camera while zooming.
class DistortionEffect : public Component {
public:
    static constexpr const char* s_shader = "QX/Camera/Distortion";
    float scale_x = 0.1f, scale_y = 0.1f;

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Draw(const TexturePtr& picture);

    MaterialPtr s_material;  // exists only while enabled
};
