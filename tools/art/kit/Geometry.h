#pragma once

#include <cmath>
#include <numbers>

// Points, frames and walls for describing buildings.
// A cell is 10 x 10 units: x points to the upper right of the picture, y to the upper left, z up. The camera is in
// front of the corner (0, 0), so only walls facing -x ("left") and -y ("right") are visible.

constexpr float tau = 2 * std::numbers::pi_v<float>;

struct Vec2 {
    float x = 0, y = 0;
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
    friend Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
};

inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float Length(Vec3 a) { return std::sqrt(Dot(a, a)); }
inline Vec3 Unit(Vec3 a) {
    const float length = Length(a);
    return length > 0 ? a * (1 / length) : a;
}

// A coordinate system: position and rotation of a part. Everything built within a frame uses its axes.
struct Frame {
    Vec3 origin;
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};

    Vec3 TransformDirection(Vec3 d) const { return x * d.x + y * d.y + z * d.z; }
    Vec3 TransformPoint(Vec3 p) const { return origin + TransformDirection(p); }
    Frame Within(const Frame& outer) const {
        return {outer.TransformPoint(origin), outer.TransformDirection(x), outer.TransformDirection(y),
                outer.TransformDirection(z)};
    }
};

// Rotated counter-clockwise (seen from above) or scaled around a fixed point.
inline Frame Turned(float degrees, Vec3 around = {5, 5, 0}) {
    const float angle = degrees / 360 * tau, c = std::cos(angle), s = std::sin(angle);
    Frame frame{{}, {c, s, 0}, {-s, c, 0}, {0, 0, 1}};
    frame.origin = around - frame.TransformDirection(around);
    return frame;
}
inline Frame Resized(float scale, Vec3 around = {5, 5, 0}) {
    return {around * (1 - scale), {scale, 0, 0}, {0, scale, 0}, {0, 0, scale}};
}
inline Frame Moved(Vec3 by) { return {by}; }

// An upright wall from `start` to `end`, left to right as seen from outside. Positions on it are the distance from its
// left end and the height above its lower edge.
struct Wall {
    Vec3 start, end;
    float height = 0;

    float Width() const { return Length(end - start); }
    Vec3 Along() const { return Unit(end - start); }
    Vec3 Outward() const { return {Along().y, -Along().x, 0}; }
    // The part between two heights, or between two distances from the left end.
    Wall Band(float from, float to) const { return {start + Vec3{0, 0, from}, end + Vec3{0, 0, from}, to - from}; }
    Wall Span(float from, float to) const { return {start + Along() * from, start + Along() * to, height}; }
};

// A section of the wall of a round tower. 0 degrees faces the viewer, positive angles are further right. For an
// octagonal tower use 0.924 of its radius and steps of 45 degrees.
inline Wall TowerWall(Vec3 foot, float radius, float degrees, float width, float height) {
    const float angle = (0.625f + degrees / 360) * tau;
    const Vec3 out{std::cos(angle), std::sin(angle), 0}, along{-out.y, out.x, 0};
    const Vec3 middle = foot + out * radius;
    return {middle - along * (width / 2), middle + along * (width / 2), height};
}

// A box: its corner nearest to the camera, then width (x), depth (y) and height (z).
struct Block {
    float x, y, z, width, depth, height;

    float Top() const { return z + height; }
    Vec3 Middle() const { return {x + width / 2, y + depth / 2, z}; }
    Vec3 TopMiddle() const { return {x + width / 2, y + depth / 2, Top()}; }
    Wall Left() const { return {{x, y + depth, z}, {x, y, z}, height}; }
    Wall Right() const { return {{x, y, z}, {x + width, y, z}, height}; }
    // A block on top of this one, larger by `out` on all sides (smaller if negative).
    Block Above(float newHeight, float out = 0) const {
        return {x - out, y - out, Top(), width + 2 * out, depth + 2 * out, newHeight};
    }
    // The same block, larger by `out` on all sides, with a new height.
    Block Around(float newHeight, float out) const {
        return {x - out, y - out, z, width + 2 * out, depth + 2 * out, newHeight};
    }
};

// A block around the centre of the cell, or around another point.
inline Block Centred(float width, float depth, float height, Vec3 at = {5, 5, 0}) {
    return {at.x - width / 2, at.y - depth / 2, at.z, width, depth, height};
}
