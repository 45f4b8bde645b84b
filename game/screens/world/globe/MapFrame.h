#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Screen.h"

#include <algorithm>
#include <cmath>

// The size of a country's map in the window. Its camera shows a square slightly larger than the screen; in a portrait
// window of 720 × 1280 units, one unit of the map is one unit of the screen.
namespace MapFrame {

constexpr float SIDE = 1296;  // side length of that square in a portrait window

// In units: at least 720 wide and 1280 high.
inline Vec2 ScreenSize() {
    constexpr Vec2 UPRIGHT{720, 1280};
    const float aspect = Screen::Aspect();
    return {std::max(UPRIGHT.x, UPRIGHT.y * aspect), std::max(UPRIGHT.y, UPRIGHT.x / aspect)};
}

// Scale of a country's map relative to a portrait window: 1 to `most`.
inline float Growth(float most) { return std::clamp(ScreenSize().x / 720, 1.0f, most); }

// Field of view for the square in degrees. `upright` is its value in a portrait window.
inline float FieldOfView(float upright, float growth) {
    const Vec2 screen = ScreenSize();
    const float wider = (std::max(screen.x, screen.y) + SIDE - 1280) / SIDE / growth;
    if (wider == 1) return upright;
    return 2 * std::atan(std::tan(upright / 2 * Maths::RADIANS_PER_DEGREE) * wider) / Maths::RADIANS_PER_DEGREE;
}

}  // namespace MapFrame
