// The application icon: `art_emblem FOLDER` writes app_icon.png, and app_icon_48.png for title bars and lists.
#include <algorithm>
#include <cmath>
#include <string>

#include "tools/art/picture/Shapes.h"
#include "tools/art/theme/Cells.h"
#include "tools/art/theme/Portrait.h"

namespace {

constexpr int TOP_LEVEL = 16;

// Sky blue, lighter towards the ground.
Picture DrawBackground(int size) {
    const Picture shape = DrawShape(size, size, [size](float x, float y) {
        const float middle = float(size) / 2, corner = float(size) / 5, straight = middle - corner;
        const float dx = std::max(std::abs(x - middle) - straight, 0.0f),
                    dy = std::max(std::abs(y - middle) - straight, 0.0f);
        return std::hypot(dx, dy) < corner;
    });
    Picture field(size, size);
    for (int y = 0; y < size; y++) {
        const float share = float(y) / float(size);
        const Pixel colour = Colour(0x4FA9E6) * (1 - share) + Colour(0xB4E2F7) * share;
        for (int x = 0; x < size; x++) field.At(x, y) = colour * shape.At(x, y).a;
    }
    return field;
}

Picture DrawStatue() {
    const Country country = DescribeCountry();
    Picture scene = DrawCell(country, CellStyleOf(TOP_LEVEL));
    Picture cell(scene.Width(), scene.Height());
    cell.Draw(scene, 0, -16);
    cell.Draw(RenderBuilding(country, TOP_LEVEL).day, 0, 0);
    return cell.Crop(cell.VisibleRegion());
}

// Sharpens the picture, because scaling down blurs it.
Picture Sharpened(Picture picture, float amount) {
    const Picture blurred = picture.Blurred(1);
    for (int y = 0; y < picture.Height(); y++) {
        for (int x = 0; x < picture.Width(); x++) {
            Pixel& pixel = picture.At(x, y);
            const Pixel sharp = pixel * (1 + amount) + blurred.At(x, y) * -amount;
            const auto clamp = [alpha = pixel.a](float channel) { return std::clamp(channel, 0.0f, alpha); };
            pixel = {clamp(sharp.r), clamp(sharp.g), clamp(sharp.b), pixel.a};
        }
    }
    return picture;
}

Picture DrawIcon(const Picture& statue, int size, float sharpness) {
    const float side = float(std::max(statue.Width(), statue.Height())), scale = float(size) * 0.9f / side;
    const Picture small = statue.Resized(int(float(statue.Width()) * scale), int(float(statue.Height()) * scale));
    Picture icon = DrawBackground(size);
    icon.Draw(sharpness > 0 ? Sharpened(small, sharpness) : small, (size - small.Width()) / 2,
              (size - small.Height()) / 2);
    return icon;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) return 2;
    const Picture statue = DrawStatue();
    const std::string folder = arguments[1];
    DrawIcon(statue, 256, 0).Write(folder + "/app_icon.png");
    DrawIcon(statue, 48, 0.5f).Write(folder + "/app_icon_48.png");
    return 0;
}
