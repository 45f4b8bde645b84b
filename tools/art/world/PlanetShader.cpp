#include "tools/art/world/PlanetShader.h"

#include <algorithm>

// As much of the shading language as the shader uses.
namespace glsl {
namespace {

struct vec2 {
    float x = 0, y = 0;
    vec2() = default;
    vec2(double a, double b) : x(float(a)), y(float(b)) {}
    friend vec2 operator-(vec2 a, vec2 b) { return {a.x - b.x, a.y - b.y}; }
};
struct vec3 {
    float x = 0, y = 0, z = 0;
    vec3() = default;
    vec3(double a, double b, double c) : x(float(a)), y(float(b)), z(float(c)) {}
    friend vec3 operator+(vec3 a, vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend vec3 operator-(vec3 a, vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend vec3 operator*(vec3 a, vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend vec3 operator*(vec3 a, double s) { return {a.x * s, a.y * s, a.z * s}; }
};
struct vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    vec4() = default;
    vec4(double a, double b, double c, double d) : x(float(a)), y(float(b)), z(float(c)), w(float(d)) {}
    friend vec4 operator+(vec4 a, vec4 b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend vec4 operator*(vec4 a, double s) { return {a.x * s, a.y * s, a.z * s, a.w * s}; }
};

using std::abs, std::sin, std::sqrt;
double min(double a, double b) { return a < b ? a : b; }
double max(double a, double b) { return a > b ? a : b; }
double clamp(double v, double low, double high) { return min(max(v, low), high); }
vec3 clamp(vec3 v, double low, double high) {
    return {clamp(v.x, low, high), clamp(v.y, low, high), clamp(v.z, low, high)};
}
double smoothstep(double from, double to, double v) {
    const double t = clamp((v - from) / (to - from), 0, 1);
    return t * t * (3 - 2 * t);
}
vec3 mix(vec3 a, vec3 b, double t) { return a * (1 - t) + b * t; }
double dot(vec3 a, vec3 b) { return double(a.x) * b.x + double(a.y) * b.y + double(a.z) * b.z; }
vec3 normalize(vec3 v) { return v * (1 / sqrt(dot(v, v))); }

struct sampler2D {
    const std::function<Pixel(Vec3)>* m_ground = nullptr;
};
vec4 texture(const sampler2D& sampler, vec2 uv) {
    if (!sampler.m_ground) return {};
    const Pixel p = (*sampler.m_ground)(Direction({(uv.x - 0.5f) * 360, 90 - uv.y * 180}));
    return {p.r, p.g, p.b, 1};
}

#define uniform thread_local
uniform sampler2D picture;
uniform vec3 world;
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"
#include "assets/shaders/planet.glsl"
#pragma GCC diagnostic pop
#undef uniform

}  // namespace
}  // namespace glsl

PlanetView::PlanetView(Place over) {
    constexpr float distance = 4.4f;
    ahead = Direction(over) * -1;
    eye = ahead * -distance;
    right = Unit(Cross({0, 1, 0}, ahead));
    up = Cross(ahead, right);
}

Pixel SeePlanet(const PlanetView& view, float x, float y, const std::function<Pixel(Vec3 place)>& ground) {
    const Vec3 at = view.eye + view.ahead + view.right * x + view.up * y;
    const Vec3 sun = Unit(view.right * -0.55f + view.up * 0.6f - view.ahead * 0.58f);
    glsl::picture.m_ground = &ground;
    glsl::world = {at.x, at.y, at.z};
    glsl::eye = {view.eye.x, view.eye.y, view.eye.z, 0.001};
    glsl::sun = {sun.x, sun.y, sun.z, 0};
    const glsl::vec4 seen = glsl::Shade({}, {1, 1, 1, 1});
    return {seen.x, seen.y, seen.z, seen.w};
}
