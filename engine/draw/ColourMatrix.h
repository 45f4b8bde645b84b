#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/VolumeTexture.h"
#include "engine/scene/Component.h"

#include <vector>

// For a camera: transforms the colours of its picture with a colour matrix. The result is precomputed in a lookup cube.
class ColourMatrix : public Component {
public:
    // One row each for red, green and blue: the factors of the three input channels, and an offset.
    std::vector<float> l_mix{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0};

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override { m_cube = nullptr; }
    void Bind(Binder& binder) override;

private:
    std::shared_ptr<VolumeTexture> LookupCube() const;

    std::shared_ptr<VolumeTexture> m_cube;
    MaterialPtr m_material;
};
