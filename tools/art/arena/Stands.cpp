#include "tools/art/arena/Arena.h"

using namespace Arena;

Vec3 Arena::PlaceAt(float radius, float degrees, float height) {
    const float angle = (0.625f - degrees / 360) * tau;
    return MIDDLE + Vec3{radius * std::cos(angle), radius * std::sin(angle), height};
}

int Arena::SeatAt(float degrees) {
    constexpr std::array<int, 4> around{1, 2, 0, 3};
    const float part = (degrees - BEGIN_DEGREES) / (END_DEGREES - BEGIN_DEGREES) * around.size();
    return around[static_cast<size_t>(std::clamp(part, 0.0f, 3.9f))];
}

void Arena::AddHaze(Picture& picture) {
    constexpr float HAZE = 0.2f;
    picture.Tint({1, 0.93f, 0.88f, 1});  // evening light, like the square
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) {
            Pixel& pixel = picture.At(x, y);
            pixel = pixel * (1 - HAZE) + Colour(0xE3B394) * (pixel.a * HAZE);
        }
    }
}

namespace {

constexpr float OUTER_RADIUS = FIRST_ROW_RADIUS + ROWS * ROW_DEPTH + 0.8f;
constexpr std::array<unsigned, 4> COLOURS{0xF0523F, 0x3D8BFF, 0x35B56A, 0xFFB62E};

// A part of a ring.
void Sector(Model& m, float inner, float outer, float from, float to, float z, float height, Paint paint) {
    const Vec3 corners[] = {PlaceAt(inner, from), PlaceAt(inner, to), PlaceAt(outer, to), PlaceAt(outer, from)};
    Model::Outline outline;
    for (const Vec3& corner : corners) outline.push_back({corner.x, corner.y});
    float area = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        area += a.x * b.y - b.x * a.y;
    }
    if (area < 0) std::reverse(outline.begin(), outline.end());
    m.Prism(outline, z, height, paint);
}

void Seats(Model& m, float begin, float finish) {
    constexpr float STEP_DEGREES = 4;
    for (float at = begin; at < finish - 0.1f; at += STEP_DEGREES) {
        const float to = at + STEP_DEGREES + 0.05f;
        const Paint band{COLOURS[size_t(SeatAt(at + STEP_DEGREES / 2))]};
        // Low enough to hide nothing of the spectators, who are drawn later.
        Sector(m, FIRST_ROW_RADIUS - 0.9f, FIRST_ROW_RADIUS - 0.4f, at, to, 0, FIRST_ROW_HEIGHT, {0xF3E7D2});
        Sector(m, FIRST_ROW_RADIUS - 1.0f, FIRST_ROW_RADIUS - 0.3f, at, to, FIRST_ROW_HEIGHT - 0.9f, 1.0f, band);
        for (int row = 0; row < ROWS; ++row) {
            const float inner = FIRST_ROW_RADIUS - 0.4f + ROW_DEPTH * static_cast<float>(row);
            Sector(m, inner, OUTER_RADIUS, at, to, 0, FIRST_ROW_HEIGHT + ROW_RISE * static_cast<float>(row),
                   {row % 2 == 0 ? 0xD9C3A2U : 0xCDB491U});
        }
        Sector(m, OUTER_RADIUS, OUTER_RADIUS + 0.7f, at, to, 0, FIRST_ROW_HEIGHT + ROW_RISE * ROWS + 1.2f, {0xE9D9BE});
        Sector(m, OUTER_RADIUS - 0.15f, OUTER_RADIUS + 0.85f, at, to, FIRST_ROW_HEIGHT + ROW_RISE * ROWS + 1.2f, 0.5f,
               band);
    }
}

// Pennants on poles along the upper edge, with bunting between them.
void Pennants(Model& m, float begin, float finish) {
    constexpr float POLE_HEIGHT = 7.5f;
    const float apart = (finish - begin) / std::round((finish - begin) / 16);
    const float top = FIRST_ROW_HEIGHT + ROW_RISE * ROWS + 1.2f;
    constexpr unsigned flags[] = {0xF0523F, 0xFFB62E, 0x35B56A, 0x3D8BFF};
    for (float at = begin; at <= finish + 0.1f; at += apart) {
        const Vec3 foot = PlaceAt(OUTER_RADIUS + 0.3f, at, top);
        m.Beam(foot, foot + Vec3{0, 0, POLE_HEIGHT}, 0.22f, {0xF3E7D2}, 8);
        m.Ball(foot + Vec3{0, 0, POLE_HEIGHT}, 0.42f, Metal(0xFFCB3D));
        const Vec3 right{0.7071f, -0.7071f, 0};
        const Vec3 cloth = foot + Vec3{0, 0, POLE_HEIGHT - 0.5f};
        const Paint colour{COLOURS[size_t(SeatAt(at))]};
        const auto edge = [&](float u) {
            const float high = 2.9f * (1 - u) + 0.15f, wave = 0.35f * std::sin(u * 6);
            const Vec3 middle = cloth + right * (u * 5.2f) + Vec3{0, 0, -1.45f + wave};
            const Vec3 thick{0.08f, 0.08f, 0};
            return std::vector<Vec3>{middle + Vec3{0, 0, high / 2}, middle - Vec3{0, 0, high / 2},
                                     middle - Vec3{0, 0, high / 2} + thick, middle + Vec3{0, 0, high / 2} + thick};
        };
        for (int i = 0; i < 8; ++i)
            m.Loft(edge(static_cast<float>(i) / 8), edge(static_cast<float>(i + 1) / 8), colour);
        if (at + apart > finish + 0.1f) break;
        const Vec3 from = foot + Vec3{0, 0, POLE_HEIGHT - 3.6f},
                   to = PlaceAt(OUTER_RADIUS + 0.3f, at + apart, top + POLE_HEIGHT - 3.6f);
        constexpr int ON_A_STRING = 9;
        const auto along = [&](float t) { return from + (to - from) * t - Vec3{0, 0, 4 * 1.7f * t * (1 - t)}; };
        for (int i = 0; i < ON_A_STRING; ++i) {
            const float t = static_cast<float>(i) / ON_A_STRING, u = static_cast<float>(i + 1) / ON_A_STRING;
            m.Beam(along(t), along(u), 0.07f, {0x6B5A4A}, 5);
            const Vec3 a = along(t + 0.012f), b = along(u - 0.012f), tip = along((t + u) / 2) - Vec3{0, 0, 1.3f};
            const Vec3 thick{0.06f, 0.06f, 0};
            m.Loft({a, b, tip}, {a + thick, b + thick, tip + thick}, {flags[i % 4]});
        }
    }
}

Picture Stands(float begin, float finish, const View& view) {
    Model m;
    Seats(m, begin, finish);
    Pennants(m, begin, finish);
    Picture picture = Render(m, view).day;
    AddHaze(picture);
    return picture;
}

// The grass between the square and the stands.
Picture Lawn() {
    constexpr View view{
        .width = 1240, .height = 640, .middle = {620, 310}, .scale = 13, .samples = 3, .hasGround = false};
    Model m;
    m.Cylinder(MIDDLE + Vec3{0, 0, -0.6f}, FIRST_ROW_RADIUS - 0.1f, 0.6f, {0xB79E7C}, {.sides = 96});
    m.Cylinder(MIDDLE + Vec3{0, 0, -0.5f}, FIRST_ROW_RADIUS - 0.8f, 0.56f, {0x9DBB66}, {.sides = 96});
    for (int i = 0; i < 24; i += 2) {  // mown in strips
        const float from = static_cast<float>(i) * 15;
        for (float at = from; at < from + 14.9f; at += 5)
            Sector(m, 20, FIRST_ROW_RADIUS - 0.8f, at, at + 5.05f, 0.02f, 0.08f, {0x8FAF5C});
    }
    Picture picture = Render(m, view).day;
    picture.Tint({1, 0.93f, 0.88f, 1});
    return picture;
}

// The winner stands in the middle, the second on the left.
Picture Podium() {
    constexpr View view{
        .width = 720, .height = 300, .middle = {360, 200}, .scale = SCALE, .samples = 4, .hasGround = false};
    constexpr float WIDTH = 9.6f, DEPTH = 6.4f;
    constexpr std::array<float, 3> heights{4.2f, 6.2f, 2.8f};
    constexpr std::array<unsigned, 3> fronts{0xD5DCE8, 0xFFC93C, 0xE0935A};
    Model m;
    m.Within(Turned(-45, MIDDLE), [&] {
        for (size_t i = 0; i < heights.size(); ++i) {
            const float x = MIDDLE.x - WIDTH * 1.5f + WIDTH * static_cast<float>(i), y = MIDDLE.y - DEPTH / 2;
            m.Box({x, y, 0, WIDTH, DEPTH, heights[i]}, {0xDCCFB8}, 0.15f);
            m.Box({x + 0.5f, y - 0.12f, 0.35f, WIDTH - 1, 0.4f, heights[i] - 0.8f}, Metal(fronts[i]), 0.1f);
        }
    });
    return Render(m, view).day;
}

}  // namespace

void Arena::AddStands(Atlas& atlas) {
    constexpr View whole{
        .width = 2200, .height = 1000, .middle = {1040, 850}, .scale = SCALE, .samples = 3, .hasGround = false};
    atlas.Add("stands", Stands(BEGIN_DEGREES, END_DEGREES, whole));
    // Three blocks at each end, for the match itself.
    constexpr View left{
        .width = 720, .height = 860, .middle = {1040, 790}, .scale = SCALE, .samples = 3, .groundReach = 60};
    View right = left;
    right.middle.x = static_cast<float>(right.width) - left.middle.x;
    right.width += 120;  // its pennants point outwards
    atlas.Add("stands_left", Stands(BEGIN_DEGREES, BEGIN_DEGREES + 3 * BLOCK_DEGREES, left));
    atlas.Add("stands_right", Stands(END_DEGREES - 3 * BLOCK_DEGREES, END_DEGREES, right));
    atlas.Add("lawn", Lawn());
    atlas.Add("podium", Podium());
}
