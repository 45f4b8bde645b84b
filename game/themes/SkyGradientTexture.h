#pragma once

#include "engine/base/Curve.h"
#include "engine/draw/Material.h"
#include "game/themes/SkyAnimationTexture.h"

#include <vector>

class UIGradientAnimation;

// Where a radial gradient lies on the screen. For a pixel at distance d from the centre, in screen heights,
// (d² - minus) * multiply is 0 at the nearest place that can be seen and 1 in the farthest corner.
struct RadialGradient {
    Vec2 center;  // in screens, (0, 0) at the lower left
    float asp2 = 1, minus = 0, multiply = 1;

    // (0, 0) is the middle of the screen here, 0.5 its edges; beyond them is fine.
    static RadialGradient Of(Vec2 center, Vec2 screen);
    void Feed(Material& material) const;
};

// Colours side by side in a texture, for the shader "sky".
namespace GradientStrip {
void Write(Image& image, int row, const std::vector<Colour>& colours);
TexturePtr MakeTexture(Image image);
void Bind(Material& material, TexturePtr strip);
}  // namespace GradientStrip

// The sky as colours around a moving centre: it feeds the material of the drawable beside it. All colours of
// the day lie in one texture: the way from the centre runs across, the day runs down.
class SkyGradientTexture : public SkyAnimationTexture {
public:
    Vec2 center;                                                // as last applied
    Ref<UIGradientAnimation> d_import_sky;                      // whose gradients make the day's texture
    std::vector<Gradient> d_export_gradients;                   // what GetGradientColorsFor2D takes without a list
    int d_export_size_gradient = 64, d_export_size_time = 512;  // pixels of the texture
    Curve curve_time;                                           // between two gradients: how their keys move

    void Apply(float now, Vec2 place) override { Apply(now, place, true); }
    void Apply(float now, Vec2 place, bool _2D);
    // One moment alone, for authoring: from 0 to the count of gradients, after which the first one follows.
    void ApplyGradient(const std::vector<Gradient>& grad, float now, Vec2 place);
    const std::vector<Colour>& GetGradientColorsFor2D(float currentKey, const std::vector<Gradient>* grad);
    static Colour EvaluateGradient(const Gradient& grad, float t);
    Material* mat();

    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Gradient d_gradient;  // as last blended
    std::vector<Colour> l_colours;
};
