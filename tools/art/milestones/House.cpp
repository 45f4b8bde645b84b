// The house with eight windows. One model unit is 20 screen units; (0, 0) is the centre of the dialog.
#include "tools/art/milestones/Milestones.h"

namespace {

constexpr Paint cream{0xFFF0D2}, trim{0xFFFDF7}, night{0x6C74B8}, roof{0x3F7FC4}, ridge{0x2F68A8}, brick{0xD0704C};
constexpr float HALF_WALL = 15.5f, FOOT = -20, EAVES = 17;

// Takes edges rather than sizes, so that neighbouring parts can share a number: a left of -7.6 and
// a right of -6.8 become a box 0.8 wide. Smaller y is nearer to the viewer, and `from` is the y at
// which the bar starts.
void Bar(Model& m, float left, float right, float foot, float top, Paint paint, float from = 0, float depth = 1.4f) {
    m.Box({left, from, foot, right - left, depth, top - foot}, paint, 0);
}

void Front(Model& m) {
    constexpr float LOWER_BOTTOM = -0.6f, LOWER_TOP = 7, UPPER_BOTTOM = 7.8f, UPPER_TOP = 15.4f;
    const Paint boards = InCourses(cream, 1.25f);
    Bar(m, -HALF_WALL, HALF_WALL, FOOT, LOWER_BOTTOM, boards);
    Bar(m, -HALF_WALL, HALF_WALL, LOWER_TOP, UPPER_BOTTOM, cream);
    Bar(m, -HALF_WALL, HALF_WALL, UPPER_TOP, EAVES, cream);
    // The gaps between the posts are the openings: the first runs from -14 to -7.6, so its centre
    // is -10.8.
    const float posts[][2] = {{-HALF_WALL, -14}, {-7.6f, -6.8f}, {-0.4f, 0.4f}, {6.8f, 7.6f}, {14, HALF_WALL}};
    for (const auto& [left, right] : posts) Bar(m, left, right, LOWER_BOTTOM, UPPER_TOP, cream);
    Bar(m, -HALF_WALL, HALF_WALL, LOWER_BOTTOM, UPPER_TOP, night, 1.4f, 0.2f);  // the dark rooms behind the windows
}

// A white frame, and a wide sill for the number of the prize.
void Window(Model& m, float x, float z) {
    constexpr float HALF_WIDTH = 3.2f, HALF_HEIGHT = 3.8f, THICK = 0.32f, SILL = 1.9f;
    Bar(m, x - HALF_WIDTH, x + HALF_WIDTH, z + HALF_HEIGHT - THICK, z + HALF_HEIGHT, trim, -0.35f);
    for (const float side : {-HALF_WIDTH, HALF_WIDTH - THICK})
        Bar(m, x + side, x + side + THICK, z - HALF_HEIGHT, z + HALF_HEIGHT, trim, -0.35f);
    // The frame has no lower bar; the sill closes it instead and is 0.1 wider on both sides.
    m.Box({x - HALF_WIDTH - 0.1f, -0.9f, z - HALF_HEIGHT, 2 * HALF_WIDTH + 0.2f, 2, SILL}, trim, 0.18f);
}

// Rows of rounded tiles, each overlapping the one below.
void Tiles(Model& m) {
    constexpr float ROW_HEIGHT = 0.82f, TILE_WIDTH = 1.32f;
    constexpr Paint shades[] = {{0x4A90D9}, {0x5A9CE2}, {0x3F82CB}};
    for (int row = 3; row >= 0; --row) {
        // `reach` is half the width of the roof at this height. It shrinks upwards because the
        // sides slant: 16.34 for row 0, 13.75 for row 3.
        const float z = EAVES + 0.25f + ROW_HEIGHT * static_cast<float>(row), reach = 16.6f - 1.05f * (z - EAVES);
        // Gives 24, 23, 22 and 21 tiles from the lowest row to the top one. The parity must
        // alternate: as rows are centred, it shifts each by half a tile against the next.
        const int count = static_cast<int>(reach / TILE_WIDTH) * 2 + row % 2;
        // Each row has its own plane, from y -2.16 at the top to -2.34 at the bottom. Tiles are
        // 1.6 high in rows of 0.82, so in a common plane they would run into each other.
        const Wall layer{{-1, -2.1f - 0.06f * static_cast<float>(4 - row), 0},
                         {1, -2.1f - 0.06f * static_cast<float>(4 - row), 0},
                         1};
        for (int i = 0; i < count; ++i) {
            const float x = (static_cast<float>(i) - static_cast<float>(count - 1) / 2) * TILE_WIDTH;
            // Looks random but is the same in each run. Row 0 begins 0, 2, 0, 1, 0, 1, 2 and
            // repeats after seven tiles; the other rows start elsewhere in this sequence.
            // Neighbours in a row never have the same shade.
            const Paint shade = shades[(i * 5 + row * 3) % 7 % 3];
            m.Plate(layer, RoundedRectangle(TILE_WIDTH - 0.06f, 1.6f, 0.6f, {x, z}), 0.25f, 0.08f, shade, ridge);
        }
    }
}

void Roof(Model& m) {
    constexpr float RIDGE_HEIGHT = 20.1f;
    const Wall near{{-1, -0.6f, 0}, {1, -0.6f, 0}, 1};
    // The chimney stands behind the roof plate, which hides its foot: it starts at 18.5, below the
    // ridge at 20.1.
    m.Box({6.3f, -0.1f, 18.5f, 3, 1.6f, 3.4f}, InCourses(brick, 0.6f), 0.1f);
    m.Box({5.9f, -0.4f, 21.7f, 3.8f, 2.2f, 0.75f}, trim, 0.12f);
    // The roof is a trapezoid that juts out 1.7 beyond the wall on both sides.
    m.Plate(near, {{-17.2f, EAVES - 0.6f}, {17.2f, EAVES - 0.6f}, {13.6f, RIDGE_HEIGHT}, {-13.6f, RIDGE_HEIGHT}}, 1.4f,
            0.1f, roof, ridge);
    Tiles(m);
    for (const float side : {-1.0f, 1.0f})
        m.Beam({side * 17.1f, -2.3f, EAVES - 0.5f}, {side * 13.5f, -2.3f, RIDGE_HEIGHT + 0.2f}, 0.42f, ridge, 12);
    m.Beam({-13.6f, -2.3f, RIDGE_HEIGHT + 0.2f}, {13.6f, -2.3f, RIDGE_HEIGHT + 0.2f}, 0.5f, ridge, 12);
    // The balls cover the corners where the ridge beam meets the slanting ones, so they must be
    // thicker than both.
    for (const float side : {-13.6f, 13.6f}) m.Ball({side, -2.3f, RIDGE_HEIGHT + 0.25f}, 0.62f, gold);
    m.Box({-17.5f, -2.9f, EAVES - 1.0f, 35, 2.6f, 0.62f}, trim, 0.2f);
}

// The wire from which the lamps hang.
void Wire(Model& m) {
    constexpr Paint rope{0x4A3B4F};
    // The ends and the lowest point differ by 1.05. The balls below repeat the coordinates of the
    // two ends.
    const Vec3 points[] = {{-11.5f, -0.4f, -0.95f}, {-8, -0.4f, -1.75f}, {-4, -0.4f, -1.95f},   {0, -0.4f, -2.0f},
                           {4, -0.4f, -1.95f},      {8, -0.4f, -1.75f},  {11.5f, -0.4f, -0.95f}};
    for (size_t i = 1; i < std::size(points); ++i) m.Beam(points[i - 1], points[i], 0.13f, rope, 8);
    for (const float side : {-11.5f, 11.5f}) m.Ball({side, -0.4f, -0.95f}, 0.36f, gold);
}

void Garden(Model& m) {
    constexpr Paint leaves{0x6FAE4E}, dark{0x5E9C48};
    m.Box({-HALF_WALL - 0.6f, -0.6f, FOOT, 2 * HALF_WALL + 1.2f, 2, 1.1f}, {0xB9C0CB}, 0.15f);
    for (const float side : {-1.0f, 1.0f}) {
        m.Ball({side * 15.3f, -1.0f, FOOT + 1.2f}, 1.7f, leaves, 0.85f);
        m.Ball({side * 13.3f, -1.2f, FOOT + 0.9f}, 1.25f, dark, 0.85f);
        m.Ball({side * 11.7f, -1.2f, FOOT + 0.7f}, 0.95f, leaves, 0.85f);
        // The test on x picks the middle flower of the three, at 14.3, for gold; the outer two are
        // pink.
        for (const auto& [x, z] : {std::pair{15.8f, 2.0f}, std::pair{14.3f, 1.6f}, std::pair{12.9f, 1.5f}})
            m.Ball({side * x, -2.6f, FOOT + z}, 0.3f, x > 14 && x < 15 ? gold : Paint{0xFF7FA0});
    }
}

}  // namespace

void House(Model& m) {
    m.Within(FacingCamera(0, 0), [&] {
        Front(m);
        // These are the centres of the openings that Front leaves.
        for (const float z : {11.6f, 3.2f})
            for (const float x : {-10.8f, -3.6f, 3.6f, 10.8f}) Window(m, x, z);
        Roof(m);
        Wire(m);
        Garden(m);
    });
}

// A slack string for five small lamps; one model unit is 10 screen units.
void SmallWire(Model& m) {
    constexpr Paint rope{0x5C6B8A};
    m.Within(FacingCamera(0, 0), [&] {
        // A parabola through thirteen points: its ends (i = 0 and 12) are at x -6.6 and 6.6 with z
        // 0.69, its lowest point (i = 6) at z -0.7.
        const auto at = [](int i) {
            const float x = -6.6f + 1.1f * static_cast<float>(i);
            return Vec3{x, 0, 0.032f * x * x - 0.7f};
        };
        for (int i = 0; i < 12; ++i) m.Beam(at(i), at(i + 1), 0.11f, rope, 8);
        for (const int end : {0, 12}) m.Ball(at(end), 0.3f, gold);
    });
}

// The closed shutters of an empty window, with a tick where they meet.
void Shutters(Model& m) {
    constexpr Paint wing{0x4F94D4}, slat{0x3F7FC0};
    m.Within(FacingCamera(0, 0), [&] {
        // Two wings of 3.16 with a slit of 0.08 between them; together they are as large as a
        // Window.
        for (const float left : {-3.2f, 0.04f}) {
            m.Box({left, 0, -3.8f, 3.16f, 0.6f, 7.6f}, wing, 0.15f);
            for (int i = 0; i < 8; ++i)
                m.Box({left + 0.45f, -0.18f, -3.25f + 0.84f * static_cast<float>(i), 2.26f, 0.4f, 0.5f}, slat, 0.1f);
        }
        m.Plate({{-1, -0.3f, 0}, {1, -0.3f, 0}, 1}, Circle(1.75f, 48), 0.5f, 0.18f, trim, {0xD8D2C4});
        // The points run round the shape: three along its lower edge, then three back along the
        // upper one.
        const Model::Outline tick{{-1.1f, 0.05f}, {-0.3f, -0.85f}, {1.15f, 0.75f},
                                  {0.75f, 1.1f},  {-0.32f, -0.1f}, {-0.7f, 0.4f}};
        m.Plate({{-1, -0.8f, 0}, {1, -0.8f, 0}, 1}, tick, 0.25f, 0.06f, {0x1FA673}, {0x14805A});
    });
}
