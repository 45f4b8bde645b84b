/*
 * Builds a well, a lamp, a launch pad and a flag, each in a function of its own that fills a
 * model. AddLandmarks hands these functions to RenderPicture, some with their own view options,
 * and stores the results in the atlas.
 */
#include "tools/art/match/Things.h"

// Objects beside a board, or placed on it.

namespace {

constexpr Paint paving{0xC9CDD2}, darkPaving{0xA9B0B9}, night{0x141A3C}, rim{0x5A4C86}, rimTop{0x7E6DB5};

// A bottomless well with stars in it.
void Well(Model& m) {
    m.Lathe({5, 5, 0}, {{4.9f, 0}, {4.95f, 0.9f}, {4.3f, 1.2f}}, rim, {.sides = 40, .open = true});
    // The last segment falls, so its normals look towards the axis and form the inner wall of the
    // well. It is open because a lid would cover the hole.
    m.Lathe({5, 5, 1.1f}, {{4.85f, 0}, {4.6f, 0.25f}, {3.5f, 0.25f}, {3.3f, -0.3f}}, rimTop,
            {.sides = 40, .open = true});
    // The radius of 3.5 reaches under the inner wall, which ends at 3.3.
    m.Cylinder({5, 5, 0.5f}, 3.5f, 0.1f, night, {.sides = 40});
    // The third number is the star's radius, not its height; they all sit at 0.62, just above the
    // top of the dark disc at 0.6.
    constexpr std::array<Vec3, 9> stars{{{3.3f, 5.9f, 0.16f},
                                         {4.5f, 4.1f, 0.12f},
                                         {6.2f, 6.4f, 0.17f},
                                         {6.9f, 4.6f, 0.11f},
                                         {5.2f, 7.4f, 0.12f},
                                         {5.5f, 5.4f, 0.2f},
                                         {3.9f, 7.0f, 0.1f},
                                         {5.9f, 3.1f, 0.13f},
                                         {7.4f, 5.9f, 0.12f}}};
    for (const Vec3& star : stars) m.Ball({star.x, star.y, 0.62f}, star.z, Lamp(0xDDE6FF));
}

void Lamps(Model& m) { m.Ball({5, 5, 0.4f}, 0.55f, Lamp(0xFFE27A)); }

void Pad(Model& m) {
    constexpr Paint mark{0xFFC93C}, pole{0xE0503C};
    m.Cylinder({5, 5, 0}, 4.5f, 0.6f, darkPaving, {.sides = 8, .faceted = true});
    m.Cylinder({5, 5, 0.6f}, 3.9f, 0.2f, paving, {.sides = 8, .faceted = true});
    m.Lathe({5, 5, 0.8f}, {{3.1f, 0}, {3.1f, 0.05f}, {2.6f, 0.05f}, {2.6f, 0}}, mark, {.sides = 32, .open = true});
    // The tower that holds the rocket.
    for (const Vec3& foot :
         {Vec3{7.4f, 8.3f, 0.6f}, Vec3{8.3f, 8.3f, 0.6f}, Vec3{8.3f, 7.4f, 0.6f}, Vec3{7.4f, 7.4f, 0.6f}}) {
        m.Beam(foot, foot + Vec3{0, 0, 7.2f}, 0.13f, pole);
    }
    // Platforms at 1.4, 2.8 and so on up to 7.0, slightly wider than the square of posts they
    // join.
    for (int i = 0; i < 5; ++i) {
        const float z = 1.4f + 1.4f * static_cast<float>(i);
        m.Box({7.3f, 7.3f, z, 1.1f, 1.1f, 0.16f}, pole, 0.02f);
    }
    m.Beam({7.4f, 7.4f, 5.0f}, {5.6f, 5.6f, 5.0f}, 0.16f, pole);
}

void WhiteFlag(Model& m) {
    constexpr Paint cloth{0xFFFFFF}, pole{0xB98A58};
    m.Beam({5, 5, 0}, {5, 5, 11.5f}, 0.24f, pole, 10);
    m.Ball({5, 5, 11.7f}, 0.4f, {0xFFCB3D});
    // Waves run to the right of the picture.
    constexpr int STEPS = 12;
    std::vector<Vec3> last;
    for (int i = 0; i <= STEPS; ++i) {
        const float along = static_cast<float>(i) / STEPS, wave = std::sin(along * tau) * 0.45f;
        const Vec3 top{5.1f + along * 4.0f, 4.9f - along * 4.0f, 11.2f + wave * 0.6f};
        // Pushes the cloth across its own direction: it runs along (1, -1), the wave along (1, 1).
        const Vec3 out{wave, wave, 0};
        std::vector<Vec3> edge{top + out, top + out + Vec3{0.08f, 0.08f, 0}, top + out + Vec3{0.08f, 0.08f, -4.1f},
                               top + out + Vec3{0, 0, -4.1f}};
        // The first edge has nothing to join yet. Only the two outer ends are closed, as the other
        // edges lie inside the cloth.
        if (!last.empty()) m.Loft(last, edge, cloth, i == 1, i == STEPS);
        last = std::move(edge);
    }
}

}  // namespace

void AddLandmarks(Atlas& atlas) {
    atlas.Add("hole", RenderPicture(Well));
    atlas.Add("hole_lamp", RenderPicture(Lamps, {.width = 64, .height = 64, .middle = {32, 36}, .hasGround = false}));
    atlas.Add("launch_pad", RenderPicture(Pad));
    atlas.Add("white_flag", RenderPicture(WhiteFlag, {.hasGround = false}));
}
