#pragma once

#include "engine/draw/Material.h"
#include "engine/scene/Component.h"

// Beside a Camera: its picture goes through a distorting shader while this is on. The globe's camera
// switches it on for its zooms.
class DistortionEffect : public Component {
public:
    static constexpr const char* s_shader = "QX/Camera/Distortion";
    float scale_x = 0.1f, scale_y = 0.1f;

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Draw(const TexturePtr& picture);

    MaterialPtr s_material;  // only while on
};
