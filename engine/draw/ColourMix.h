#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/VolumeTexture.h"
#include "engine/scene/Component.h"

#include <vector>

// On a camera: its picture in other colours. Each is mixed anew from what it was, once for all by a cube in which
// the picture's colours are looked up.
class ColourMix : public Component {
public:
    // For red, green and blue: how much it takes of each of the three, and what is added.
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
