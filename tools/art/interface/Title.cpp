#include "tools/art/interface/Interface.h"

using namespace colours;

// The game's name in large letters with a darker lower edge, like its buttons.
void AddTitle(Atlas& atlas) {
    Draw(atlas, "title", 600, 180, {}, [](Canvas& canvas, const Canvas::Box& area) {
        const double x = area.x + 300, y = area.y + 84;
        const auto letters = [&](Canvas& on, double down) -> Canvas& { return on.Text("Veldaria", 132, x, y + down); };
        canvas.Shadow(20, 20, ink, 0.35, [&](Canvas& c) { letters(c, 0).Stroke(30, ink); });
        for (int down = 12; down > 0; down--) letters(canvas, down).Stroke(30, accentLip);
        letters(canvas, 0).Stroke(30, accent);
        letters(canvas, 4).Fill(accentLip);
        letters(canvas, 0).Fill({{0, white}, {0.55, white}, {1, 0xFFE9C9}});
    });
}
