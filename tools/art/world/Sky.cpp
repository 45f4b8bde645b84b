#include "tools/art/world/Sky.h"

#include <algorithm>

namespace {

// --- clouds: rows of puffs with a flat base

struct Puff {
    TangentPlane middle;
    float radius;        // degrees
    TangentPlane cloud;  // its east axis is the flat base of all puffs
};

std::vector<Puff> MakeClouds() {
    constexpr int clouds = 25;
    std::vector<Puff> puffs;
    for (int cloud = 0; cloud < clouds; cloud++) {
        // Evenly distributed over the globe, except at the poles.
        const float lat = std::asin((cloud + 0.5f) / clouds * 1.6f - 0.8f) / degrees;
        const float lon = std::fmod(cloud * 137.51f, 360.0f) - 180;
        const TangentPlane around(Direction({lon, lat}));
        const int count = 4 + int(RandomAt(cloud, 1) * 4.99f);
        float x = 0;
        for (int i = 0; i < count; i++) {
            const float swell = std::sin((i + 0.8f) / (count + 0.6f) * tau / 2);
            const float radius = (1.5f + 1.1f * RandomAt(cloud, i, 2)) * (0.55f + 0.75f * swell);
            x += radius * 0.62f;
            const Vec3 middle = around.m_middle + (around.m_east * x + around.m_north * (radius * 0.5f)) * degrees;
            puffs.push_back({TangentPlane(Unit(middle)), radius, around});
            x += radius * 0.62f;
        }
    }
    return puffs;
}

struct Cloud {
    float depth = -1;  // distance from the edge in degrees, negative outside
    float height = 0;  // 0 to 1
};

Cloud CloudAt(const std::vector<Puff>& puffs, Vec3 place) {
    Cloud cloud;
    for (const Puff& puff : puffs) {
        if (Dot(place, puff.middle.m_middle) < 0.99f) continue;
        const Vec2 at = puff.middle.ToLocal(place);
        const float r = std::hypot(at.x, at.y) / puff.radius;
        const float depth = std::min((1 - r) * puff.radius, puff.cloud.ToLocal(place).y);
        cloud.depth = std::max(cloud.depth, depth);
        if (depth < -0.25f) continue;
        // The rim rises over several pixels, to avoid visible steps.
        const float rim = 0.32f * Clamp01(depth / 0.5f + 0.5f);
        const float dome = std::sqrt(std::max(1 - r * r, 0.0f)) * (0.5f + 0.5f * puff.radius / 3.2f);
        cloud.height = std::max({cloud.height, rim, dome * Clamp01(depth / 0.5f)});
    }
    return cloud;
}

// --- city lights

struct CityCluster {
    Place middle;  // on earth
    float spread;  // degrees
    int cities;
};
constexpr CityCluster clusters[] = {
    {{-74, 41}, 3, 9},  {{-80, 36}, 5, 12}, {{-87, 41}, 4, 10}, {{-96, 32}, 4, 8},   {{-119, 35}, 3, 7},
    {{-122, 47}, 2, 4}, {{-99, 19}, 3, 8},  {{-75, 5}, 4, 7},   {{-46, -23}, 4, 12}, {{-38, -9}, 4, 7},
    {{-59, -34}, 3, 7}, {{-71, -33}, 2, 3}, {{-77, -11}, 2, 3}, {{-2, 53}, 3, 12},   {{3, 49}, 3, 10},
    {{10, 51}, 4, 14},  {{12, 44}, 3, 8},   {{-4, 40}, 3, 7},   {{20, 51}, 4, 8},    {{37, 56}, 5, 10},
    {{50, 55}, 6, 8},   {{68, 56}, 8, 6},   {{30, 40}, 3, 7},   {{31, 30}, 2, 9},    {{4, 8}, 3, 10},
    {{9, 10}, 3, 6},    {{37, -2}, 3, 6},   {{28, -27}, 3, 7},  {{18, -34}, 1, 2},   {{45, 33}, 3, 5},
    {{52, 35}, 2, 5},   {{70, 30}, 4, 10},  {{77, 28}, 4, 16},  {{83, 25}, 4, 12},   {{88, 23}, 3, 12},
    {{73, 18}, 3, 8},   {{78, 12}, 3, 10},  {{101, 14}, 3, 6},  {{106, 12}, 3, 6},   {{104, 30}, 3, 8},
    {{113, 34}, 4, 14}, {{117, 38}, 3, 10}, {{120, 31}, 3, 12}, {{113, 23}, 2, 9},   {{127, 37}, 2, 6},
    {{136, 35}, 3, 9},  {{140, 36}, 2, 7},  {{121, 15}, 2, 5},  {{108, -7}, 4, 10},  {{151, -33}, 2, 4},
    {{145, -37}, 2, 4}, {{153, -27}, 1, 2}, {{125, 44}, 3, 6},  {{83, 55}, 4, 4},
};

struct Light {
    Vec3 middle;
    float radius, strength;
};

std::vector<Light> MakeLights(const Coast& coast) {
    std::vector<Light> lights;
    int number = 0;
    for (const CityCluster& cluster : clusters) {
        const TangentPlane around(ToPlanet(Direction(cluster.middle)));
        for (int i = 0; i < cluster.cities; i++, number++) {
            const float way = cluster.spread * std::sqrt(RandomAt(number, 1)) * 1.3f, angle = RandomAt(number, 2) * tau;
            const Vec3 step = around.m_east * (way * std::cos(angle)) + around.m_north * (way * std::sin(angle));
            const Vec3 place = Unit(around.m_middle + step * degrees);
            if (coast.CoastDistance(place) < 0.5f) continue;
            lights.push_back(
                {place, i == 0 ? 0.62f : 0.26f + 0.2f * RandomAt(number, 3), 0.65f + 0.35f * RandomAt(number, 4)});
        }
    }
    return lights;
}

// --- waves: short arcs far from land

float WaveAt(const Coast& coast, Vec3 place) {
    constexpr float apart = 7;
    const Place p = PlaceOf(place);
    if (std::fabs(p.lat) > 62) return 0;
    const int row = int(std::floor(p.lat / apart));
    const float lat = (row + 0.5f) * apart;
    const int count = int(std::cos(lat * degrees) * 360 / apart);
    const int column = int(std::floor((p.lon + 180) / 360 * count));
    if (RandomAt(row, column, 5) < 0.45f) return 0;
    const float lon = (column + 0.5f + (RandomAt(row, column, 6) - 0.5f) * 0.4f) * 360 / count - 180;
    const Vec3 middle = Direction({lon, lat + (RandomAt(row, column, 7) - 0.5f) * 2.5f});
    if (coast.CoastDistance(middle) > -3.5f) return 0;
    const Vec2 at = TangentPlane(middle).ToLocal(place);
    // Two adjacent arcs.
    const float x = std::fabs(std::fabs(at.x) - 0.75f), bow = 0.32f - x * x * 0.75f;
    return Clamp01((0.17f - std::fabs(at.y - bow)) / 0.12f) * Clamp01((0.8f - x) / 0.1f);
}

}  // namespace

Picture DrawClouds(int width, int height) {
    const std::vector<Puff> puffs = MakeClouds();
    const Field grid(width, height);
    constexpr float aside = 1.8f, down = 1.6f;  // distance of the shadows in degrees
    Picture clouds(width, height);
    ParallelForRows(height, [&](int y) {
        for (int x = 0; x < width; x++) {
            const Vec3 place = grid.DirectionOf(x, y);
            const Place at = PlaceOf(place);
            const Cloud cloud = CloudAt(puffs, place);
            const float towardsSun = CloudAt(puffs, Direction({at.lon - aside, std::min(at.lat + down, 90.0f)})).height;
            clouds.At(x, y) = {Clamp01(0.5f + cloud.depth), Clamp01(0.5f + (cloud.height - towardsSun) * 0.9f),
                               Smoothstep(0.05f, 0.5f, towardsSun), 1};
        }
    });
    return clouds;
}

void AddLightsAndRipples(Picture& planet, const Coast& coast) {
    constexpr float unmarked = 239, range = 16;  // of 255
    const Field grid(planet.Width(), planet.Height());
    const std::vector<Light> lights = MakeLights(coast);
    ParallelForRows(planet.Height(), [&](int y) {
        for (int x = 0; x < planet.Width(); x++) {
            const Vec3 place = grid.DirectionOf(x, y);
            float mark = -WaveAt(coast, place);
            for (const Light& light : lights) {
                if (Dot(place, light.middle) < 0.9998f) continue;
                const float r = Angle(place, light.middle) / light.radius;
                if (r < 1) mark = std::max(mark, light.strength * (1 - Smoothstep(0.35f, 1, r)));
            }
            planet.At(x, y) = planet.At(x, y) * ((unmarked + range * mark) / 255);
        }
    });
}
