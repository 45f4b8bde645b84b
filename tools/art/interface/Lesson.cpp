// Pictures of the tutorial: how to swipe.

#include "tools/art/interface/Interface.h"

using namespace colours;

namespace {

// A hand that points up; (0, 0) is its finger tip.
void DrawHand(Canvas& canvas) {
    const auto fingers = [](const std::function<void(Canvas::Box, double)>& finger) {
        finger({-13, 0, 26, 96}, 13);
        finger({11, 44, 25, 56}, 12.5);
        finger({34, 50, 24, 50}, 12);
        finger({55, 58, 22, 44}, 11);
    };
    const auto palm = [&]() -> Canvas& { return canvas.Round({-13, 70, 90, 72}, 16, 30); };
    const auto thumb = [&]() -> Canvas& { return canvas.Line({{4, 112}, {-22, 92}, {-33, 76}}); };
    const auto cuff = [&]() -> Canvas& { return canvas.Round({-6, 136, 76, 30}, 10); };

    constexpr double outline = 11;
    cuff().Stroke(outline, ink);
    thumb().Stroke(24 + outline, ink);
    fingers([&](Canvas::Box box, double radius) { canvas.Round(box, radius).Stroke(outline, ink); });
    palm().Stroke(outline, ink);

    cuff().Fill({{0, accentLip}, {0.4, accent}});
    thumb().Stroke(24, white);
    fingers([&](Canvas::Box box, double radius) { canvas.Round(box, radius).Fill(white); });
    palm().Fill({{0, white}, {0.5, white}, {1, 0xE3E8F1}});
    for (const double x : {11.5, 34.5, 55.5}) canvas.Line({{x, x < 12 ? 62.0 : 70.0}, {x, 92}}).Stroke(3.5, 0xC9D2E2);
}

// An arrow from (0, 0) to the right that fades in from its tail.
void DrawArrow(Canvas& canvas, double length) {
    constexpr double half = 15, head = 34;
    const std::vector<std::pair<double, double>> outline{{0, -4},     {length - head, -half}, {length - head, -head},
                                                         {length, 0}, {length - head, head},  {length - head, half},
                                                         {0, 4}};
    canvas.Line(outline, true).Stroke(18, ink);
    canvas.Line(outline, true).Stroke(8, accent);
    canvas.Line(outline, true).Fill(accent);
}

void AddSwipe(Atlas& atlas, const char* name, bool isToTheLeft) {
    // The rows of the board have a slope of 1 : 2.
    constexpr double slope = 26.565;
    Draw(atlas, name, 300, 240, {}, [&](Canvas& canvas, const Canvas::Box& area) {
        const double x = isToTheLeft ? area.x + 205 : area.x + 45, y = area.y + 128;
        canvas.Within(x, y, isToTheLeft ? 180 + slope : -slope, 1, [&] { DrawArrow(canvas, 205); });
        canvas.Within(x, y - 8, -14, 0.8, [&] { DrawHand(canvas); });
    });
}

}  // namespace

void AddLesson(Atlas& atlas) {
    AddSwipe(atlas, "tut_swipe_upper_left", true);
    AddSwipe(atlas, "tut_swipe_upper_right", false);
    Draw(atlas, "tut_hand", 110, 150, {}, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Within(area.x + 30, area.y + 12, -14, 0.8, [&] { DrawHand(canvas); });
    });
    Draw(atlas, "tut_arrow", 220, 84, {}, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Within(area.x + 8, area.y + 42, 0, 1, [&] { DrawArrow(canvas, 205); });
    });
}
