#pragma once

// What a surface is made of. A paint is a value: Paint{0xB5563C}, Glass(0x4D6E8C), Lamp(0xFFE7A0).

enum class Finish {
    Matte,
    Glass,  // mirrors a little sky by day; each pane may be lit at night
    Metal,  // gold and chrome: brighter, with a highlight
    Lamp,   // shines by day and by night in its own colour
};

struct Paint {
    unsigned colour = 0xFFFFFF;
    Finish finish = Finish::Matte;
    // Height of boards, tiles or layers of stone: a fine darker line between two. 0: plain.
    float courses = 0;

    bool operator==(const Paint&) const = default;
};

constexpr Paint Glass(unsigned colour) { return {colour, Finish::Glass}; }
constexpr Paint Metal(unsigned colour) { return {colour, Finish::Metal}; }
constexpr Paint Lamp(unsigned colour) { return {colour, Finish::Lamp}; }
constexpr Paint InCourses(Paint paint, float height) {
    paint.courses = height;
    return paint;
}
