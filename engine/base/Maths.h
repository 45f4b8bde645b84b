#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

// Vectors, rotations, colours and rounding.

struct Vec2 {
    float x = 0, y = 0;
    bool operator==(const Vec2&) const = default;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(float s) const { return {x * s, y * s}; }
    Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    Vec2 operator/(float s) const { return {x / s, y / s}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    Vec2& operator*=(float s) { return *this = *this * s; }
    float Length() const { return std::sqrt(x * x + y * y); }
    Vec2 Normalised() const {
        const float l = Length();
        return l > 0 ? *this / l : Vec2{};
    }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    constexpr Vec3() = default;
    constexpr Vec3(float x_, float y_, float z_ = 0) : x(x_), y(y_), z(z_) {}
    constexpr Vec3(Vec2 v) : x(v.x), y(v.y) {}
    constexpr operator Vec2() const { return {x, y}; }
    bool operator==(const Vec3&) const = default;
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3 operator*(float s) const { return {x * s, y * s, z * s}; }
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3 operator/(float s) const { return {x / s, y / s, z / s}; }
    Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    Vec3& operator*=(float s) { return *this = *this * s; }
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    Vec3 Normalised() const {
        const float l = Length();
        return l > 0 ? *this / l : Vec3{};
    }
};

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const Vec4&) const = default;
};

// A rotation. Euler angles are in degrees, applied in the order z, x, y, and read back in the range 0 to 360.
struct Quat {
    float x = 0, y = 0, z = 0, w = 1;
    bool operator==(const Quat&) const = default;
    Quat operator*(const Quat& o) const;
    Vec3 operator*(Vec3 v) const;
    Quat Inverse() const { return {-x, -y, -z, w}; }
    Quat Normalised() const;
    Vec3 ToEuler() const;
    static Quat FromEuler(Vec3 degrees);
    static Quat FromAxis(Vec3 axis, float degrees);
    static Quat Slerp(Quat from, Quat to, float factor);
    // Points z in the direction and keeps y as close to up as possible.
    static Quat LookAlong(Vec3 direction, Vec3 up = {0, 1, 0});
    // The shortest rotation from one direction to the other.
    static Quat Between(Vec3 from, Vec3 to);
};

struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Colour&) const = default;
    Colour operator*(const Colour& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // 0xRRGGBB.
    static constexpr Colour Hex(unsigned rgb, float alpha = 1) {
        return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
                static_cast<float>(rgb & 255) / 255, alpha};
    }
};

// Lower left corner and size; y points up.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    constexpr float Area() const { return width * height; }
    Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
    bool IsEmpty() const { return width <= 0 || height <= 0; }
    bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    // Returns false if only the edges touch.
    bool Overlaps(const Rect& o) const { return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top(); }
    // Empty, but never negative, if they don't overlap.
    Rect Intersection(const Rect& o) const {
        const float left = std::max(x, o.x), bottom = std::max(y, o.y);
        return {left, bottom, std::max(std::min(Right(), o.Right()) - left, 0.0f),
                std::max(std::min(Top(), o.Top()) - bottom, 0.0f)};
    }
    // The smallest rectangle that contains both. Ignores an empty one.
    Rect Union(const Rect& o) const {
        if (IsEmpty() || o.IsEmpty()) return IsEmpty() ? o : *this;
        const float left = std::min(x, o.x), bottom = std::min(y, o.y);
        return {left, bottom, std::max(Right(), o.Right()) - left, std::max(Top(), o.Top()) - bottom};
    }
};

namespace Maths {

constexpr float PI = std::numbers::pi_v<float>;
constexpr float RADIANS_PER_DEGREE = PI / 180;  // converts degrees to radians by multiplication

// Truncates towards zero and saturates instead of overflowing. NaN gives 0.
int ToInt(double value);
// Rounds halves away from zero.
int RoundToInt(double value);

inline float Clamp01(float v) { return v > 0 ? std::min(v, 1.0f) : 0.0f; }  // NaN gives 0

// Clamps the factor to 0..1.
inline float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
Colour Lerp(const Colour& a, const Colour& b, float t);
// Doesn't clamp the factor: some animations overshoot.
inline Vec2 LerpUnclamped(Vec2 a, Vec2 b, float t) { return a * (1 - t) + b * t; }
inline Vec3 LerpUnclamped(Vec3 a, Vec3 b, float t) { return a * (1 - t) + b * t; }
inline float LerpUnclamped(float a, float b, float t) { return a * (1 - t) + b * t; }
// Eases progress from 0 to 1: slow at both ends.
inline float SmoothStep(float t) { return t * t * (3 - 2 * t); }

inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
// In degrees, 0 to 180; 0 if one vector has no length.
float Angle(Vec3 a, Vec3 b);
// Spherical interpolation of direction, linear interpolation of length. Opposite directions are joined by an arc, not
// through the centre. Clamps the factor to 0..1.
Vec3 Slerp(Vec3 a, Vec3 b, float t);

}  // namespace Maths
