#include "tools/art/theme/Portrait.h"

#include <cmath>

#include "tools/art/picture/Shapes.h"

Shot TakePortrait(const Building& building) {
    Model model;
    building.build(model);
    Shot shot = TakePicture(model);
    Picture glowing(shot.lights.Width(), shot.lights.Height());
    glowing.Draw(shot.lights.Blurred(10), 0, 0, 0.55f);
    glowing.Draw(shot.lights, 0, 0);
    shot.lights = glowing;
    return shot;
}

Picture DrawBadge(const Country& country, const Picture& building) {
    constexpr int size = 160;
    constexpr float middle = size / 2.0f, ring = 9;
    const auto disc = [&](float radius) {
        return DrawShape(size, size, [=](float x, float y) { return std::hypot(x - middle, y - middle) < radius; });
    };
    Picture scene(size, size);
    for (int y = 0; y < size; y++) {
        const float share = float(y) / size;
        for (int x = 0; x < size; x++)
            scene.At(x, y) = Colour(country.sky.top) * (1 - share) + Colour(country.sky.bottom) * share;
    }
    // The whole building, a little above the lower edge of the ring.
    const Region visible = building.Visible();
    const Picture cut = building.Cut(visible);
    const float scale = std::min(122.0f / visible.height, 116.0f / visible.width);
    const Picture small = cut.Resized(int(visible.width * scale), int(visible.height * scale));
    scene.Draw(small, (size - small.Width()) / 2, size - 18 - small.Height());

    const Picture inside = disc(middle - ring), whole = disc(middle - 1);
    Picture badge = whole;
    for (int y = 0; y < size; y++) {
        for (int x = 0; x < size; x++)
            badge.At(x, y) = scene.At(x, y) * inside.At(x, y).a + badge.At(x, y) * (1 - inside.At(x, y).a);
    }
    return badge;
}
