#include "tools/art/world/Glyph.h"

#include <algorithm>

#include "tools/art/world/Sphere.h"

namespace {

struct Tones {
    unsigned lit, shaded;
};
constexpr Tones rock{0xEBD9B4, 0xC3AB86}, green{0xAEDB88, 0x7FB96C}, snow{0xFFFFFF, 0xD3E4F2};
constexpr Tones leaves{0x8FCB74, 0x62A65F}, needles{0x6DB07A, 0x478A66};

void Blend(Pixel& ground, Pixel colour, float alpha) { ground = ground * (1 - alpha) + colour * alpha; }

// Anti-aliased: 1 inside, 0 outside; `inside` is the distance to the edge in degrees.
float SoftStep(float inside, float pixel) { return Clamp01(inside / pixel + 0.5f); }

void DrawShadow(Pixel& ground, Vec2 at, Vec2 middle, Vec2 radii, float strength) {
    const float r = std::hypot((at.x - middle.x) / radii.x, (at.y - middle.y) / radii.y);
    const float alpha = strength * (1 - Smoothstep(0.55f, 1, r));
    ground = Pixel{ground.r * (1 - alpha), ground.g * (1 - alpha * 0.85f), ground.b * (1 - alpha * 0.7f), 1};
}

}  // namespace

void Glyph::Draw(Pixel& ground, Vec2 at, float pixel) const {
    if (std::max(std::fabs(at.x), std::fabs(at.y)) > size * reach) return;
    if (kind == Tree || kind == Fir)
        DrawTree(ground, at, pixel);
    else
        DrawMountain(ground, at, pixel);
}

// A wide, rounded cone; its ridge is slightly tilted and separates light from shade.
void Glyph::DrawMountain(Pixel& ground, Vec2 at, float pixel) const {
    const float half = size * 0.5f;
    const float height = size * (kind == Hill ? 0.5f : 0.78f);
    const float base = -size * 0.2f;  // the position is the centre of the base
    DrawShadow(ground, at, {size * 0.16f, base + size * 0.02f}, {half * 1.2f, size * 0.2f}, 0.26f);

    const float up = (at.y - base) / height, x = at.x / half;
    if (std::fabs(x) >= 1) return;
    // Base and top are round, the slopes between them slightly concave.
    const float foot = -0.13f * std::sqrt(std::max(0.0f, 1 - x * x));
    const float roof = kind == Hill ? std::sqrt(std::max(0.0f, 1 - x * x))
                                    : 1.06f - std::sqrt(x * x * 1.05f + 0.0045f) - 0.05f * std::sin(x * 9 + lean * 3);
    const float inside = std::min(up - foot, (roof - up) * 0.72f) * height;
    const float alpha = SoftStep(inside, pixel);
    if (alpha <= 0) return;

    const float ridge = (0.10f + 0.12f * lean) * (1 - up) + 0.05f * std::sin(up * 11 + lean * 5);
    const float shade = kind == Hill ? Smoothstep(0.05f, 0.6f, x + (1 - up) * 0.2f)
                                     : SoftStep((x - ridge) * half, std::max(pixel, size * 0.03f));
    const auto toned = [&](Tones tones) { return Colour(tones.lit) * (1 - shade) + Colour(tones.shaded) * shade; };
    Pixel colour = toned(kind == Hill ? green : rock);
    if (kind == Snowy) {
        const float line = 0.50f + 0.09f * std::sin(x * 13 + lean * 4);
        const float cap = SoftStep((up - line) * height, pixel);
        colour = colour * (1 - cap) + toned(snow) * cap;
    }
    Blend(ground, colour, alpha);
}

void Glyph::DrawTree(Pixel& ground, Vec2 at, float pixel) const {
    DrawShadow(ground, at, {size * 0.16f, -size * 0.06f}, {size * 0.46f, size * 0.22f}, 0.22f);
    float inside = 0, shade = 0;
    if (kind == Fir) {
        const float up = at.y / size;
        inside = std::min(up + 0.12f, (0.95f - up) * 0.36f - std::fabs(at.x / size)) * size;
        shade = SoftStep(at.x, std::max(pixel, size * 0.12f));
    } else {
        const Vec2 middle{0, size * 0.3f};
        inside = size * 0.42f - std::hypot(at.x - middle.x, at.y - middle.y);
        shade = SoftStep(size * -0.30f + std::hypot(at.x + size * 0.16f, at.y - middle.y - size * 0.14f), size * 0.14f);
    }
    const Tones tones = kind == Fir ? needles : leaves;
    Blend(ground, Colour(tones.lit) * (1 - shade) + Colour(tones.shaded) * shade, SoftStep(inside, pixel));
}
