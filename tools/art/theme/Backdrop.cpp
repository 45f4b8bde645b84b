#include "tools/art/theme/Backdrop.h"

#include <algorithm>
#include <cmath>

#include "tools/art/picture/Shapes.h"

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
