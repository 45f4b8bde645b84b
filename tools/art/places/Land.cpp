/*
 * Blends values, makes repeatable noise from hashed grid points, projects the ground and places
 * buildings, with no state kept between calls, so the same input gives the same landscape.
 */
#include "tools/art/places/Land.h"

#include <algorithm>
#include <cmath>

namespace {

float RandomAt(int x, int y) {
    // Unsigned arithmetic wraps by definition, so negative coordinates work too.
    uint32_t n = uint32_t(x) * 374761393U + uint32_t(y) * 668265263U;
    n = (n ^ n >> 13) * 1274126177U;
    return float((n ^ n >> 16) & 0xFFFF) / 65535.0f;
}

}  // namespace

// If `from` is greater than `to`, it falls instead of rising; callers use this. The two must
// differ, or it divides by zero.
float Smoothstep(float from, float to, float x) {
    const float t = std::clamp((x - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

Pixel Lerp(Pixel a, Pixel b, float share) { return a * (1 - share) + b * share; }

// Finish and courses come from `a` alone.
Paint Lerp(Paint a, Paint b, float share) {
    const auto channel = [&](int shift) {
        const float from = float(a.colour >> shift & 255), to = float(b.colour >> shift & 255);
        return unsigned(from + (to - from) * std::clamp(share, 0.0f, 1.0f) + 0.5f) << shift;
    };
    return {channel(16) | channel(8) | channel(0), a.finish, a.courses};
}

float Noise(float x, float y) {
    const int column = int(std::floor(x)), row = int(std::floor(y));
    const float u = Smoothstep(0, 1, x - column), v = Smoothstep(0, 1, y - row);
    const float above = RandomAt(column, row) * (1 - u) + RandomAt(column + 1, row) * u;
    const float below = RandomAt(column, row + 1) * (1 - u) + RandomAt(column + 1, row + 1) * u;
    return above * (1 - v) + below * v;
}

float FractalNoise(float x, float y) {
    return 0.5f * Noise(x, y) + 0.3f * Noise(2.1f * x, 2.1f * y + 7) + 0.2f * Noise(4.3f * x, 4.3f * y + 3);
}

GroundPoint ToGround(float x, float below) {
    // The 26 keeps the distance finite: it is 10 at the horizon.
    const float distance = 260 / (below + 26);
    return {x * distance / 110, distance * 3.2f};
}

void AddBuilding(Model& m, const Building& building, Vec3 foot, float size, float degrees) {
    Frame frame = Turned(degrees, {}).Within(Resized(size, {}));
    // Moves the building's own centre, (5, 5), to `foot` after turning and resizing.
    frame.origin = foot - frame.TransformDirection({5, 5, 0});
    m.Within(frame, [&] { building.build(m); });
}
