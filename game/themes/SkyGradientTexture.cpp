#include "game/themes/SkyGradientTexture.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "game/model/shell/ColorUtils.h"
#include "game/themes/UIGradientAnimation.h"

REGISTER_COMPONENT(SkyAnimationTexture);
REGISTER_COMPONENT(SkyGradientTexture);

namespace {

const std::string TEX_GRADIENT = "_tex_gradient", CENTER = "_center", ASP2 = "_asp2", MINUS = "_minus",
                  MULTIPLY = "_multiply", TIME_OF_DAY = "_2D", HAS_WHOLE_DAY = "two_d";

}  // namespace

void GradientStrip::Write(Image& image, int row, const std::vector<Colour>& colours) {
    for (int x = 0; x < image.Width(); ++x) {
        const Colour& colour = colours[static_cast<size_t>(x)];
        const auto byte = [](float channel) { return static_cast<uint8_t>(Maths::Clamp01(channel) * 255 + 0.5f); };
        uint8_t* pixel = image.At(x, row);
        pixel[0] = byte(colour.r);
        pixel[1] = byte(colour.g);
        pixel[2] = byte(colour.b);
        pixel[3] = byte(colour.a);
    }
}

TexturePtr GradientStrip::MakeTexture(Image image) {
    return Texture::FromImage("sky", std::move(image), {.b_hasMips = false, .b_repeats = false, .b_isSmooth = true});
}

void GradientStrip::Bind(Material& material, TexturePtr strip) { material.SetTexture(TEX_GRADIENT, std::move(strip)); }

RadialGradient RadialGradient::Of(Vec2 center, Vec2 screen) {
    const auto [w, h] = screen;
    const Vec2 uv = center + Vec2{0.5f, 0.5f}, p = uv * screen;
    const auto beyond = [](float place, float end) { return place > end ? place - end : place < 0 ? -place : 0; };
    const float outsideX = beyond(p.x, w), outsideY = beyond(p.y, h);
    const float nearest = outsideX * outsideX + outsideY * outsideY;
    float farthest = 0;
    for (const Vec2 corner : {Vec2{0, 0}, {w, 0}, {0, h}, {w, h}}) {
        const Vec2 toCorner = corner - p;
        farthest = std::max(farthest, toCorner.x * toCorner.x + toCorner.y * toCorner.y);
    }
    return {uv, w / h * (w / h), nearest / (h * h), h * h / (farthest - nearest)};
}

void RadialGradient::ApplyTo(Material& material) const {
    material.SetVector(CENTER, {center.x, center.y, 0, 0});
    material.SetFloat(ASP2, asp2);
    material.SetFloat(MINUS, minus);
    material.SetFloat(MULTIPLY, multiply);
}

void SkyGradientTexture::Bind(Binder& binder) {
    SkyAnimationTexture::Bind(binder);
    FIELD(d_import_sky);
    FIELD(d_export_size_gradient);
    FIELD(d_export_size_time);
    FIELD(curve_time);
}

Material* SkyGradientTexture::mat() {
    auto* picture = Object().Get<Drawable>();
    return picture ? &picture->OwnMaterial() : nullptr;
}

// Renders the texture of the whole day, from the first to the last moment like the tints of land and tiles.
void SkyGradientTexture::OnFirstFrame() {
    if (!d_import_sky || d_import_sky->gradients.empty() || !mat()) return;
    const std::vector<Gradient>& moments = d_import_sky->gradients;
    const auto last = static_cast<float>(moments.size() - 1);
    const int rows = std::max(d_export_size_time, 2);
    Image day(d_export_size_gradient, rows);
    for (int row = 0; row < rows; ++row) {
        const float time = static_cast<float>(row) / static_cast<float>(rows - 1);
        GradientStrip::Write(day, row, GetGradientColorsFor2D(time * last, &moments));
    }
    mat()->SetTexture(TEX_GRADIENT, GradientStrip::MakeTexture(std::move(day)));
}

// --- per frame

void SkyGradientTexture::Apply(float now, Vec2 place, bool _2D) {
    current = now;
    center = place;
    Material* material = mat();
    if (!material) return;
    const Vec2 screen{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    if (screen.x <= 0 || screen.y <= 0) return;  // minimised
    if (material->GetSwitch(HAS_WHOLE_DAY) != _2D) material->SetSwitch(HAS_WHOLE_DAY, _2D);
    material->SetFloat(TIME_OF_DAY, std::fmod(now, 1.0f));
    RadialGradient::Of(place, screen).ApplyTo(*material);
}

void SkyGradientTexture::ApplyGradient(const std::vector<Gradient>& grad, float now, Vec2 place) {
    Image strip(d_export_size_gradient, 1);
    GradientStrip::Write(strip, 0, GetGradientColorsFor2D(static_cast<float>(grad.size()) * now, &grad));
    if (mat()) mat()->SetTexture(TEX_GRADIENT, GradientStrip::MakeTexture(std::move(strip)));
    Apply(now, place, false);
}

// --- colours

const std::vector<Colour>& SkyGradientTexture::GetGradientColorsFor2D(float currentKey,
                                                                      const std::vector<Gradient>* grad) {
    const std::vector<Gradient>& list = grad ? *grad : d_export_gradients;
    l_colours.assign(static_cast<size_t>(d_export_size_gradient), {});
    if (!Ensure(!list.empty(), "sky: no gradients")) return l_colours;
    const auto index = [&list](float key) { return static_cast<size_t>(std::max(key, 0.0f)) % list.size(); };
    const Gradient &from = list[index(std::floor(currentKey))], &to = list[index(std::ceil(currentKey))];
    const float share = currentKey - std::floor(currentKey);

    d_gradient.l_alphas = from.l_alphas;
    d_gradient.l_colours.clear();
    for (size_t i = 0; i < std::min(from.l_colours.size(), to.l_colours.size()); ++i) {
        const Gradient::ColourKey &a = from.l_colours[i], &b = to.l_colours[i];
        d_gradient.l_colours.push_back({Maths::Lerp(a.f_time, b.f_time, curve_time.At(share)),
                                        ColorUtils::LerpByLAB(a.m_colour, b.m_colour, share, true)});
    }
    for (int i = 0; i < d_export_size_gradient; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(d_export_size_gradient);
        l_colours[static_cast<size_t>(i)] = EvaluateGradient(d_gradient, t);
    }
    return l_colours;
}

Colour SkyGradientTexture::EvaluateGradient(const Gradient& grad, float t) {
    t = Maths::Clamp01(t);
    // Interpolates between the previous key and the next one; nothing if all keys have passed.
    const auto find = [t](const auto& keys) {
        return std::ranges::find_if(keys, [t](const auto& key) { return t <= key.f_time; });
    };
    const auto shareAt = [t](const auto& key) {
        const float before = std::prev(key)->f_time;
        return (t - before) / (key->f_time - before);
    };
    Colour result{0, 0, 0, 0};
    const auto colour = find(grad.l_colours);
    if (colour != grad.l_colours.end()) {
        const bool isFirst = colour == grad.l_colours.begin();
        result =
            isFirst ? colour->m_colour : Maths::Lerp(std::prev(colour)->m_colour, colour->m_colour, shareAt(colour));
    }
    const auto alpha = find(grad.l_alphas);
    if (alpha != grad.l_alphas.end()) {
        const bool isFirst = alpha == grad.l_alphas.begin();
        result.a = isFirst ? alpha->f_alpha : Maths::Lerp(std::prev(alpha)->f_alpha, alpha->f_alpha, shareAt(alpha));
    }
    return result;
}
