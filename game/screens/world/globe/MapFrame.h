#pragma once

#include "engine/base/Maths.h"
#include "engine/draw/Screen.h"

#include <algorithm>
#include <cmath>

// How a country's map lies in the window. Its camera sees a square that reaches a little beyond the screen's edges;
// in an upright window, 720 × 1280 units, the map is laid out unit by unit.
namespace MapFrame {

constexpr float SIDE = 1296;  // of that square in an upright window

// The screen in units: never narrower than 720, never lower than 1280.
inline Vec2 Window() {
    constexpr Vec2 UPRIGHT{720, 1280};
    const float aspect = Screen::Aspect();
    return {std::max(UPRIGHT.x, UPRIGHT.y * aspect), std::max(UPRIGHT.y, UPRIGHT.x / aspect)};
}

// How much larger a country is shown than in an upright window. Where there is room it grows, but not beyond `most`.
inline float Growth(float most) { return std::clamp(Window().x / 720, 1.0f, most); }

// Degrees that the camera sees of the square, when it would see `upright` in an upright window.
inline float FieldOfView(float upright, float growth) {
    const Vec2 window = Window();
    const float wider = (std::max(window.x, window.y) + SIDE - 1280) / SIDE / growth;
    if (wider == 1) return upright;
    return 2 * std::atan(std::tan(upright / 2 * Maths::DEGREES) * wider) / Maths::DEGREES;
}

}  // namespace MapFrame
