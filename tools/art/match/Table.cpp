#include "tools/art/interface/Canvas.h"
#include "tools/art/match/Things.h"

// Objects on the ground: mats below the boards, and the road around the table. White, to be tinted.

namespace {

// A board is 640 wide; the mat extends beyond it on all sides.
Picture Mat() {
    constexpr double WIDTH = 360, HEIGHT = 190, MAT_WIDTH = 340, MAT_HEIGHT = 170, MAT_THICKNESS = 6;
    Canvas canvas(WIDTH, HEIGHT);
    const auto diamond = [](Canvas& sheet, double size, double down) -> Canvas& {
        const double x = WIDTH / 2, y = 88 + down, wide = MAT_WIDTH / 2 * size, high = MAT_HEIGHT / 2 * size;
        return sheet.Line({{x - wide, y}, {x, y - high}, {x + wide, y}, {x, y + high}}, true);
    };
    canvas.Shadow(5, 5, 0x000000, 0.4, [&](Canvas& sheet) { diamond(sheet, 0.99, MAT_THICKNESS).Fill(0x000000); });
    for (double down = MAT_THICKNESS; down > 0; down -= 0.5) {
        diamond(canvas, 0.985, down).Fill(0x8C8C8C);
        diamond(canvas, 0.985, down).Stroke(4, 0x8C8C8C);
    }
    diamond(canvas, 0.985, 0).Fill(0xFFFFFF);
    diamond(canvas, 0.985, 0).Stroke(4, 0xFFFFFF);
    diamond(canvas, 0.962, 0).Stroke(1.2, 0xB8B8B8);
    return canvas.ToPicture();
}

Picture Road(double wide, double high) {
    constexpr double SIDE_HALF_WIDTH = 41, FRONT_HALF_WIDTH = 29,
                     MARGIN = 3;  // half the width, because the ground is seen at an angle
    // Less sharp than other pictures, because it is large and translucent.
    constexpr double SCALE = 0.75;
    Canvas canvas((wide + SIDE_HALF_WIDTH + MARGIN) * 2 * SCALE, (high + FRONT_HALF_WIDTH + MARGIN) * 2 * SCALE);
    const auto oval = [&](double out) -> Canvas& {
        std::vector<std::pair<double, double>> points;
        constexpr int CORNERS = 180;
        for (int i = 0; i < CORNERS; ++i) {
            const double angle = 2 * M_PI * i / CORNERS;
            points.emplace_back(canvas.Width() / 2 + std::cos(angle) * (wide + SIDE_HALF_WIDTH * out) * SCALE,
                                canvas.Height() / 2 + std::sin(angle) * (high + FRONT_HALF_WIDTH * out) * SCALE);
        }
        return canvas.Line(points, true);
    };
    oval(1).Fill(0xFFFFFF, 0.42);
    oval(-1).Clear();
    for (const double edge : {1.0, -1.0}) oval(edge * 0.93).Stroke(4.4 * SCALE, 0xFFFFFF, 0.4);
    return canvas.ToPicture();
}

// Points to the right.
Picture Arrowhead() {
    Canvas canvas(44, 44);
    canvas.Line({{12, 8}, {22, 8}, {35, 22}, {22, 36}, {12, 36}, {24, 22}}, true).Fill(0xFFFFFF);
    canvas.Line({{12, 8}, {22, 8}, {35, 22}, {22, 36}, {12, 36}, {24, 22}}, true).Stroke(2, 0xFFFFFF);
    return canvas.ToPicture();
}

// Both are around the player's own board, and burn away from its centre.
constexpr double FUSE_CANVAS_WIDTH = 366, FUSE_CANVAS_HEIGHT = 190;
Canvas& FuseLine(Canvas& canvas) {
    constexpr double WIDTH = 346, HEIGHT = 173, X = FUSE_CANVAS_WIDTH / 2, Y = FUSE_CANVAS_HEIGHT / 2;
    return canvas.Line({{X - WIDTH / 2, Y}, {X, Y - HEIGHT / 2}, {X + WIDTH / 2, Y}, {X, Y + HEIGHT / 2}}, true);
}
Picture Fuse() {
    Canvas canvas(FUSE_CANVAS_WIDTH, FUSE_CANVAS_HEIGHT);
    FuseLine(canvas).Stroke(7, 0x5A2318);
    FuseLine(canvas).Stroke(4.6, 0xFF9A2E);
    FuseLine(canvas).Stroke(1.8, 0xFFF1A8);
    return canvas.ToPicture();
}
Picture FuseGlow() {
    Canvas canvas(FUSE_CANVAS_WIDTH, FUSE_CANVAS_HEIGHT);
    FuseLine(canvas).Fill(0xFFFFFF);
    return canvas.ToPicture();
}

}  // namespace

void AddTable(Atlas& atlas) {
    atlas.Add("mat", Mat());
    atlas.Add("road_tall", Road(240, 268));
    atlas.Add("road_wide", Road(380, 228));
    atlas.Add("arrowhead", Arrowhead());
    atlas.Add("fuse", Fuse());
    atlas.Add("fuse_glow", FuseGlow());
}
