/*
 * Runs the picture of the camera on the same object through a colour matrix by means of a lookup
 * cube. OnEnable() computes the cube and its material if there is no cube, then adds a pass to the
 * camera; OnDisable() removes that pass. The cube survives disabling, but a field change discards
 * it, and the next OnEnable() computes it again.
 */
#include "engine/draw/ColourMatrix.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(ColourMatrix);

namespace {
constexpr int CUBE_SIDE = 16;
}

void ColourMatrix::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("mix", l_mix);
}

std::shared_ptr<VolumeTexture> ColourMatrix::LookupCube() const {
    constexpr size_t MATRIX_COLUMNS = 4;
    std::vector<Image> slices;
    for (int blue = 0; blue < CUBE_SIDE; ++blue) {
        Image& slice = slices.emplace_back(CUBE_SIDE, CUBE_SIDE);
        for (int green = 0; green < CUBE_SIDE; ++green) {
            for (int red = 0; red < CUBE_SIDE; ++red) {
                uint8_t* pixel = slice.At(red, green);
                for (size_t channel = 0; channel < 3; ++channel) {
                    // Each channel has a row of four numbers, so green starts at l_mix[4].
                    // OnEnable() checks the size of 12 before this is read.
                    const float* mix = &l_mix[channel * MATRIX_COLUMNS];
                    // Dividing by 15 turns cube indices into colours from 0 to 1; the offset is
                    // added afterwards in that same scale. With the default matrix, red index 5
                    // gives 5 / 15 and is stored as 85.
                    const float sum = (mix[0] * static_cast<float>(red) + mix[1] * static_cast<float>(green) +
                                       mix[2] * static_cast<float>(blue)) /
                                          (CUBE_SIDE - 1) +
                                      mix[3];
                    pixel[channel] = static_cast<uint8_t>(std::lround(Maths::Clamp01(sum) * 255));
                }
                pixel[3] = 255;
            }
        }
    }
    return std::make_shared<VolumeTexture>("colour mix", std::move(slices));
}

void ColourMatrix::OnEnable() {
    Camera* camera = Object().Get<Camera>();
    if (!camera || !Ensure(l_mix.size() == 12, "draw: a colour matrix needs 12 numbers, not {}", l_mix.size())) return;
    if (!m_cube) {
        m_cube = LookupCube();
        m_material = std::make_shared<Material>("colourLookup");
        // Together with the offset, colour 0 is read at 1/32 and colour 1 at 31/32 of the cube.
        m_material->SetFloat("_Scale",
                             (CUBE_SIDE - 1.0f) / CUBE_SIDE);  // from the centre of the first pixel to that of the last
        m_material->SetFloat("_Offset", 0.5f / CUBE_SIDE);
        m_material->SetTexture("_ClutTex", m_cube);
    }
    // The drawing function captures this, so the pass must be gone before the component is;
    // OnDisable() finds it by its owner.
    camera->AddPass(
        {.m_owner = this,
         .m_draw = [this](Camera&, const TexturePtr& picture) { Renderer::DrawPicture(picture, m_material.get()); },
         .m_describe = [](Fingerprint&) {}});
}

void ColourMatrix::OnDisable() {
    if (Camera* camera = Object().Get<Camera>()) camera->RemovePasses(this);
}
