#include "engine/base/Maths.h"

#include <limits>

Quat Quat::operator*(const Quat& o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
            w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
}

Vec3 Quat::operator*(Vec3 v) const {
    const Vec3 axis{x, y, z};
    const Vec3 t = Maths::Cross(axis, v) * 2;
    return v + t * w + Maths::Cross(axis, t);
}

Quat Quat::Normalised() const {
    const float length = std::sqrt(x * x + y * y + z * z + w * w);
    if (!(length > 0)) return {};
    return {x / length, y / length, z / length, w / length};
}

Quat Quat::FromAxis(Vec3 axis, float degrees) {
    const float half = degrees * Maths::RADIANS_PER_DEGREE / 2;
    const Vec3 n = axis.Normalised() * std::sin(half);
    return {n.x, n.y, n.z, std::cos(half)};
}

Quat Quat::FromEuler(Vec3 degrees) {
    return FromAxis({0, 1, 0}, degrees.y) * FromAxis({1, 0, 0}, degrees.x) * FromAxis({0, 0, 1}, degrees.z);
}

Vec3 Quat::ToEuler() const {
    const auto turn = [](float radians) {
        float degrees = radians / Maths::RADIANS_PER_DEGREE;
        if (degrees < 0) degrees += 360;
        return degrees >= 360 || std::abs(degrees) < 1e-5f ? 0.0f : degrees;
    };
    const float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    if (std::abs(sinX) > 0.99999f) {  // gimbal lock (looking straight up or down): use y only
        return {turn(std::asin(sinX)), turn(2 * std::atan2(y, w)), 0};
    }
    return {turn(std::asin(sinX)), turn(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
            turn(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}

Quat Quat::Slerp(Quat from, Quat to, float factor) {
    factor = Maths::Clamp01(factor);
    float dot = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
    if (dot < 0) {
        to = {-to.x, -to.y, -to.z, -to.w};
        dot = -dot;
    }
    float a = 1 - factor, b = factor;
    if (dot < 0.9995f) {
        const float angle = std::acos(dot);
        a = std::sin(a * angle) / std::sin(angle);
        b = std::sin(b * angle) / std::sin(angle);
    }
    return Quat{a * from.x + b * to.x, a * from.y + b * to.y, a * from.z + b * to.z, a * from.w + b * to.w}
        .Normalised();
}

namespace {

// A horizontal direction perpendicular to `unit`.
Vec3 Perpendicular(Vec3 unit) {
    const Vec3 level = Maths::Cross({0, 1, 0}, unit);
    return level.Length() > 1e-4f ? level.Normalised() : Vec3{1, 0, 0};
}

}  // namespace

Quat Quat::LookAlong(Vec3 direction, Vec3 up) {
    const Vec3 z = direction.Normalised();
    if (z == Vec3{}) return {};
    Vec3 x = Maths::Cross(up, z);
    x = x.Length() > 1e-5f * up.Length() ? x.Normalised() : Perpendicular(z);
    const Vec3 y = Maths::Cross(z, x);
    // Shepperd's method: derives the quaternion from a component that isn't close to zero, for accuracy.
    const float trace = x.x + y.y + z.z;
    if (trace > 0) return Quat{y.z - z.y, z.x - x.z, x.y - y.x, 1 + trace}.Normalised();
    if (x.x > y.y && x.x > z.z) return Quat{1 + x.x - y.y - z.z, x.y + y.x, z.x + x.z, y.z - z.y}.Normalised();
    if (y.y > z.z) return Quat{x.y + y.x, 1 + y.y - x.x - z.z, y.z + z.y, z.x - x.z}.Normalised();
    return Quat{z.x + x.z, y.z + z.y, 1 + z.z - x.x - y.y, x.y - y.x}.Normalised();
}

Quat Quat::Between(Vec3 from, Vec3 to) {
    from = from.Normalised();
    to = to.Normalised();
    const float cosine = Maths::Dot(from, to);
    if (cosine < -0.99999f) return FromAxis(Perpendicular(from), 180);
    const Vec3 axis = Maths::Cross(from, to);
    return Quat{axis.x, axis.y, axis.z, 1 + cosine}.Normalised();
}

namespace Maths {

float Angle(Vec3 a, Vec3 b) {
    // atan2, because acos is inaccurate for small angles.
    return std::atan2(Cross(a, b).Length(), Dot(a, b)) / RADIANS_PER_DEGREE;
}

Vec3 Slerp(Vec3 a, Vec3 b, float t) {
    t = Clamp01(t);
    const float lengthA = a.Length(), lengthB = b.Length();
    if (lengthA <= 0 || lengthB <= 0) return LerpUnclamped(a, b, t);
    const Vec3 from = a / lengthA, to = b / lengthB;
    const float cosine = Dot(from, to);
    const Vec3 across = to - from * cosine;
    const Vec3 side = cosine < 0 && across.Length() < 1e-4f ? Perpendicular(from) : across.Normalised();
    const float angle = Angle(a, b) * RADIANS_PER_DEGREE * t;
    return (from * std::cos(angle) + side * std::sin(angle)) * (lengthA + (lengthB - lengthA) * t);
}

int ToInt(double value) {
    if (std::isnan(value)) return 0;
    if (value >= std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
    if (value <= std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
    return static_cast<int>(value);
}

int RoundToInt(double value) { return ToInt(std::round(value)); }

Colour Lerp(const Colour& a, const Colour& b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

}  // namespace Maths
