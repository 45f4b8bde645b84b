#include "tools/art/theme/Backdrop.h"

#include <algorithm>
#include <cmath>

#include "tools/art/picture/Shapes.h"

Picture DrawSkyline(const std::vector<Picture>& masks, float scale) {
    constexpr int width = 720, dissolve = 110;
    const float factor = scale / 2;  // buildings are drawn at two pixels a unit
    const int tallest = int(std::ceil(384 * factor));
    Picture skyline(width, tallest + dissolve);
    // Each building twice, so that no gap shows how few they are; neighbours in level look alike,
    // so jump through the list.
    const int count = int(masks.size()) * 2;
    for (int i = 0; i < count; i++) {
        const Picture& mask = masks[i * 3 % masks.size()];
        const Picture small = mask.Resized(int(mask.Width() * factor), int(mask.Height() * factor));
        const int x = int(width * (i + 0.5f) / count) - small.Width() / 2, y = i % 2 * 14;
        for (const int turn : {-width, 0, width}) skyline.Draw(small, x + turn, y);
    }
    // Below their feet the town is one mass that fades away.
    const int feet = tallest;
    for (int y = feet; y < skyline.Height(); y++) {
        const float alpha = std::clamp(1 - float(y - tallest) / dissolve, 0.0f, 1.0f);
        for (int x = 0; x < width; x++) skyline.At(x, y) = Pixel{1, 1, 1, 1} * (alpha * alpha);
    }
    return skyline;
}

Picture DrawCloud(int kind) {
    struct Puff {
        float x, y, radius;
    };
    static const std::vector<Puff> clouds[] = {
        {{42, 62, 30}, {84, 44, 40}, {128, 52, 34}, {162, 66, 26}},
        {{34, 46, 24}, {70, 36, 32}, {106, 44, 28}, {132, 52, 20}},
        {{28, 36, 18}, {56, 28, 24}, {86, 38, 20}},
    };
    const std::vector<Puff>& puffs = clouds[kind];
    const float floor = std::max_element(puffs.begin(), puffs.end(),
                                         [](const Puff& a, const Puff& b) { return a.y + a.radius < b.y + b.radius; })
                            ->y +
                        12;
    const float left = puffs.front().x, right = puffs.back().x;
    return DrawShape(196, 100, [&](float x, float y) {
        if (y > floor) return false;
        // Round ends and a flat foot.
        const float foot = 14, end = std::clamp(x, left, right);
        if (std::hypot(x - end, y - (floor - foot)) < foot || (x > left && x < right && y > floor - 2 * foot))
            return true;
        return std::any_of(puffs.begin(), puffs.end(),
                           [&](const Puff& p) { return std::hypot(x - p.x, y - p.y) < p.radius; });
    });
}

Picture DrawBoardShadow() {
    constexpr int width = 720, height = 420;
    return DrawShape(
               width, height,
               [](float x, float y) { return std::fabs(x - width / 2) / 320 + std::fabs(y - height / 2) / 160 < 1; })
        .Blurred(28);
}
