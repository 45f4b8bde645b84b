#include "tools/art/interface/Interface.h"

using namespace colours;

namespace {

constexpr unsigned offTrack = 0xB9C2D2, offTrackDark = 0xA3AEC2;

void DrawKnob(Canvas& canvas, double x, double y, double radius) {
    canvas.Shadow(3, 7, ink, 0.4, [&](Canvas& c) { c.Circle(x, y, radius).Fill(ink); });
    canvas.Circle(x, y, radius).Fill({{0, white}, {1, 0xEDF0F5}});
}

// A sunken track with light at its lower edge.
void DrawTrack(Canvas& canvas, const Canvas::Box& area, unsigned dark, unsigned light) {
    canvas.Round(area, area.height / 2).Fill({{0, dark}, {0.35, light}, {1, light}});
}

void DrawToggle(Canvas& canvas, const Canvas::Box& area, bool isOn, const std::string& text) {
    const double radius = area.height / 2;
    if (isOn)
        DrawTrack(canvas, area, confirmLip, confirm);
    else
        DrawTrack(canvas, area, offTrackDark, offTrack);
    const double x = isOn ? area.x + area.width - radius : area.x + radius, y = area.y + radius;
    DrawKnob(canvas, x, y, radius - 5);
    if (!text.empty()) canvas.Text(text, radius * 1.05, x, y).Fill(isOn ? confirmLip : offText);
}

void AddBadges(Atlas& atlas) {
    const auto badge = [&](const char* name, unsigned rgb, const char* sign) {
        Draw(atlas, name, 42, 42, sign ? Borders() : Borders(20, 20, 20, 20),
             [&](Canvas& canvas, const Canvas::Box& area) {
                 canvas.Shadow(2, 6, ink, 0.25, [&](Canvas& c) { c.Round(area, 21).Fill(ink); });
                 canvas.Round(area, 21).Fill(white);
                 canvas.Round(area.Inset(3.5), 17.5).Fill(rgb);
                 if (sign)
                     DrawSign(canvas, sign, area.x + 21, area.y + 21, sign == std::string("lock") ? 0.42 : 0.5, white);
             });
    };
    badge("badge", accent, nullptr);
    badge("badge_confirm", confirm, nullptr);
    badge("badge_off", offText, nullptr);
    badge("badge_white", white, nullptr);
    badge("badge_plus", confirm, "plus");
    badge("badge_check", confirm, "check");
    badge("badge_lock", secondText, "lock");
    badge("badge_new", accent, "star");
    badge("badge_hot", 0xF0523F, "flame");
}

}  // namespace

void AddControls(Atlas& atlas) {
    AddBadges(atlas);
    for (const bool isOn : {true, false}) {
        const std::string state = isOn ? "on" : "off";
        Draw(atlas, "toggle_" + state, 104, 60, {},
             [&](Canvas& canvas, const Canvas::Box& area) { DrawToggle(canvas, area, isOn, ""); });
        Draw(atlas, "ui_switch_buildingLv_" + state, 104, 60, {},
             [&](Canvas& canvas, const Canvas::Box& area) { DrawToggle(canvas, area, isOn, "12"); });
        Draw(atlas, "check_" + state, 56, 56, {}, [&](Canvas& canvas, const Canvas::Box& area) {
            if (!isOn) {
                canvas.Round(area, 18).Fill({{0, 0xDCE2EC}, {0.5, 0xF4F6FA}});
                canvas.Round(area.Inset(1.5), 16.5).Stroke(3, offTrack);
                return;
            }
            canvas.Round(area, 18).Fill({{0, 0x35B986}, {0.5, confirm}});
            DrawSign(canvas, "check", area.x + 28, area.y + 28, 0.85, white);
        });
    }

    const auto bar = [&](const std::string& name, int height, unsigned top, unsigned foot) {
        const int corner = height / 2;
        Draw(
            atlas, name, 2 * corner + 8, height, {corner, corner - 1, corner, corner - 1},
            [&](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area, corner).Fill({{0, top}, {0.5, foot}}); });
    };
    bar("slider_track", 16, 0xB9C3D4, 0xD3DAE6);
    bar("slider_fill", 16, 0xF58258, accent);
    Draw(atlas, "slider_knob", 56, 56, {}, [](Canvas& canvas, const Canvas::Box& area) {
        DrawKnob(canvas, area.x + 28, area.y + 28, 26);
        canvas.Circle(area.x + 28, area.y + 28, 9).Fill(accent);
    });
    bar("progress_track", 28, 0xB9C3D4, 0xD3DAE6);
    bar("progress_fill", 28, 0x45C895, confirm);
    bar("progress_fill_accent", 28, 0xFA8B63, accent);

    // Bars of fixed length for the style "filled", which keeps their ends round.
    Draw(atlas, "store_fill", 156, 28, {}, [](Canvas& canvas, const Canvas::Box& area) {
        canvas.Round(area, 14).Fill({{0, 0x63DBAE}, {0.5, 0x3CC491}});
    });
    Draw(atlas, "merges_fill", 390, 36, {},
         [](Canvas& canvas, const Canvas::Box& area) { canvas.Round(area, 16).Fill(white); });
}
