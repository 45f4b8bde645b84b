// The game's picture on a desktop: `art_emblem FOLDER` writes app_icon.png there.
#include <algorithm>
#include <cmath>
#include <string>

#include "tools/art/picture/Shapes.h"
#include "tools/art/theme/Cells.h"
#include "tools/art/theme/Portrait.h"

namespace {

constexpr int SIZE = 256, GRANDEST = 16;
constexpr float CORNER = 52;

// Sky blue, lighter towards the ground.
Picture DrawField() {
    const Picture shape = DrawShape(SIZE, SIZE, [](float x, float y) {
        const float middle = SIZE / 2.0f, straight = middle - CORNER;
        const float dx = std::max(std::abs(x - middle) - straight, 0.0f),
                    dy = std::max(std::abs(y - middle) - straight, 0.0f);
        return std::hypot(dx, dy) < CORNER;
    });
    Picture field(SIZE, SIZE);
    for (int y = 0; y < SIZE; y++) {
        const float share = float(y) / SIZE;
        const Pixel colour = Colour(0x4FA9E6) * (1 - share) + Colour(0xB4E2F7) * share;
        for (int x = 0; x < SIZE; x++) field.At(x, y) = colour * shape.At(x, y).a;
    }
    return field;
}

Picture DrawStatue() {
    const Country country = DescribeCountry();
    Picture scene = DrawCell(country, RankOf(GRANDEST));
    Picture cell(scene.Width(), scene.Height());
    cell.Draw(scene, 0, -16);
    cell.Draw(TakePortrait(country, GRANDEST).day, 0, 0);
    const Picture whole = cell.Cut(cell.Visible());
    const float scale = std::min(232.0f / float(whole.Height()), 232.0f / float(whole.Width()));
    return whole.Resized(int(float(whole.Width()) * scale), int(float(whole.Height()) * scale));
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) return 2;
    Picture icon = DrawField();
    const Picture statue = DrawStatue();
    icon.Draw(statue, (SIZE - statue.Width()) / 2, (SIZE - statue.Height()) / 2);
    icon.Write(std::string(arguments[1]) + "/app_icon.png");
    return 0;
}
