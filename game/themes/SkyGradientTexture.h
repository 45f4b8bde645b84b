#pragma once

#include "engine/base/Curve.h"
#include "engine/draw/Material.h"
#include "game/themes/SkyAnimationTexture.h"

#include <vector>

class UIGradientAnimation;

// The position of a radial gradient on the screen. For a pixel at distance d from the centre, in screen heights, (d² -
// minus) * multiply is 0 at the nearest visible point and 1 in the farthest corner.
struct RadialGradient {
    Vec2 center;  // in screens, (0, 0) is the lower left
    float asp2 = 1, minus = 0, multiply = 1;

    // Here (0, 0) is the centre of the screen and 0.5 its edges; values beyond are allowed.
    static RadialGradient Of(Vec2 center, Vec2 screen);
    void ApplyTo(Material& material) const;
};

// A gradient as a texture, for the shader "sky".
namespace GradientStrip {
void Write(Image& image, int row, const std::vector<Colour>& colours);
TexturePtr MakeTexture(Image image);
void Bind(Material& material, TexturePtr strip);
}  // namespace GradientStrip

// A sky as a radial gradient around a moving centre. Sets the material of the drawable on the same object. A texture
// contains all colours of the day: distance from the centre horizontally, time vertically.
class SkyGradientTexture : public SkyAnimationTexture {
public:
    Vec2 center;                                                // last applied value
    Ref<UIGradientAnimation> d_import_sky;                      // source of the gradients for the texture
    std::vector<Gradient> d_export_gradients;                   // default list for GetGradientColorsFor2D
    int d_export_size_gradient = 64, d_export_size_time = 512;  // size of the texture in pixels
    Curve curve_time;                                           // how keys move between two gradients

    void Apply(float now, Vec2 place) override { Apply(now, place, true); }
    void Apply(float now, Vec2 place, bool _2D);
    // Shows a single moment, for editing. `now` is a share of the list, 0 to 1. Replaces the texture of the whole day.
    void ApplyGradient(const std::vector<Gradient>& grad, float now, Vec2 place);
    const std::vector<Colour>& GetGradientColorsFor2D(float currentKey, const std::vector<Gradient>* grad);
    // Unlike Gradient::At, transparent black after the last key.
    static Colour EvaluateGradient(const Gradient& grad, float t);
    Material* mat();

    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Gradient d_gradient;  // the current mix
    std::vector<Colour> l_colours;
};
