#include "tools/art/interface/Interface.h"

using namespace colours;

// The plates of the stages on the road, 104 wide, with the number in the centre.

namespace {

constexpr unsigned gold = 0xFFC53D, goldLip = 0xD99A1E, stone = 0xEDEBE6, stoneLip = 0xC9C8C4;
constexpr double lip = 8;

void Plate(Canvas& canvas, const Canvas::Box& area, ButtonColours rim, const Canvas::Gradient& face) {
    DrawButton(canvas, area, area.width / 2 - 2, lip, rim);
    const double radius = (area.height - lip) / 2 - 8;
    canvas.Circle(area.x + area.width / 2, area.y + (area.height - lip) / 2, radius).Fill(face);
}

}  // namespace

void AddStages(Atlas& atlas) {
    constexpr int size = 104;
    Draw(atlas, "icon_stage_locked", size, size, {}, [](Canvas& canvas, const Canvas::Box& area) {
        Plate(canvas, area, {stone, stoneLip}, {{0, 0xDEDDD8}, {1, 0xE6E4DF}});
        DrawSign(canvas, "lock", area.x + size / 2.0, area.y + 75, 0.42, offText);
    });
    Draw(atlas, "icon_stage_unlocked", size, size, {}, [](Canvas& canvas, const Canvas::Box& area) {
        Plate(canvas, area, {white, whiteLip}, {{0, 0xF87A4E}, {1, accent}});
    });
    Draw(atlas, "icon_stage_finish", size, size, {}, [](Canvas& canvas, const Canvas::Box& area) {
        Plate(canvas, area, {gold, goldLip}, {{0, white}, {1, 0xFBF6EA}});
        DrawSign(canvas, "star", area.x + size / 2.0, area.y + 7, 1.12, white);
        DrawSign(canvas, "star", area.x + size / 2.0, area.y + 7, 0.86, 0xF5AE1C);
        DrawSign(canvas, "star", area.x + size / 2.0, area.y + 6, 0.7, gold);
    });
}
