#pragma once

#include "engine/draw/Material.h"
#include "engine/scene/Component.h"

// Beside a Camera: what is brighter than the threshold glows. Worked out at a quarter of the picture's
// size, blurred both ways and added, in its own colour. Only that camera's own picture glows, not what others
// draw over it, and of that only the chosen layers: a bright sky is no lamp.
class Bloom : public Component {
public:
    float f_threshold = 0.5f;  // 0 to 1
    float f_intensity = 1;
    float f_size = 4;  // the blur's radius, pixels of the small picture
    int i_iterations = 1;
    int i_layers = -1;  // bit n: layer n

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Draw(class Camera& camera, const TexturePtr& picture);
    void Blur(Vec2 half, Vec2 size);
    float Reach() const;  // pixels

    std::shared_ptr<RenderTexture> m_source, m_bright, m_blurred;
    MaterialPtr m_pick, m_blur, m_add;
    Vec4 v4_blur;  // by which the last picture was made
};
