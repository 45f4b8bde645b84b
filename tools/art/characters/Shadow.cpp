#include "tools/art/characters/Shadow.h"

#include <algorithm>

#include "tools/art/caster/Bvh.h"

namespace {

const Vec3 toSun = Unit({-0.60f, 0.06f, 0.80f});
constexpr float DARKNESS = 0.62f, SUN_SHARE = 0.6f;  // the rest is sky light, which is blocked below the feet
constexpr int RAYS = 24;
// distances from the feet at which the shadow fades out; otherwise long ears would darken half the screen
constexpr float FADE_START = 4, FADE_END = 8;

// How much light the figure blocks at some points of the ground.
using Points = std::array<Vec3, Bvh::PACKET_SIZE>;
std::array<float, Bvh::PACKET_SIZE> Occlusion(const Bvh& bvh, const Points& points) {
    std::array<float, Bvh::PACKET_SIZE> shade{};
    const auto trace = [&](Vec3 direction, float reach, float weight) {
        Bvh::Rays rays;
        for (int i = 0; i < Bvh::PACKET_SIZE; i++) rays[i] = {points[i], direction, reach};
        const std::bitset<Bvh::PACKET_SIZE> blocked = bvh.FindBlocked(rays);
        for (int i = 0; i < Bvh::PACKET_SIZE; i++) shade[i] += weight / RAYS * float(blocked[i]);
    };
    for (int i = 0; i < RAYS; i++) {
        const float radius = std::sqrt((i + 0.5f) / RAYS), turn = i * 2.39996f;  // evenly over a disc
        const Vec3 aside{radius * std::cos(turn), radius * std::sin(turn), 0};
        trace(Unit(toSun + aside * 0.08f), 100, SUN_SHARE);
        trace(aside + Vec3{0, 0, std::sqrt(1 - radius * radius)}, 2, 1 - SUN_SHARE);
    }
    return shade;
}

}  // namespace

Picture ShadowOf(const Model& model, const View& view) {
    const Bvh bvh(model.Triangles());
    const float unit = view.scale * 1.4142136f;
    Picture shadow(view.width, view.height);
    for (int y = 0; y < view.height; y++)
        for (int left = 0; left < view.width; left += Bvh::PACKET_SIZE) {
            // The camera looks down at 30 degrees, so the ground appears at half its depth.
            const auto right = [&](int i) { return (left + i + 0.5f - view.middle.x) / unit; };
            const float away = 2 * (view.middle.y - y - 0.5f) / unit;
            Points points;
            for (int i = 0; i < Bvh::PACKET_SIZE; i++)
                points[i] = {5 + (away + right(i)) * 0.7071068f, 5 + (away - right(i)) * 0.7071068f, 0.01f};
            const auto shade = Occlusion(bvh, points);
            for (int i = 0; i < std::min(Bvh::PACKET_SIZE, view.width - left); i++) {
                const float far = std::hypot(right(i), away);
                const float dark = shade[i] * std::clamp((FADE_END - far) / (FADE_END - FADE_START), 0.0f, 1.0f);
                if (dark > 0.02f) shadow.At(left + i, y) = Colour(0x23304F) * (DARKNESS * dark);
            }
        }
    return shadow.Blurred(1.5f);
}
