/*
 * Builds the models of a lighthouse film and hands their pictures to the art store. DrawFilm is
 * the entry point: it pairs a view (size, origin, turn, tilt) with a builder function, and the
 * builder fills an empty Model with simple solids. In the models x runs across the picture, z is
 * up and the viewer looks from negative y, so details meant to be seen get a smaller y than what
 * they sit on. Builders share nothing but the paints and the tower's measurements. Their random
 * numbers come from local generators with fixed seeds, so the order of the draws decides the
 * result.
 */
#include <cmath>

#include "tools/art/clips/Gull.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/places/Land.h"

namespace {

constexpr Paint white{0xF7F1E4}, cream{0xEBDDBE}, oak{0xA8744A}, walnut{0x7A5036}, rock{0x6F7590}, red{0xD4523F},
    gold = Metal(0xEDB94A), navy{0x2E4474}, dark{0x2A3354}, lamp = Lamp(0xFFE6A0), glass = Lamp(0xFFD986);
constexpr Paint spines[] = {{0xC94F43}, {0x3E7C8F}, {0xE2A648}, {0x5B8A5C},
                            {0x8C5E8E}, {0x3F5A94}, {0xE9DCC0}, {0xB96B4A}};

const Wall front{{-1, 0, 0}, {1, 0, 0}, 1};  // faces the viewer

// --- the tower: one round shelf

constexpr int FLOORS = 8;
constexpr float FLOOR_HEIGHT = 4.6f;

// The tower tapers with height: 7.6 at the foot and about 5.58 at z = 36.8, the top of the eighth
// floor.
float Radius(float z) { return 7.6f - 0.055f * z; }

// Takes the radius once, at the foot of the floor, so a storey has straight sides and the taper
// happens in steps: 7.6 for floor 0, about 7.35 for floor 1. A thinner core closes the back, a
// wider board carries the books, and uprights stand in front.
void Shelf(Model& m, int floor) {
    const float z = FLOOR_HEIGHT * float(floor), radius = Radius(z);
    m.Cylinder({0, 0, z}, radius - 2.0f, FLOOR_HEIGHT, walnut, {.sides = 40});
    m.Cylinder({0, 0, z}, radius + 0.35f, 0.5f, oak, {.sides = 48});
    // The seed differs from floor to floor, which keeps the rows of books from repeating. A draw
    // added or removed in the loop below rearranges the later books of the floor.
    Random chance(float(floor) + 3);
    // Has no step of its own, because the last line of the body moves on by the width of the book
    // just placed. The test looks at where a book starts, so the last one may reach a little past
    // the end.
    for (float angle = tau * 0.5f; angle < tau * 1.0f;) {  // the visible half
        const float thick = chance.Between(0.55f, 1.15f), high = chance.Between(2.6f, 3.7f),
                    turn = angle + thick / radius / 2;
        // The book stands at the middle of its slice of the circle. Its local y axis points
        // inwards, so local -y is the spine side, as with things that face the viewer.
        const Vec3 out{std::cos(turn), std::sin(turn), 0}, along{-out.y, out.x, 0};
        // Maps a draw from 0 to 1 to an index from 0 to 7; 7.99 keeps even a draw of exactly 1
        // inside the table. The factor has to change along with the number of spines.
        const Paint paint = spines[size_t(chance.Next() * 7.99f)];
        // The backs sit 0.1 inside the core so no gap shows behind them, and z + 0.5 is the top of
        // the board. The tallest book ends at 4.2, below the next floor at 4.6.
        m.Within({out * (radius - 2.1f) + Vec3{0, 0, z + 0.5f}, along, out * -1, {0, 0, 1}}, [&] {
            m.Box({-thick / 2 + 0.03f, -2, 0, thick - 0.06f, 2, high}, paint, 0.1f);
            // A gold band that stands 0.06 proud of the spine; at equal depth the two surfaces
            // would coincide.
            if (chance.Next() > 0.4f)
                m.Box({-thick / 2 + 0.02f, -2.06f, high * 0.68f, thick - 0.04f, 0.2f, 0.28f}, gold, 0);
        });
        // Thickness divided by radius is the angle the book takes up: 0.76 at radius 7.6 gives
        // 0.1. The rare larger gap of 0.12 looks like a missing book.
        angle += thick / radius + (chance.Next() > 0.93f ? 0.12f : 0.012f);
    }
    for (int i = 0; i <= 4; i++) {  // uprights
        const float angle = tau * (0.5f + 0.125f * float(i));
        m.Beam({radius * std::cos(angle), radius * std::sin(angle), z},
               {radius * std::cos(angle), radius * std::sin(angle), z + FLOOR_HEIGHT}, 0.3f, oak, 10);
    }
}

// Stacks the floors, then works upwards from their top at z = 36.8: gallery, railing, lantern
// room, dome and ball. Parts overlap slightly where they meet, so no slit opens between them.
void Tower(Model& m) {
    m.Cylinder({0, 0, -1.5f}, Radius(0) + 1, 1.6f, white, {.sides = 48});
    for (int floor = 0; floor < FLOORS; floor++) Shelf(m, floor);
    const float top = FLOOR_HEIGHT * FLOORS, radius = Radius(top);
    // The door's plane lies at y = -7, which is 0.6 inside the foot of the tower, so the frame
    // grows out of the round wall.
    m.Within(Moved({0, -Radius(0) + 0.6f, 0}), [&] { m.Door({{-3, 0, 0}, {3, 0, 0}, 5}, 2.6f, 4.0f, red, white); });
    m.Cylinder({0, 0, top}, radius + 1.4f, 0.7f, white, {.sides = 48});
    // Posts start 0.1 inside the gallery floor and end at top + 2.3, within the height of the rail
    // added below.
    for (int i = 0; i < 16; i++) {
        const float angle = tau / 16 * float(i);
        const Vec3 post{(radius + 1.1f) * std::cos(angle), (radius + 1.1f) * std::sin(angle), top + 0.6f};
        m.Beam(post, post + Vec3{0, 0, 1.7f}, 0.12f, dark, 6);
    }
    m.Cylinder({0, 0, top + 2.2f}, radius + 1.15f, 0.22f, dark, {.sides = 40, .open = true});
    m.Cylinder({0, 0, top + 0.6f}, radius - 2, 4.6f, glass, {.sides = 12, .faceted = true});
    // Twelve bars for the twelve flat panes, set 0.05 outside the glass so that they stand out
    // from it.
    for (int i = 0; i < 12; i++) {
        const float angle = tau / 12 * float(i);
        const Vec3 bar{(radius - 1.95f) * std::cos(angle), (radius - 1.95f) * std::sin(angle), top + 0.6f};
        m.Beam(bar, bar + Vec3{0, 0, 4.6f}, 0.16f, dark, 6);
    }
    m.Dome({0, 0, top + 5.2f}, radius - 1.2f, 3.2f, red, {.sides = 32});
    m.Ball({0, 0, top + 8.9f}, 0.7f, gold);
}

void Rock(Model& m) {
    Random chance(8);
    for (int i = 0; i < 26; i++) {
        // Stones shrink away from the middle: at x = 17 the factor is about 0.35, at x = 0 it is
        // 1. It stays positive because x never reaches 26.
        const float x = chance.Between(-17, 17), size = chance.Between(2.5f, 5.5f) * (1 - std::fabs(x) / 26);
        m.Within(Turned(chance.Between(0, 90), {x, 0, 0}), [&] {
            const Paint paint = Lerp(rock, dark, chance.Next() * 0.4f);
            m.Ball({x, chance.Between(-3, 4), -1.5f}, size, paint, 0.75f);
        });
    }
    // A flat top for the tower to stand on, wider than the tower's foot of 8.6.
    m.Cylinder({0, 0, 0}, 9.5f, 2.2f, {0x8D92A8}, {.sides = 30});
}

// --- objects that come out of books

void Book(Model& m) {
    for (const float side : {-1.0f, 1.0f}) {
        m.Prism({{0, -5}, {side * 8.2f, -5.2f}, {side * 8.2f, 5.2f}, {0, 5}}, -0.7f, 0.5f, red);
        // Sheets start 0.35 apart but are 0.33 thick, and each is 0.15 narrower than the one
        // below, so the edge of the block shows as fine steps.
        for (int i = 0; i < 5; i++) {
            const float up = 0.35f * float(i);
            m.Prism({{0, -4.7f},
                     {side * (7.8f - 0.15f * float(i)), -4.8f},
                     {side * (7.8f - 0.15f * float(i)), 4.8f},
                     {0, 4.7f}},
                    -0.2f + up, 0.33f, i % 2 ? cream : white);
        }
        // The top sheet ends at z = 1.53 and the printed lines at 1.56, so they just rise out of
        // the page. The two x values mirror each other: 1.3 to 6.7 and -6.7 to -1.3.
        for (int line = 0; line < 6; line++)
            m.Box({side > 0 ? 1.3f : -6.7f, -3.7f + 1.3f * float(line), 1.5f, 5.4f, 0.28f, 0.06f}, {0xA79C8C}, 0);
    }
}

void Whale(Model& m) {
    constexpr Paint skin{0x4F86B8}, belly{0xDCE9F2};
    // A lathe turns its outline around z. This frame sends local z to x, so the pairs read as
    // radius and place along the body, from the tail at -10 to the head at 8.8.
    m.Within({{0, 0, 0}, {0, 0, 1}, {0, 1, 0}, {1, 0, 0}}, [&] {  // lies along x
        m.Lathe(
            {0, 0, 0},
            {{0.1f, -10}, {0.9f, -8}, {2.6f, -4.5f}, {4.3f, 0}, {4.6f, 3.5f}, {3.6f, 6.6f}, {1.6f, 8.3f}, {0.1f, 8.8f}},
            skin, {.sides = 40});
    });
    m.Within(Moved({1.2f, -0.8f, -1.5f}), [&] { m.Ball({1.5f, 0, 0}, 4.2f, belly, 0.62f); });
    m.Within({{-9.4f, 0, 0.4f}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1}}, [&] {
        m.Profile({{0, -0.4f}, {-1.6f, 4.6f}, {-4.2f, 5.4f}, {-2.6f, 2.0f}, {-5.4f, 0.6f}, {-3.2f, -0.8f}}, -0.5f, 1,
                  skin);
    });
    m.Ball({5.8f, -3.0f, 0.4f}, 0.46f, dark);
    m.Ball({5.95f, -3.3f, 0.6f}, 0.15f, white);
    m.Beam({2.2f, -3.6f, -1.8f}, {-0.8f, -6.0f, -3.4f}, 0.9f, skin, 14, 0.3f);
}

// The two hull sheets leave a gap of 0.4 around y = 0 for the sail. The rear sheet is 0.2 higher
// in the middle, so its cream edge shows above the front one. The cream half sail lies in front of
// the white one and reads as a fold.
void PaperShip(Model& m) {
    m.Profile({{-8, 3}, {-4.6f, -1.2f}, {4.6f, -1.2f}, {8, 3}, {3, 1.6f}, {-3, 1.6f}}, -1.4f, 1.2f, white);
    m.Profile({{-8, 3}, {-4.6f, -1.2f}, {4.6f, -1.2f}, {8, 3}, {3, 1.8f}, {-3, 1.8f}}, 0.2f, 1.2f, cream);
    m.Profile({{-3.6f, 1.5f}, {3.6f, 1.5f}, {0, 8.4f}}, -0.4f, 0.8f, white);
    m.Profile({{0, 1.5f}, {3.6f, 1.5f}, {0, 8.4f}}, -0.7f, 0.4f, cream);
    m.Profile({{0, 8.2f}, {3.4f, 9.2f}, {0, 10.4f}}, -0.1f, 0.2f, red);
}

void Dragon(Model& m) {
    constexpr Paint green{0x4E9C7E}, spike{0xF0B850};
    // Draws half a ring standing on z = 0, from x - size to x + size. The humps below use that:
    // the first ends at -6.5 + 1.6 = -4.9, where the second starts.
    const auto hump = [&](float x, float size) {
        constexpr int steps = 12;
        const auto at = [&](float t) {
            return Vec3{x - size * std::cos(t * tau / 2), 0, size * 1.15f * std::sin(t * tau / 2)};
        };
        m.Ball(at(0), size * 0.42f, green);
        for (int i = 0; i < steps; i++) {
            const float from = float(i) / steps, to = float(i + 1) / steps;
            m.Beam(at(from), at(to), size * 0.42f, green, 18);
            // Balls of the beam's own radius fill the notches between the straight pieces. The
            // loop adds one at the far end of a piece, so the first needs the extra ball above.
            m.Ball(at(to), size * 0.42f, green);
            // True for i = 1, 4, 7 and 10, so spikes stand at steps 2, 5, 8 and 11 of 12 and keep
            // clear of both feet. They start at 0.36 of the size, inside the body's 0.42.
            if (i % 3 == 1) {
                const Vec3 out = Unit(at(to) - Vec3{x, 0, 0});
                m.Beam(at(to) + out * (size * 0.36f), at(to) + out * (size * 0.85f), size * 0.2f, spike, 10, 0.05f);
            }
        }
    };
    hump(-6.5f, 1.6f);
    hump(-2.4f, 2.5f);
    m.Beam({2.4f, 0, -1}, {4.6f, 0, 6.5f}, 1.4f, green, 20, 1.1f);
    m.Ball({5.2f, 0, 7.3f}, 1.8f, green, 0.9f);
    m.Ball({7.2f, -0.2f, 6.8f}, 1.25f, green, 0.85f);
    for (const float y : {-0.7f, 0.7f}) m.Beam({4.4f, y, 8.6f}, {3.2f, y, 10.4f}, 0.34f, spike, 10, 0.06f);
    m.Ball({5.9f, -1.5f, 8}, 0.42f, white);
    m.Ball({6.05f, -1.8f, 8}, 0.2f, dark);
    m.Ball({8.2f, -0.8f, 7.3f}, 0.16f, dark);
}

// A small boat with a lantern and a reader.
void Reader(Model& m) {
    m.Loft({{-5.5f, -1.6f, -1.6f}, {4.5f, -1.6f, -1.6f}, {4.5f, 1.6f, -1.6f}, {-5.5f, 1.6f, -1.6f}},
           {{-7.5f, -2.6f, 1.2f}, {7.4f, -2.2f, 1.7f}, {7.4f, 2.2f, 1.7f}, {-7.5f, 2.6f, 1.2f}}, oak);
    m.Box({-7.2f, -2.7f, 1.0f, 14.2f, 0.5f, 0.5f}, white, 0.1f);
    m.Lathe({-1.2f, 0, 0.6f}, {{1.7f, 0}, {1.8f, 1.4f}, {1.1f, 3.6f}, {0.7f, 4.2f}}, {0xE2A648}, {.sides = 24});
    m.Ball({-0.9f, -0.2f, 5.4f}, 1.35f, {0xF0C7A2});
    m.Dome({-0.9f, -0.2f, 5.7f}, 1.5f, 1.3f, navy, {.sides = 24});
    m.Ball({-0.9f, -0.2f, 7.1f}, 0.4f, red);
    m.Beam({-0.9f, -1.2f, 3.4f}, {1.5f, -1.4f, 2.9f}, 0.42f, {0xE2A648}, 12);
    // Two thin pages share a foot at x = 1.7 to 1.9 and lean 1.5 to either side, which makes an
    // open book seen from its end.
    for (const float side : {-1.0f, 1.0f})
        m.Loft({{1.7f, -1.2f, 2.5f}, {1.9f, -1.2f, 2.5f}, {1.9f, 0.9f, 2.5f}, {1.7f, 0.9f, 2.5f}},
               {{1.7f + side * 1.5f, -1.2f, 4.3f},
                {1.9f + side * 1.5f, -1.2f, 4.3f},
                {1.9f + side * 1.5f, 0.9f, 4.3f},
                {1.7f + side * 1.5f, 0.9f, 4.3f}},
               side < 0 ? white : red);
    m.Beam({5.2f, 0, 1.5f}, {5.2f, 0, 7.6f}, 0.2f, dark, 8);
    m.Ball({5.2f, -0.1f, 8.1f}, 0.85f, lamp);
}

void Sea(Model& m) {
    const auto height = [](float x, float y) {
        // The noise shifts the phase of the sine, so the wave lines bend instead of running
        // straight across. The second factor makes some stretches calmer than others.
        const float warp = 5 * Noise(x / 12 + 4, y / 26) + Noise(x / 4, 6);
        return 0.55f * std::sin(0.9f * y + warp) * (0.5f + 0.8f * Noise(x / 8 + 1, y / 7));
    };
    m.Terrain({-36.2f, 0, 72.4f, 26}, 0.35f, height, [](Vec3 p) {
        const Paint water = Lerp(Paint{0x16304F}, Paint{0x2F6480}, Smoothstep(-0.45f, 0.6f, p.z));
        // Foam starts at 0.58, near the top of the range: with noise at 1 a crest reaches 0.55 *
        // 1.3, about 0.72, so just the highest crests turn pale.
        return Lerp(water, Paint{0xD4EBEF}, 0.6f * Smoothstep(0.58f, 0.8f, p.z));
    });
}

void Gull(Model& m, float lift) { BuildGull(m, lift, {white, cream, gold}); }

}  // namespace

// The tower and the reader, the two models with lamp paints, are handed over as view and builder.
// The other models are rendered here and just their day picture is kept.
void DrawFilm(FilmArt& art) {
    art.AddBackground(
        "sky",
        PaintSky(16, 512, {{0, 0x0B1330}, {0.3f, 0x16295A}, {0.48f, 0x2C5578}, {0.56f, 0x4F8490}, {1, 0x4F8490}}));
    art.AddObject("tower", {.size = {220, 520}, .origin = {0, -215}, .tilt = 10}, Tower);
    art.AddObject("rock", art.RenderObject({.size = {400, 140}, .origin = {0, 0}, .tilt = 14}, Rock).day);
    art.AddObject("book", art.RenderObject({.size = {180, 80}, .tilt = 32}, Book).day);
    art.AddObject("whale", art.RenderObject({.size = {310, 130}, .tilt = 8}, Whale).day);
    art.AddObject("ship",
                  art.RenderObject({.size = {180, 140}, .origin = {0, -40}, .turn = -10, .tilt = 8}, PaperShip).day);
    art.AddObject("dragon", art.RenderObject({.size = {230, 140}, .origin = {-4, -40}, .tilt = 8}, Dragon).day);
    art.AddObject("reader", {.size = {170, 130}, .origin = {0, -35}, .turn = 12, .tilt = 10}, Reader);
    // Both gull pictures use the same view and differ in the lift value alone, so they line up
    // when one replaces the other.
    art.AddObject("gull_up",
                  art.RenderObject({.size = {90, 80}, .turn = -25, .tilt = 25}, [](Model& m) { Gull(m, 1); }).day);
    art.AddObject("gull_down",
                  art.RenderObject({.size = {90, 80}, .turn = -25, .tilt = 25}, [](Model& m) { Gull(m, -0.5f); }).day);
    art.AddBackground("sea", art.RenderBackground({.size = {720, 150}, .origin = {0, -60}, .tilt = 26}, Sea).day);
}
