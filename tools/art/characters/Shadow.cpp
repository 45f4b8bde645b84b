#include "tools/art/characters/Shadow.h"

#include "tools/art/caster/Tree.h"

namespace {

const Vec3 toSun = Unit({-0.60f, 0.06f, 0.80f});
constexpr float DARKNESS = 0.62f, OF_SUN = 0.6f;  // the rest is the sky's light, missing below the feet
constexpr int RAYS = 24;
constexpr float FADES_FROM = 4, GONE_AT = 8;  // away from the feet: long ears needn't darken half a screen

// How much light the figure keeps away from a point of the ground.
float Shade(const Tree& tree, Vec3 point) {
    int fromSun = 0, fromSky = 0;
    for (int i = 0; i < RAYS; i++) {
        const float radius = std::sqrt((i + 0.5f) / RAYS), turn = i * 2.39996f;  // evenly over a disc
        const Vec3 aside{radius * std::cos(turn), radius * std::sin(turn), 0};
        fromSun += tree.IsBlocked(point, Unit(toSun + aside * 0.08f), 100);
        fromSky += tree.IsBlocked(point, aside + Vec3{0, 0, std::sqrt(1 - radius * radius)}, 2);
    }
    return (OF_SUN * fromSun + (1 - OF_SUN) * fromSky) / RAYS;
}

}  // namespace

Picture ShadowOf(const Model& model, const View& view) {
    const Tree tree(model.Triangles());
    const float unit = view.scale * 1.4142136f;
    Picture shadow(view.width, view.height);
    for (int y = 0; y < view.height; y++)
        for (int x = 0; x < view.width; x++) {
            // The camera looks down by 30 degrees: the ground is seen at half its depth.
            const float right = (x + 0.5f - view.middle.x) / unit, away = 2 * (view.middle.y - y - 0.5f) / unit;
            const Vec3 point{5 + (away + right) * 0.7071068f, 5 + (away - right) * 0.7071068f, 0.01f};
            const float far = std::hypot(right, away);
            const float shade =
                far < GONE_AT ? Shade(tree, point) * std::min(1.0f, (GONE_AT - far) / (GONE_AT - FADES_FROM)) : 0;
            if (shade > 0.02f) shadow.At(x, y) = Colour(0x23304F) * (DARKNESS * shade);
        }
    return shadow.Blurred(1.5f);
}
