#include "tools/art/world/GlobeView.h"

namespace {

constexpr float side = 1296;      // of the square that the camera sees, in units
constexpr float viewPerSize = 3;  // degrees

Pixel Lerp(Pixel a, Pixel b, float t) { return a * (1 - t) + b * t; }

}  // namespace

GlobeView::GlobeView(Place over, float size) : m_scale(side / 2 / std::tan(size * viewPerSize / 2 * degrees)) {
    m_ahead = Direction(over) * -1;
    m_eye = m_ahead * -distance;
    m_right = Unit(Cross({0, 1, 0}, m_ahead));
    m_up = Cross(m_ahead, m_right);
    m_sun = Unit(m_right * -0.55f + m_up * 0.6f - m_ahead * 0.58f);
}

Vec2 GlobeView::Project(Vec3 place) const {
    if (IsHidden(place)) {
        const Vec3 aside = place - m_ahead * Dot(place, m_ahead);
        const float sine = std::sqrt(1 - 1 / (distance * distance));
        place = m_ahead * (-1 / distance) + Unit(aside) * sine;
    }
    const Vec3 off = place - m_eye;
    const float depth = Dot(off, m_ahead);
    return {Dot(off, m_right) / depth * m_scale, Dot(off, m_up) / depth * m_scale};
}

GlobeView::Ray GlobeView::Follow(Vec2 point) const {
    const Vec3 ray = Unit(m_ahead + m_right * (point.x / m_scale) + m_up * (point.y / m_scale));
    const float along = Dot(m_eye, ray);
    const float beside = distance * distance - along * along;  // squared
    const float in = std::sqrt(std::max(0.0f, 1 - beside));
    return {ray, Unit(m_eye - ray * (along + in)), std::sqrt(beside)};
}

Pixel GlobeView::Shade(Pixel ground, Vec2 point) const {
    const Ray ray = Follow(point);
    const float inside = Clamp01((1 - ray.beside) * 400 + 0.5f);
    if (inside <= 0) return {};
    const float day = Smoothstep(-0.35f, 0.4f, Dot(ray.place, m_sun));
    const Pixel light = Lerp({0.40f, 0.44f, 0.72f, 1}, {1.05f, 1.03f, 0.99f, 1}, day);
    ground = {ground.r * light.r, ground.g * light.g, ground.b * light.b, 1};
    const float flat = 1 + Dot(ray.place, ray.direction);  // 1 at the rim
    ground = Lerp(ground, {0.80f, 0.94f, 1, 1}, flat * flat * flat * 0.6f);
    return Pixel{Clamp01(ground.r), Clamp01(ground.g), Clamp01(ground.b), 1} * inside;
}
