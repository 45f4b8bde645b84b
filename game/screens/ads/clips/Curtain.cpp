#include "game/screens/ads/clips/Curtain.h"

#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Curtain);

namespace {

constexpr int FOLDS = 7, STRIPS = 6 * FOLDS, ROWS = 8;
constexpr Colour CREST{0.99f, 0.49f, 0.31f, 1}, VALLEY{0.72f, 0.25f, 0.15f, 1};

// How far the curtain is open at a given height. The top edge moves ahead of the bottom edge.
float OpenAt(float open, float height) { return std::pow(open, 1.35f - 0.7f * height); }

Colour Shade(float along, float open) {
    const float wave = 0.5f + 0.5f * std::cos(along * FOLDS * 2 * Maths::PI);
    // A closed curtain is almost flat; the more it is gathered, the darker the shadows between its folds.
    return Maths::Lerp(VALLEY, CREST, 1 - (1 - wave) * (0.3f + 0.7f * open));
}

}  // namespace

void Curtain::SetOpen(float open) {
    open = Maths::Clamp01(open);
    if (f_open == open) return;
    f_open = open;
    MarkChanged();
}

void Curtain::OnFill(Geometry& geometry) {
    if (f_open >= 1) return;
    geometry.SetTexture(Texture::White());
    const float unit = 1 / std::max(Object().Scale().y, 1e-6f);  // the window is two world units high
    const Vec2 halfWindow{unit * Screen::Aspect() + 2, unit + 2};
    AddHalf(geometry, -1, halfWindow);
    AddHalf(geometry, 1, halfWindow);
}

void Curtain::AddHalf(Geometry& geometry, float side, Vec2 halfWindow) const {
    constexpr float SHADOW_WIDTH = 26;
    const Geometry::Uvs uvs{Vec2{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}};
    const auto add = [&](float from, float to, float low, float high, float lowWidth, float highWidth, Colour a,
                         Colour b) {
        // `along` runs from the window's edge to the hem of the curtain.
        const auto at = [&](float along, float width, float height) {
            return Vec3{side * (halfWindow.x - along * width), (2 * height - 1) * halfWindow.y, 0};
        };
        Geometry::Corners corners{at(from, lowWidth, low), at(to, lowWidth, low), at(to, highWidth, high),
                                  at(from, highWidth, high)};
        geometry.AddQuad(corners, uvs, {a, b, b, a});
    };
    for (int row = 0; row < ROWS; ++row) {
        const float low = static_cast<float>(row) / ROWS, high = static_cast<float>(row + 1) / ROWS;
        const float lowWidth = halfWindow.x * (1 - OpenAt(f_open, low)),
                    highWidth = halfWindow.x * (1 - OpenAt(f_open, high));
        for (int strip = 0; strip < STRIPS; ++strip) {
            const float from = static_cast<float>(strip) / STRIPS, to = static_cast<float>(strip + 1) / STRIPS;
            add(from, to, low, high, lowWidth, highWidth, Shade(from, f_open), Shade(to, f_open));
        }
        if (f_open <= 0) continue;
        const float reach = 1 + SHADOW_WIDTH / std::max(lowWidth, 1.0f);
        add(1, reach, low, high, lowWidth, highWidth, {0, 0, 0, 0.3f}, {0, 0, 0, 0});
    }
}
