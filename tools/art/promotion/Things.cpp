#include "tools/art/promotion/Things.h"

namespace {

constexpr Paint ink{0x2B3A5C}, cream{0xFFF1D2}, brass{0xF2B632};

void Facing(Model& m, float turn, float tilt, const std::function<void()>& build) {
    m.Within(FacingCamera(turn, tilt), build);
}

// Builds an object around its own origin, then moves it.
void PutAt(Model& m, Vec3 place, float size, float lean, const std::function<void()>& build) {
    const Frame leaning = Leaning(lean);
    m.Within({place, leaning.x * size, leaning.y * size, leaning.z * size}, build);
}

// A row of balls whose size and position follow a line: tails, stems, smoke.
template <class Place>
void Chain(Model& m, int count, Paint paint, float radius, float endRadius, Place place) {
    for (int i = 0; i < count; i++) {
        const float t = static_cast<float>(i) / static_cast<float>(count - 1);
        m.Ball(place(t), radius + (endRadius - radius) * t, paint);
    }
}

void Flower(Model& m, Vec3 at, float size, Paint petal, Paint heart) {
    PutAt(m, at, size, 0, [&] {
        for (int i = 0; i < 7; i++) {
            const float angle = static_cast<float>(i) / 7 * tau;
            m.Ball({1.05f * std::cos(angle), -0.1f, 1.05f * std::sin(angle)}, 0.72f, petal);
        }
        m.Ball({0, -0.55f, 0}, 0.78f, heart);
    });
}

void Leaf(Model& m, Vec3 at, float degrees, float size, Paint green) {
    Model::Outline leaf;
    for (int i = 0; i <= 8; i++) {
        const float t = static_cast<float>(i) / 8;
        leaf.push_back({t * 2.4f, -0.62f * std::sin(t * tau / 2)});
    }
    for (int i = 7; i > 0; i--) {
        const float t = static_cast<float>(i) / 8;
        leaf.push_back({t * 2.4f, 0.62f * std::sin(t * tau / 2)});
    }
    PutAt(m, at, size, 0, [&] { Shape(m, Placed(leaf, degrees), green, green, 0.35f, 0.1f); });
}

}  // namespace

// --- Lantern Post: a glowing letter

void LanternPost(Model& m) {
    Facing(m, 16, 8, [&] {
        constexpr Paint paper = Lamp(0xFFC45E), flap = Lamp(0xFFEDB8), seam{0xE8863C}, lacquer{0x9C3F30};
        Model::Outline belly;  // wide in the middle, like a paper lantern
        for (const float side : {1.0f, -1.0f}) {
            for (int i = 0; i <= 14; i++) {
                const float t = static_cast<float>(i) / 7 - 1;
                belly.push_back({side * (2.7f + 1.35f * std::sqrt(1 - 0.95f * t * t)), side * t * 3.1f - 0.4f});
            }
        }
        m.Within(Moved({0, 1.3f, 0}), [&] { Shape(m, belly, paper, paper, 2.7f, 0.9f); });
        m.Within(Moved({0, -1.3f, 0}), [&] {
            for (const float z : {-3.0f, -2.1f, -1.2f, -0.3f, 0.6f, 1.5f}) {  // hoops
                const float t = (z + 0.4f) / 3.1f, half = 2.5f + 1.35f * std::sqrt(1 - 0.95f * t * t);
                Shape(m, RoundedRectangle(2 * half - 0.9f, 0.13f, 0.05f, {0, z}), seam, seam, 0.1f, 0.02f);
            }
            Shape(m, {{-3.25f, 2.3f}, {-3.5f, 1.3f}, {0, -1.75f}, {3.5f, 1.3f}, {3.25f, 2.3f}}, seam, seam, 0.25f,
                  0.05f);
            Shape(m, {{-3.0f, 2.3f}, {-3.1f, 1.45f}, {0, -1.25f}, {3.1f, 1.45f}, {3.0f, 2.3f}}, flap, seam, 0.45f,
                  0.1f);
            Shape(m, Circle(1.15f, 40, {0, -0.85f}), red, {0xC23A2E}, 0.85f, 0.25f);
            Shape(m, StarShape(5, 0.62f, 0.28f, {0, -0.85f}), {0xFFB59A}, {0xFFB59A}, 0.95f, 0.05f);
        });
        for (const float z : {-4.05f, 2.45f}) m.Box({-2.7f, -1.5f, z, 5.4f, 3.0f, 0.7f}, lacquer, 0.25f);
        Chain(m, 26, brass, 0.24f, 0.24f,
              [](float t) { return Vec3{0.7f * std::cos(t * tau), 0, 3.75f + 0.7f * std::sin(t * tau)}; });
        for (const float x : {-1.8f, 0.0f, 1.8f}) {
            m.Beam({x, 0, -4.0f}, {x, 0, -4.5f}, 0.12f, brass);
            m.Lathe({x, 0, -5.5f}, {{0.42f, 0}, {0.36f, 0.6f}, {0.14f, 1.1f}}, red, {.sides = 12});
        }
    });
}

void SmallLantern(Model& m) {
    Facing(m, 0, 6, [&] {
        m.Lathe({0, 0, -3.4f}, {{1.9f, 0}, {3.3f, 1.4f}, {3.8f, 3.2f}, {3.3f, 5.0f}, {1.9f, 6.4f}}, Lamp(0xFFC163),
                {.sides = 32, .stripe = Lamp(0xFFD58A), .stripes = 8});
        m.Cylinder({0, 0, -3.9f}, 2.0f, 0.6f, {0x9C3F30});
        m.Cylinder({0, 0, 2.9f}, 2.0f, 0.6f, {0x9C3F30});
    });
}

// --- Tidewater Tram: a tram with folded wheels and a sail on its roof

void TidewaterTram(Model& m) {
    Facing(m, 24, 12, [&] {
        constexpr Paint yellow{0xFFC42E};
        const Block body = m.Box({-4.6f, -1.5f, -3.7f, 9.2f, 3.0f, 3.5f}, yellow, 0.45f);
        m.Box({-4.7f, -1.6f, -3.1f, 9.4f, 3.2f, 0.4f}, white, 0.1f);
        m.Box({-4.0f, -1.35f, -4.3f, 8.0f, 2.7f, 0.8f}, {0x9C4A34}, 0.3f);
        m.Box({-4.3f, -1.35f, -0.35f, 8.6f, 2.7f, 0.55f}, {0xE8573C}, 0.25f);
        m.Windows(
            body.Right().Band(1.05f, 3.0f).Span(0.5f, 8.7f),
            {.columns = 4, .width = 1.5f, .height = 1.45f, .frame = white, .glass = Glass(0x5FB3C8), .sill = false});
        m.Windows(
            body.Left().Band(1.05f, 3.0f),
            {.columns = 1, .width = 1.7f, .height = 1.45f, .frame = white, .glass = Glass(0x5FB3C8), .sill = false});
        m.Within(Moved({-4.6f, 0, -2.9f}), [&] { m.Ball({0, 0, 0}, 0.42f, Lamp(0xFFF2B8)); });
        m.Beam({-0.3f, 0, 0}, {-0.3f, 0, 5.3f}, 0.17f, {0x8A5A30}, 10);
        // Two sails filled by the wind.
        const auto sail = [&](Vec2 tack, Vec2 clew, Vec2 head, float belly, Paint first, Paint second) {
            constexpr int ROWS = 10;
            for (int i = 0; i < ROWS; i++) {
                const auto ring = [&](float t) {
                    std::vector<Vec3> row;
                    for (int k = 0; k <= 8; k++) {
                        const float u = static_cast<float>(k) / 8;
                        const float x = tack.x + (head.x - tack.x) * t + (clew.x - tack.x) * (1 - t) * u;
                        const float z = tack.y + (head.y - tack.y) * t + (clew.y - tack.y) * (1 - t) * u;
                        row.push_back({x, -belly * std::sin(u * tau / 2) * std::sin((0.15f + 0.85f * t) * tau / 2), z});
                    }
                    for (int k = 8; k >= 0; k--) row.push_back(row[static_cast<size_t>(k)] + Vec3{0, 0.12f, 0});
                    return row;
                };
                const float t = static_cast<float>(i) / ROWS;
                m.Loft(ring(t), ring(t + 1.0f / ROWS), i / 2 % 2 ? second : first);
            }
        };
        sail({0.1f, 0.55f}, {4.7f, 0.75f}, {-0.1f, 5.1f}, 1.1f, white, {0xF2694B});
        sail({-0.7f, 0.75f}, {-4.3f, 0.65f}, {-0.45f, 4.4f}, 0.7f, white, white);
        Shape(m, {{-0.3f, 5.2f}, {-0.3f, 4.6f}, {-1.7f, 4.9f}}, {0xE8573C}, {0xE8573C}, 0.12f, 0.02f);
    });
}

void QuayHouse(Model& m) {
    Facing(m, 24, 12, [&] {
        const Block house = m.Box({-2.6f, -1.8f, -4.4f, 5.2f, 3.6f, 5.6f}, white, 0.1f);
        m.GableRoof(house, 2.6f, {0xE8735A}, white, Axis::Y);
        m.Windows(house.Right(), {.columns = 2, .rows = 2, .width = 1.0f, .height = 1.3f, .glass = Lamp(0xFFDB8A)});
    });
}

// --- The Clock Garden

void ClockGarden(Model& m) {
    Facing(m, 16, 10, [&] {
        constexpr Paint stem{0x3F9A4E}, bright{0x63BF5C};
        m.Within(Moved({0, 0, -1.5f}), [&] {
            Shape(m, Circle(3.45f, 72), brass, {0xC98A1E}, 1.5f, 0.5f);
            Shape(m, Circle(2.75f, 64), cream, cream, 1.62f, 0.04f);
            for (int i = 0; i < 12; i++) {
                const float angle = static_cast<float>(i) / 12 * tau;
                const Vec2 at{2.3f * std::cos(angle), 2.3f * std::sin(angle)};
                Shape(m, Circle(i % 3 ? 0.13f : 0.24f, 16, at), ink, ink, 1.75f, 0.03f);
            }
            Shape(m, Placed(RoundedRectangle(0.36f, 1.7f, 0.15f, {0, 0.7f}), 52), ink, ink, 1.85f, 0.05f);
            Shape(m, Placed(RoundedRectangle(0.28f, 2.3f, 0.12f, {0, 1.0f}), -28), ink, ink, 1.95f, 0.05f);
            Shape(m, Circle(0.34f, 24), red, red, 2.1f, 0.1f);
        });
        Chain(m, 8, stem, 0.26f, 0.22f, [](float t) { return Vec3{0.15f * std::sin(t * 3), 0, 1.3f + t * 1.6f}; });
        Leaf(m, {0.1f, -0.1f, 1.9f}, 24, 1.05f, bright);
        Leaf(m, {0, -0.1f, 1.75f}, 160, 1.0f, bright);
        Flower(m, {0.1f, -0.1f, 3.3f}, 0.98f, {0xFF7FA6}, {0xFFD34A});
    });
}

void Tulip(Model& m) {
    Facing(m, 0, 10, [&] {
        Chain(m, 10, {0x3F9A4E}, 0.3f, 0.24f, [](float t) { return Vec3{0.3f * std::sin(t * 3), 0, -5 + t * 5.6f}; });
        Leaf(m, {0, 0, -4.2f}, 58, 1.5f, {0x63BF5C});
        Leaf(m, {0, 0, -4.2f}, 128, 1.3f, {0x63BF5C});
        Flower(m, {0.1f, 0, 2.0f}, 1.5f, white, {0xFFD34A});
    });
}

// --- Nine Cats of Harrow Quay

void SittingCat(Model& m) {
    constexpr Paint fur{0x343A5E}, light{0xFFF1D2};
    Facing(m, -10, 6, [&] {
        m.Lathe({0, 0, -5}, {{1.6f, 0}, {2.25f, 0.6f}, {2.3f, 1.7f}, {1.85f, 3.4f}, {1.25f, 5.0f}, {0.7f, 5.8f}}, fur,
                {.sides = 40});
        const Vec3 head{-0.25f, -0.5f, 1.9f};
        m.Ball(head, 1.75f, fur, 0.86f);
        for (const float side : {-1.0f, 1.0f}) {
            m.Cone(head + Vec3{side * 1.05f, 0, 0.85f}, 0.72f, 1.5f, fur, {.sides = 16});
            m.Ball(head + Vec3{side * 0.66f, -1.42f, 0.15f}, 0.33f, Lamp(0xFFDC5E));
            m.Ball({side * 0.75f - 0.1f, -1.7f, -4.75f}, 0.55f, fur, 0.8f);
        }
        m.Ball(head + Vec3{0, -1.7f, -0.32f}, 0.16f, {0xFF9AA6});
        m.Ball({-0.15f, -1.25f, -0.9f}, 0.85f, light, 1.2f);
        Chain(m, 22, fur, 0.42f, 0.34f, [](float t) {
            return Vec3{1.9f + 1.7f * std::sin(t * 2.6f), 0.2f, -4.4f + t * 4.4f - 0.5f * std::sin(t * 5)};
        });
    });
}

void NineCats(Model& m) {
    m.Within(Moved(FacingCamera().z * 1.55f), [&] { m.Within(Resized(0.72f), [&] { SittingCat(m); }); });
    Facing(m, 24, 12, [&] {
        m.Box({-1.9f, -1.4f, -5.6f, 3.8f, 2.8f, 3.0f}, InCourses({0xC9624A}, 0.55f), 0.06f);
        m.Box({-2.3f, -1.8f, -2.75f, 4.6f, 3.6f, 0.65f}, {0xF0D9BA}, 0.12f);
    });
}

// --- Paper Express: a train that comes out of a book

void OpenBook(Model& m) {
    Facing(m, 0, 26, [&] {
        for (const float side : {-1.0f, 1.0f}) {
            // Pages rise from the fold and sink to the edge.
            const auto sheet = [&](float lift, float reach, float rim) {
                std::vector<Vec3> ring;
                for (int i = 0; i <= 12; i++) {
                    const float t = static_cast<float>(i) / 12;
                    ring.push_back({side * t * reach, -rim, lift + 0.95f * std::sin(std::pow(t, 0.6f) * tau / 2)});
                }
                for (int i = 12; i >= 0; i--)
                    ring.push_back({side * static_cast<float>(i) / 12 * reach, -rim, lift - 0.9f});
                if (side < 0) std::reverse(ring.begin(), ring.end());
                return ring;
            };
            std::vector<Vec3> near = sheet(-2.6f, 4.9f, 2.6f), far = near;
            for (Vec3& p : far) p.y = 2.6f;
            m.Loft(near, far, {0xFFF7E6});
            m.Box({side > 0 ? -0.1f : -5.2f, -2.9f, -3.75f, 5.3f, 5.8f, 0.35f}, {0x3C7DC4}, 0.1f);
        }
    });
}

void PaperExpress(Model& m) {
    m.Within(Moved(FacingCamera().z * -0.9f), [&] { OpenBook(m); });
    Facing(m, 26, 16, [&] {
        PutAt(m, {-0.2f, -0.4f, 0.1f}, 0.92f, -9, [&] {
            constexpr Paint body{0xE9503E}, dark{0x2F3D5E};
            m.Within(Frame{{0, 0, -0.2f}, {0, 0, 1}, {0, 1, 0}, {-1, 0, 0}}, [&] {
                m.Cylinder({0, 0, -1.2f}, 1.25f, 4.1f, body, {.sides = 36});
                m.Cylinder({0, 0, 2.7f}, 1.35f, 0.45f, dark, {.sides = 36});
                m.Cylinder({0, 0, 0.4f}, 1.32f, 0.3f, brass, {.sides = 36});
            });
            m.Box({0.7f, -1.45f, -1.6f, 2.6f, 2.9f, 3.5f}, body, 0.15f);
            m.Box({0.45f, -1.75f, 1.8f, 3.1f, 3.5f, 0.45f}, dark, 0.15f);
            m.Windows(
                Block{0.7f, -1.45f, -1.6f, 2.6f, 2.9f, 3.5f}.Right().Band(1.5f, 3.4f),
                {.columns = 1, .width = 1.3f, .height = 1.2f, .frame = brass, .glass = Lamp(0xFFE79A), .sill = false});
            m.Box({-3.3f, -1.2f, -1.9f, 6.6f, 2.4f, 0.5f}, dark, 0.1f);
            m.Lathe({-2.1f, 0, 0.8f}, {{0.4f, 0}, {0.42f, 1.0f}, {0.75f, 1.5f}, {0.75f, 1.75f}}, dark, {.sides = 24});
            m.Within(Moved({0, -1.3f, -1.8f}), [&] {
                for (const float x : {-2.2f, -0.5f, 2.0f}) {
                    Shape(m, Circle(x > 1 ? 1.05f : 0.8f, 32, {x, 0}), brass, dark, 0.4f, 0.12f);
                    Shape(m, Circle(0.3f, 16, {x, 0}), dark, dark, 0.5f, 0.05f);
                }
            });
        });
        for (const auto& [x, z, r] :
             {Vec3{-2.2f, 3.3f, 0.6f}, Vec3{-1.4f, 4.1f, 0.85f}, Vec3{-0.2f, 4.6f, 0.7f}, Vec3{0.9f, 4.5f, 0.5f}})
            m.Ball({x, 0.3f, z}, r, white);
    });
}

// --- Pocket Orchard

void PocketOrchard(Model& m) {
    Facing(m, 14, 8, [&] {
        constexpr Paint denim{0x3F6FB5}, hem{0x5B8BD0}, thread{0xFFC869}, leaves{0x6DBB4F}, bright{0x86CE60};
        m.Beam({0, 0.5f, -2}, {0, 0.5f, 1.8f}, 0.62f, {0x8A5A30}, 16, 0.42f);
        for (const auto& [at, r] : std::initializer_list<std::pair<Vec3, float>>{{{-1.9f, 0.5f, 1.9f}, 1.55f},
                                                                                 {{1.9f, 0.5f, 1.9f}, 1.6f},
                                                                                 {{0, 0.9f, 3.2f}, 1.75f},
                                                                                 {{-1.0f, 0, 3.0f}, 1.4f},
                                                                                 {{1.2f, 0, 3.0f}, 1.4f},
                                                                                 {{0, -0.3f, 1.9f}, 1.5f}})
            m.Ball(at, r, at.z > 2.5f ? bright : leaves);
        for (const Vec3& apple : {Vec3{-2.4f, -0.95f, 1.5f}, Vec3{-1.1f, -1.3f, 2.9f}, Vec3{0.2f, -1.8f, 1.75f},
                                  Vec3{1.5f, -1.25f, 3.1f}, Vec3{2.5f, -0.95f, 1.6f}})
            m.Ball(apple, 0.48f, red);
        m.Within(Moved({0, -0.3f, 0}), [&] {
            const Model::Outline pocket{{-3.7f, 0.2f}, {-3.55f, -3.5f}, {-3.1f, -4.1f}, {0, -5.2f},
                                        {3.1f, -4.1f}, {3.55f, -3.5f},  {3.7f, 0.2f}};
            Shape(m, pocket, denim, denim, 1.4f, 0.35f);
            Shape(m, RoundedRectangle(7.7f, 1.15f, 0.25f, {0, -0.3f}), hem, hem, 1.75f, 0.25f);
            const Model::Outline seam = Inset(pocket, 0.6f);
            for (size_t i = 0; i + 1 < seam.size(); i++) {
                const Vec2 from = seam[i], to = seam[i + 1];
                const float length = std::hypot(to.x - from.x, to.y - from.y);
                const int stitches = static_cast<int>(length / 0.55f);
                for (int k = 0; k < stitches; k++) {
                    const float a = (static_cast<float>(k) + 0.2f) / static_cast<float>(stitches),
                                b = a + 0.6f / static_cast<float>(stitches);
                    const auto place = [&](float t) {
                        return Vec3{from.x + (to.x - from.x) * t, -1.4f, from.y + (to.y - from.y) * t};
                    };
                    if (place(b).z < -0.95f) m.Beam(place(a), place(b), 0.1f, thread, 6);
                }
            }
            Shape(m, Circle(0.38f, 24, {0, -0.3f}), brass, brass, 1.95f, 0.12f);
        });
    });
}

// --- Lighthouse Library

void LighthouseLibrary(Model& m) {
    Facing(m, 30, 14, [&] {
        struct Volume {
            unsigned cover;
            float width, height, turn;
        };
        float z = -5.0f;
        for (const Volume& v : std::initializer_list<Volume>{{0xD9503F, 5.0f, 1.15f, 0},
                                                             {0x3E86C8, 4.5f, 1.0f, 9},
                                                             {0xF4B93E, 4.4f, 0.9f, -7},
                                                             {0x4FA76B, 3.9f, 1.1f, 5},
                                                             {0xFFF1D2, 3.7f, 0.8f, -10},
                                                             {0xB65FA8, 3.3f, 1.0f, 6}}) {
            m.Within(Turned(v.turn, {}), [&] {
                const float half = v.width / 2, board = 0.16f;
                const Paint cover{v.cover};
                m.Box({-half + 0.15f, -half * 0.8f + 0.1f, z, v.width - 0.3f, v.width * 0.8f - 0.2f, v.height},
                      InCourses({0xFFF6E0}, 0.2f), 0.02f);
                m.Box({-half, -half * 0.8f, z, v.width, v.width * 0.8f, board}, cover, 0.05f);
                m.Box({-half, -half * 0.8f, z + v.height - board, v.width, v.width * 0.8f, board}, cover, 0.05f);
                m.Box({-half, -half * 0.8f - 0.05f, z, v.width, 0.3f, v.height}, cover, 0.12f);
                for (const float x : {-half * 0.68f, half * 0.56f})
                    m.Box({x, -half * 0.8f - 0.1f, z + 0.12f, 0.24f, 0.2f, v.height - 0.24f}, brass, 0.03f);
            });
            z += v.height + 0.02f;
        }
        m.Cylinder({0, 0, z}, 1.75f, 0.35f, {0x2F4D72});
        m.Cylinder({0, 0, z + 0.35f}, 1.05f, 1.35f, Lamp(0xFFE88A));
        m.Columns({0, 0, z + 0.35f}, 1.15f, 1.35f, 0.09f, 8, {0x2F4D72});
        m.Cone({0, 0, z + 1.65f}, 1.6f, 1.3f, {0xD9503F}, {.sides = 32});
        m.Ball({0, 0, z + 2.95f}, 0.24f, brass);
    });
}

// --- Cloud Inn

void CloudInn(Model& m) {
    Facing(m, 26, -6, [&] {
        m.Within(Leaning(180), [&] {
            constexpr Paint wall{0xFFF1D2}, roof{0xE8604C}, beam{0x9A5B3B}, lit = Lamp(0xFFD36B);
            const Block house = m.Box({-2.4f, -2.2f, -1.6f, 4.8f, 4.4f, 3.7f}, wall, 0.08f);
            m.GableRoof(house, 2.7f, roof, wall, Axis::Y, 0.5f);
            m.Chimney({1.5f, 1.0f, 2.4f}, 2.2f, {0xB5563C});
            m.Windows(house.Right().Band(2.0f, 3.6f),
                      {.columns = 2, .width = 1.15f, .height = 1.25f, .frame = beam, .glass = lit, .sill = false});
            m.Windows(house.Left().Band(1.9f, 3.5f),
                      {.columns = 2, .width = 1.0f, .height = 1.2f, .frame = beam, .glass = lit, .sill = false});
            m.Door(house.Right().Band(0.35f, 2.0f), 1.1f, 1.6f, {0x3C8C84}, beam);
        });
        for (const auto& [at, r] : std::initializer_list<std::pair<Vec3, float>>{{{-3.3f, 0, 2.9f}, 1.3f},
                                                                                 {{-1.7f, 0, 3.7f}, 1.7f},
                                                                                 {{0.6f, 0.2f, 4.1f}, 1.9f},
                                                                                 {{2.7f, 0, 3.3f}, 1.5f},
                                                                                 {{3.9f, 0, 2.6f}, 0.95f},
                                                                                 {{-0.5f, -1.6f, 3.1f}, 1.3f},
                                                                                 {{1.6f, -1.5f, 3.0f}, 1.2f},
                                                                                 {{-2.2f, -1.3f, 2.8f}, 1.1f}})
            m.Ball(at, r, white);
    });
}
