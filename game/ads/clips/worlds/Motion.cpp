#include "game/ads/clips/worlds/Motion.h"

#include <algorithm>

float Motion::Bounce(float way) {
    struct Hop {
        float f_until, f_middle, f_low;
    };
    constexpr float STEEP = 7.5625f, PARTS = 2.75f;
    for (const Hop& hop : {Hop{1, 0, 0}, Hop{2, 1.5f, 0.75f}, Hop{2.5f, 2.25f, 0.9375f}}) {
        const float left = way - hop.f_middle / PARTS;
        if (way < hop.f_until / PARTS) return STEEP * left * left + hop.f_low;
    }
    const float left = way - 2.625f / PARTS;
    return STEEP * left * left + 0.984375f;
}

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

float Motion::Chance(int number) {
    auto n = static_cast<uint32_t>(number) * 2654435761u + 1;
    n = (n ^ n >> 15) * 0x846ca68bu;
    return static_cast<float>((n ^ n >> 16) >> 8) / 16777216.0f;
}

Path::Path(std::initializer_list<Vec2> places) {
    constexpr int STEPS = 24;
    const std::vector<Vec2> line(places);
    const auto last = static_cast<int>(line.size()) - 1;
    const auto place = [&](int i) { return line[static_cast<size_t>(std::clamp(i, 0, last))]; };
    l_steps.push_back({0, place(0)});
    for (int i = 0; i < last; ++i) {
        const Vec2 a = place(i - 1), b = place(i), c = place(i + 1), d = place(i + 2);
        for (int k = 1; k <= STEPS; ++k) {
            const float t = static_cast<float>(k) / STEPS;
            const Vec2 at =
                (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) *
                0.5f;
            l_steps.push_back({l_steps.back().length + (at - l_steps.back().at).Length(), at});
        }
    }
}

Vec2 Path::At(float way) const {
    const float length = Maths::Clamp01(way) * l_steps.back().length;
    const auto next = std::ranges::lower_bound(l_steps, length, {}, &Step::length);
    if (next == l_steps.begin()) return next->at;
    const Step &from = next[-1], &to = *next;
    return Maths::Lerp(from.at, to.at, (length - from.length) / (to.length - from.length));
}

float Path::Slope(float way) const {
    constexpr float NEAR = 0.004f;
    const Vec2 along = At(way + NEAR) - At(way - NEAR);
    return std::atan2(along.y, along.x) / Maths::DEGREES;
}
