#include "tools/art/world/Sphere.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <thread>

Vec3 Direction(Place p) {
    const float lon = p.lon * degrees, lat = p.lat * degrees;
    return {std::sin(lon) * std::cos(lat), std::sin(lat), -std::cos(lon) * std::cos(lat)};
}

Place PlaceOf(Vec3 d) { return {std::atan2(d.x, -d.z) / degrees, std::asin(std::clamp(d.y, -1.0f, 1.0f)) / degrees}; }

float Angle(Vec3 a, Vec3 b) { return std::atan2(Length(Cross(a, b)), Dot(a, b)) / degrees; }

TangentPlane::TangentPlane(Vec3 middle) : m_middle(middle) {
    m_east = Unit(Cross(middle, {0, 1, 0}));
    m_north = Cross(m_east, middle);
}

// --- the distortion that enlarges Europe

namespace {

const Vec3 lensMiddle = Direction({1, 50});
constexpr float lensRadius = 38, lensPower = 2.8f;

// The distance on earth for a distance on the planet, from the centre of the enlarged area.
float EarthDistance(float angle) {
    constexpr float a = 1 / lensPower;
    const float t = angle / lensRadius;
    return lensRadius * t * (a + t * (2 - 2 * a + t * (a - 1)));
}

Vec3 AtAngle(Vec3 place, float angle) {
    const Vec3 aside = Unit(place - lensMiddle * Dot(place, lensMiddle));
    return lensMiddle * std::cos(angle * degrees) + aside * std::sin(angle * degrees);
}

// North America is wide and low, so its places are moved away from its central latitude by this many degrees.
float LatitudeShift(Vec3 direction) {
    const Place earth = PlaceOf(direction);
    constexpr float middle = 38, height = 32, power = 0.42f;
    const float t = (earth.lat - middle) / height;
    if (std::fabs(t) >= 1 || earth.lon > 0) return 0;
    const float beside =
        Smoothstep(-152, -130, earth.lon) * Smoothstep(lensRadius, lensRadius + 12, Angle(direction, lensMiddle));
    const float flat = 1 - t * t;
    return power * height * t * flat * flat * beside;
}

}  // namespace

Vec3 ToEarth(Vec3 planet) {
    const float angle = Angle(planet, lensMiddle);
    if (angle < lensRadius) return angle < 0.001f ? planet : AtAngle(planet, EarthDistance(angle));
    const Place seen = PlaceOf(planet);
    Vec3 earth = planet;
    for (int i = 0; i < 10; i++) {
        const float by = LatitudeShift(earth);
        if (by == 0) break;
        earth = Direction({seen.lon, seen.lat - by});
    }
    return earth;
}

Vec3 ToPlanet(Vec3 earth) {
    const float angle = Angle(earth, lensMiddle);
    if (angle >= lensRadius) {
        const Place place = PlaceOf(earth);
        return Direction({place.lon, place.lat + LatitudeShift(earth)});
    }
    if (angle < 0.001f) return earth;
    float low = 0, high = lensRadius;
    for (int i = 0; i < 24; i++) {
        const float middle = (low + high) / 2;
        (EarthDistance(middle) < angle ? low : high) = middle;
    }
    return AtAngle(earth, low);
}

// --- random numbers

float RandomAt(int x, int y, int z) {
    uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(z) * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return float((h ^ (h >> 16)) & 0xffffff) / 0xffffff;
}

float Noise(Vec3 p, int octaves) {
    float sum = 0, weight = 0.5f, weights = 0;
    for (int octave = 0; octave < octaves; octave++) {
        const int x = int(std::floor(p.x)), y = int(std::floor(p.y)), z = int(std::floor(p.z));
        const auto soft = [](float t) { return t * t * (3 - 2 * t); };
        const float u = soft(p.x - float(x)), v = soft(p.y - float(y)), w = soft(p.z - float(z));
        const auto along = [&](int dy, int dz) {
            const float left = RandomAt(x, y + dy, z + dz), right = RandomAt(x + 1, y + dy, z + dz);
            return left + (right - left) * u;
        };
        const float front = along(0, 0) + (along(1, 0) - along(0, 0)) * v;
        const float back = along(0, 1) + (along(1, 1) - along(0, 1)) * v;
        sum += weight * (front + (back - front) * w);
        weights += weight;
        weight /= 2;
        p = p * 2.03f + Vec3{7, 3, 5};
    }
    return sum / weights;
}

// --- fields

Vec3 Field::DirectionOf(int x, int y) const {
    return Direction({(x + 0.5f) * 360 / m_width - 180, 90 - (y + 0.5f) * 180 / m_height});
}

// Cubic interpolation with slight smoothing, to avoid corners in coasts.
float Field::operator()(Vec3 direction) const {
    const Place place = PlaceOf(direction);
    const float fx = (place.lon + 180) / 360 * m_width - 0.5f, fy = (90 - place.lat) / 180 * m_height - 0.5f;
    const int x = int(std::floor(fx)), y = int(std::floor(fy));
    const auto weights = [](float t, float(&w)[4]) {
        const float s = 1 - t;
        w[0] = s * s * s / 6;
        w[1] = (4 - 6 * t * t + 3 * t * t * t) / 6;
        w[2] = (4 - 6 * s * s + 3 * s * s * s) / 6;
        w[3] = t * t * t / 6;
    };
    float across[4], down[4];
    weights(fx - float(x), across);
    weights(fy - float(y), down);
    float sum = 0;
    for (int j = 0; j < 4; j++) {
        const float* row = &m_values[size_t(std::clamp(y + j - 1, 0, m_height - 1)) * m_width];
        float line = 0;
        for (int i = 0; i < 4; i++) line += across[i] * row[(x + i - 1 + m_width) % m_width];
        sum += down[j] * line;
    }
    return sum;
}

void ParallelForRows(int height, const std::function<void(int y)>& work) {
    std::atomic<int> next = 0;
    const auto run = [&] {
        for (int y = next++; y < height; y = next++) work(y);
    };
    std::vector<std::jthread> helpers;
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); i++) helpers.emplace_back(run);
    run();
}
