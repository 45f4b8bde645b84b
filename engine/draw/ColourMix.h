#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/VolumeTexture.h"
#include "engine/scene/Component.h"

#include <vector>

// Changes the colours of a camera's picture. Each result depends only on the original colour and is read from a lookup
// texture.
class ColourMix : public Component {
public:
    // For red, green and blue: factors for the three original channels and an offset.
    std::vector<float> l_mix{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override { m_cube = nullptr; }
    void Bind(Binder& binder) override;

private:
    std::shared_ptr<VolumeTexture> MixCube() const;

    std::shared_ptr<VolumeTexture> m_cube;
    MaterialPtr m_material;
};
