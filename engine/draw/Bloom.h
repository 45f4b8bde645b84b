#pragma once

#include "engine/draw/Material.h"
#include "engine/scene/Component.h"

// For a Camera: makes areas brighter than the threshold glow. Computed at a quarter of the resolution, blurred in both
// directions and added to the picture. Affects only what this camera draws, and only the selected layers, for example
// to exclude a bright sky.
class Bloom : public Component {
public:
    float f_threshold = 0.5f;  // 0 to 1
    float f_intensity = 1;
    float f_size = 4;  // blur radius in pixels of the reduced picture
    int i_iterations = 1;
    int i_layerMask = -1;  // bit n: layer n

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Draw(class Camera& camera, const TexturePtr& picture);
    void Blur(Vec2 source, Vec2 blurred);  // sizes of the pictures
    float Reach() const;                   // in pixels of the full picture

    std::shared_ptr<RenderTexture> m_source, m_bright, m_blurred;
    MaterialPtr m_pickMaterial, m_blurMaterial, m_addMaterial;
    Vec4 v4_blur;  // blur parameters of the last picture
};
