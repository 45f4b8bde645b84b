#include "tools/art/interface/Interface.h"

using namespace colours;

namespace {

constexpr unsigned yellow = 0xFFC83D;

// A plate with its shadow. The shadow isn't drawn below the plate itself.
void DrawPlate(Canvas& canvas, const Canvas::Box& area, double radius, double down, double softness,
               const Canvas::Gradient& face) {
    canvas.Shadow(down, softness, ink, 0.25, [&](Canvas& c) { c.Round(area.Inset(2), radius).Fill(ink); });
    canvas.Round(area, radius).Clear();
    canvas.Round(area, radius).Fill(face);
}

void AddWhiteShapes(Atlas& atlas) {
    Draw(atlas, "white", 8, 8, 2, [](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area, 0).Fill(white); });
    Draw(atlas, "round_16", 40, 40, 18,
         [](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area, 16).Fill(white); });
    Draw(atlas, "disc", 64, 64, 31,
         [](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area, 32).Fill(white); });
    Draw(atlas, "disc_large", 128, 128, {},  // behind a picture
         [](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area, 64).Fill(white); });
    Draw(atlas, "ring", 96, 96, {},
         [](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area.Inset(5), 43).Stroke(8, white); });
    Draw(atlas, "frame", 72, 72, 34,
         [](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area.Inset(3), 29).Stroke(6, white); });
    // Around the button that is selected with the keys.
    const auto drawFocus = [](Canvas& canvas, const Canvas::Box& line, double radius) {
        canvas.Round(line, radius).Stroke(13, ink);
        canvas.Round(line, radius).Stroke(7, yellow);
    };
    Draw(atlas, "focus", 80, 80, 38,
         [&](Canvas& canvas, const Canvas::Box& area) { drawFocus(canvas, area.Inset(6.5), 31); });
    Draw(atlas, "focus_round", 96, 96, {},
         [&](Canvas& canvas, const Canvas::Box& area) { drawFocus(canvas, area.Inset(6.5), 41.5); });
    // The same for a cell of the board: a slab of 152 × 76, 12 thick, as the ground.
    Draw(atlas, "focus_cell", 176, 114, {}, [](Canvas& canvas, const Canvas::Box& area) {
        constexpr double WIDE = 78, HIGH = 39, THICK = 13;
        const double x = area.x + area.width / 2, y = area.y + (area.height - THICK) / 2;
        const auto draw = [&](double thick) -> Canvas& {
            return canvas.Line({{x, y - HIGH},
                                {x + WIDE, y},
                                {x + WIDE, y + thick},
                                {x, y + HIGH + thick},
                                {x - WIDE, y + thick},
                                {x - WIDE, y}},
                               true);
        };
        draw(THICK).Stroke(9, ink);
        draw(THICK).Fill(yellow);
        draw(0).Fill(0xFFE9A8);
    });
    Draw(atlas, "shadow_soft", 80, 80, 38, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Shadow(0, 24, white, 1, [&](Canvas& c) { c.Round(area, 32).Fill(white); });
    });
}

}  // namespace

void AddPlates(Atlas& atlas) {
    AddWhiteShapes(atlas);
    Draw(atlas, "veil", 8, 8, 2, [](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area, 0).Fill(veil); });
    Draw(atlas, "plate", 80, 80, 38,
         [](Canvas& canvas, const Canvas::Box& area) { DrawPlate(canvas, area, 36, 12, 24, {{0, white, 0.94}}); });
    // Stays in sight during a game, so it is as light as the sky behind it permits.
    Draw(atlas, "plate_soft", 80, 80, 38,
         [](Canvas& canvas, const Canvas::Box& area) { DrawPlate(canvas, area, 36, 8, 20, {{0, white, 0.72}}); });
    Draw(atlas, "dialog", 96, 160, 46, [](Canvas& canvas, const Canvas::Box& area) {
        DrawPlate(canvas, area, 44, 14, 32, {{0.29, white}, {0.71, paper}});
    });
    // The frame of a window with round corners; what it shows lies behind it.
    Draw(atlas, "window", 120, 120, 58, [](Canvas& canvas, const Canvas::Box& area) {
        constexpr double FRAME_THICKNESS = 16, OUTER_RADIUS = 52;
        DrawPlate(canvas, area, OUTER_RADIUS, 14, 32, {{0.48, white}, {0.52, paper}});
        canvas.Round(area.Inset(FRAME_THICKNESS), OUTER_RADIUS - FRAME_THICKNESS).Clear();
    });
    // A page extends below the lower edge of the screen.
    Draw(atlas, "page", 96, 96, {46, 2, 46, 46}, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Shadow(-4, 24, ink, 0.25, [&](Canvas& c) { c.Round(area, 44, 0).Fill(ink); });
        canvas.Round(area, 44, 0).Clear();
        canvas.Round(area, 44, 0).Fill({{0.48, white}, {0.97, paper}});
    });
    Draw(atlas, "drawer", 80, 80, {38, 2, 38, 38}, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Shadow(-6, 28, ink, 0.3, [&](Canvas& c) { c.Round(area, 36, 0).Fill(ink); });
        canvas.Round(area, 36, 0).Clear();
        canvas.Round(area, 36, 0).Fill(white);
    });
    // Backgrounds of rows and groups on a dialog or page.
    Draw(atlas, "panel", 64, 64, 30, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Shadow(3, 8, ink, 0.12, [&](Canvas& c) { c.Round(area, 28).Fill(ink); });
        canvas.Round(area, 28).Clear();
        canvas.Round(area, 28).Fill(white);
    });
    Draw(atlas, "panel_sunken", 64, 64, 30,
         [](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area, 28).Fill(ink, 0.07); });
    Draw(atlas, "counter", 64, 60, {31, 29, 31, 29},
         [](Canvas& canvas, const Canvas::Box& area) { DrawPlate(canvas, area, 30, 6, 16, {{0, white, 0.94}}); });
    Draw(atlas, "pill", 56, 44, {23, 21, 23, 21},
         [](Canvas& canvas, const Canvas::Box& area) { DrawPlate(canvas, area, 22, 3, 8, {{0, white, 1}}); });
    Draw(atlas, "field", 56, 56, 26, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Round(area, 24).Fill({{0, 0xE4E9F1}, {0.4, 0xF1F4F8}, {1, 0xF4F6FA}});
        canvas.Round(area.Inset(1), 23).Stroke(2, {{0, 0xBCC6D8}, {0.5, 0xD3DAE6}, {1, 0xDDE3EC}});
    });
    // Tags with the level number of buildings, and tips that point at something below them.
    Draw(atlas, "tag", 44, 40, {21, 19, 21, 19}, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Round(area, 20).Fill(ink, 0.86);
        canvas.Round(area.Inset(1), 19).Stroke(2, white, 0.9);
    });
    Draw(atlas, "bubble", 64, 64, 30,
         [](Canvas& canvas, const Canvas::Box& area) { DrawPlate(canvas, area, 28, 8, 20, {{0, white}}); });
    Draw(atlas, "bubble_tail", 44, 24, {}, [](Canvas& canvas, const Canvas::Box& area) {
        const double x = area.x, y = area.y;
        canvas.Line({{x, y}}).Curve(x + 12, y, x + 14, y + 23, x + 22, y + 23);
        canvas.Curve(x + 30, y + 23, x + 32, y, x + 44, y).Fill(white);
    });
}
