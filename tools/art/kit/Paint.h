#pragma once

// The material of a surface. A paint is a value: Paint{0xB5563C}, Glass(0x4D6E8C), Lamp(0xFFE7A0).

enum class Finish {
    Matte,
    Glass,  // reflects some sky by day; each pane may be lit at night
    Metal,  // gold and chrome: brighter, with a highlight
    Lamp,   // emits light in its own colour by day and night
};

struct Paint {
    unsigned colour = 0xFFFFFF;
    Finish finish = Finish::Matte;
    // Height of boards, tiles or layers of stone, separated by fine dark lines. 0: plain.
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
