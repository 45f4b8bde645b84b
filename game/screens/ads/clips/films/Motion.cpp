/*
 * Computes the longer curves for films from their arguments alone, so the same input gives the
 * same picture again.
 */
#include "game/screens/ads/clips/films/Motion.h"

#include <algorithm>

float Motion::Bounce(float way) {
    struct Hop {
        float f_until, f_middle, f_low;
    };
    constexpr float STEEPNESS = 7.5625f, PARTS = 2.75f;
    // Three pieces of a parabola, chosen by the way; the fourth follows the loop. At 0.5 the
    // second one applies and gives 0.765625.
    for (const Hop& hop : {Hop{1, 0, 0}, Hop{2, 1.5f, 0.75f}, Hop{2.5f, 2.25f, 0.9375f}}) {
        const float left = way - hop.f_middle / PARTS;
        if (way < hop.f_until / PARTS) return STEEPNESS * left * left + hop.f_low;
    }
    const float left = way - 2.625f / PARTS;
    return STEEPNESS * left * left + 0.984375f;
}

// Adds up trapezoids and needs at least one point. From {0, 0} to {2, 10}, one second covers 2.5.
// After the last point the speed stays constant.
float Motion::Travelled(std::initializer_list<Vec2> speeds, double second) {
    const auto now = static_cast<float>(second);
    float way = 0;
    Vec2 last = *speeds.begin();
    for (const Vec2 next : speeds) {
        if (next.x > last.x && now > last.x) {
            const float seconds = std::min(now, next.x) - last.x;
            const float speed = std::lerp(last.y, next.y, seconds / (next.x - last.x));
            way += seconds * (last.y + speed) / 2;
        }
        last = next;
    }
    return way + std::max(now - last.x, 0.0f) * last.y;
}

float Motion::RandomFor(int number) {
    // Unsigned arithmetic may wrap, so negative numbers work too.
    auto n = static_cast<uint32_t>(number) * 2654435761u + 1;
    n = (n ^ n >> 15) * 0x846ca68bu;
    // 24 bits fit a float exactly, which keeps the result below 1.
    return static_cast<float>((n ^ n >> 16) >> 8) / 16777216.0f;
}
