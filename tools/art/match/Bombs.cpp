/*
 * Adds the pictures for bombs to the atlas. The bomb itself is a model rendered once per seat
 * colour, and its glow is the mask of a bare ball with the same place and size, so both use the
 * constants below. Stud and shadow are drawn directly as flat pictures.
 */
#include <fmt/format.h>

#include "tools/art/match/Things.h"
#include "tools/art/picture/Shapes.h"

// A black ball with a band in its owner's colour, a brass neck and a burning fuse.

namespace {

constexpr Vec3 middle{5, 5, 4.1f};
constexpr float radius = 3.9f;

void Ball(Model& m, Paint band) {
    constexpr Paint iron{0x2B3242}, brass = Metal(0xE8B548), cord{0xD9C7A0};
    m.Ball(middle, radius, iron);
    m.Within(Frame{middle, {0.94f, 0, 0.34f}, {0, 1, 0}, {-0.34f, 0, 0.94f}}, [&] {
        // The band covers 0.75 to either side of the tilted equator; its edges at 3.88 stay just
        // outside the ball, which measures about 3.83 there.
        m.Lathe({0, 0, -0.75f},
                {{radius - 0.02f, 0}, {radius + 0.08f, 0.1f}, {radius + 0.08f, 1.4f}, {radius - 0.02f, 1.5f}}, band,
                {.sides = 48});
        m.Cylinder({0, 0, radius - 0.35f}, 1.2f, 0.95f, brass, {.sides = 24});
        m.Beam({0, 0, radius + 0.5f}, {0.15f, 0, radius + 1.5f}, 0.27f, cord, 10);
        m.Beam({0.15f, 0, radius + 1.5f}, {0.9f, 0, radius + 2.2f}, 0.27f, cord, 10);
    });
    // The spark.
    const Vec3 end{4.0f, 5, 10.0f};
    m.Ball(end, 0.55f, Lamp(0xFFF3B0));
    for (int i = 0; i < 7; ++i) {
        const float angle = tau * static_cast<float>(i) / 7;
        const Vec3 away{std::cos(angle) * 0.7f, -std::cos(angle) * 0.7f, std::sin(angle)};
        m.Beam(end + away * 0.4f, end + away * 1.25f, 0.22f, Lamp(0xFFC23A), 6, 0.03f);
    }
}

// The soft shadow of a round object on the ground.
Picture Shadow() {
    constexpr int WIDTH = 150, HEIGHT = 76;
    return DrawGlow(WIDTH, HEIGHT, [](float x, float y) {
        const float dx = (x - WIDTH / 2.0f) / (WIDTH / 2.0f), dy = (y - HEIGHT / 2.0f) / (HEIGHT / 2.0f);
        const float inside = std::max(0.0f, 1 - std::sqrt(dx * dx + dy * dy));
        // Full strength up to 0.44 of the way from the centre to the edge, then fading evenly to
        // nothing.
        return std::min(1.0f, inside * 1.8f);
    });
}

Picture Stud() {
    constexpr int SIZE = 20;
    Picture stud(SIZE, SIZE);
    const auto disc = [](float size) {
        return DrawShape(SIZE, SIZE, [size](float x, float y) {
            const float dx = x - SIZE / 2.0f, dy = y - SIZE / 2.0f;
            return dx * dx + dy * dy < size * size;
        });
    };
    Picture rim = disc(9), light = disc(6.4f);
    rim.Tint(Colour(0x8A6A20));
    light.Tint(Colour(0xFFE27A));
    stud.Draw(rim, 0, 0);
    stud.Draw(light, 0, 0);
    return stud;
}

}  // namespace

Picture Bomb(unsigned band) {
    Model m;
    Ball(m, {band});
    return Render(m, {.hasGround = false}).day;
}

void AddBombs(Atlas& atlas) {
    for (size_t seat = 0; seat < 4; ++seat) atlas.Add(fmt::format("bomb_{:02}", seat + 1), Bomb(seatColours[seat]));
    Model ball;
    ball.Ball(middle, radius, {0xFFFFFF});
    atlas.Add("bomb_glow", Render(ball, {.hasGround = false}).mask);
    atlas.Add("bomb_stud", Stud());
    atlas.Add("round_shadow", Shadow());
}
