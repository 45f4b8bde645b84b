#include "tools/art/world/Features.h"

#include <algorithm>

#include "tools/art/world/Climate.h"

namespace {

constexpr int columns = 120, rows = 60;  // cells of 3 degrees
constexpr float reach = 1.3f;            // of a feature and its shadow, in parts of its size

struct Range {
    enum Look { Rock, Snow, Green } look;
    float size;  // of a mountain, degrees on the planet
    int count;
    std::vector<Place> line;  // on earth
};

const std::vector<Range> ranges = {
    {Range::Snow, 4.0f, 7, {{-128, 57}, {-117, 50}, {-111, 44}, {-106, 38.5f}}},
    {Range::Rock, 3.2f, 2, {{-107, 35}, {-105, 32}}},
    {Range::Rock, 3.0f, 3, {{-121, 46}, {-119, 37}}},
    {Range::Green, 2.6f, 4, {{-84, 35}, {-76, 41}}},
    {Range::Snow, 3.8f, 3, {{-153, 62}, {-143, 63}}},
    {Range::Rock, 3.0f, 3, {{-107, 27}, {-100, 19.5f}}},
    {Range::Snow,
     3.6f,
     13,
     {{-76, 3}, {-78, -6}, {-72, -14}, {-67.5f, -20}, {-69.5f, -31}, {-71.5f, -40}, {-72.5f, -48}}},
    {Range::Green, 2.8f, 3, {{-45, -16}, {-46, -22}}},
    {Range::Green, 2.8f, 2, {{-65, 4.5f}, {-61, 4}}},
    {Range::Snow, 3.0f, 4, {{6.8f, 45.4f}, {13.5f, 47}}},
    {Range::Rock, 2.4f, 3, {{-1, 42.8f}, {2, 42.5f}}},
    {Range::Snow, 3.0f, 4, {{7.5f, 60.5f}, {17, 67.5f}}},
    {Range::Green, 2.6f, 2, {{24, 47.5f}, {25, 45.5f}}},
    {Range::Rock, 2.4f, 2, {{19, 43.5f}, {21.5f, 41}}},
    {Range::Green, 2.0f, 2, {{-4.8f, 57.3f}, {-3.6f, 56.9f}}},
    {Range::Snow, 3.2f, 3, {{41, 43.3f}, {47.5f, 42}}},
    {Range::Rock, 3.4f, 6, {{59, 51}, {59.5f, 58}, {61, 64}, {66, 67.5f}}},
    {Range::Rock, 3.0f, 4, {{-7, 31.5f}, {2, 34.5f}}},
    {Range::Rock, 3.0f, 2, {{6, 23.5f}, {18, 21}}},
    {Range::Green, 3.4f, 3, {{38, 12}, {39.5f, 7.5f}}},
    {Range::Snow, 3.8f, 1, {{36.5f, -3}, {36.5f, -3}}},
    {Range::Green, 2.8f, 3, {{30, -27}, {28, -31}}},
    {Range::Green, 2.6f, 2, {{11, 6}, {14, 7}}},
    {Range::Rock, 3.0f, 5, {{36, 38.5f}, {44, 37}, {49, 33}, {55, 29}}},
    {Range::Snow, 4.0f, 5, {{69, 35.5f}, {74, 39.5f}, {84, 43}}},
    {Range::Snow, 4.8f, 7, {{75, 34}, {81, 30.5f}, {88, 28.5f}, {97, 29}}},
    {Range::Rock, 3.6f, 5, {{81, 35.5f}, {90, 34.5f}, {99, 36}}},
    {Range::Rock, 3.0f, 2, {{102, 31}, {104, 28}}},
    {Range::Green, 2.8f, 4, {{110, 25.5f}, {117.5f, 27}}},
    {Range::Rock, 3.4f, 4, {{88, 49.5f}, {101, 47.5f}}},
    {Range::Rock, 3.2f, 3, {{108, 54}, {119, 56}}},
    {Range::Snow, 3.6f, 6, {{127, 66}, {139, 63}, {152, 63}, {167, 67}}},
    {Range::Snow, 3.4f, 2, {{158.5f, 54.5f}, {161, 57}}},
    {Range::Snow, 2.8f, 2, {{137.5f, 35.8f}, {140.5f, 39}}},
    {Range::Green, 2.8f, 2, {{115, 1}, {117, 4.5f}}},
    {Range::Green, 3.2f, 3, {{137, -4}, {145, -6}}},
    {Range::Green, 3.0f, 5, {{145.5f, -19}, {150.5f, -27}, {148, -36}}},
    {Range::Rock, 3.0f, 2, {{132, -23.5f}, {134, -25}}},
    {Range::Snow, 2.8f, 2, {{170.5f, -43.8f}, {172, -42.5f}}},
    {Range::Rock, 3.0f, 2, {{77.5f, 16}, {76.5f, 11.5f}}},
    {Range::Rock, 3.2f, 2, {{44.5f, 15.5f}, {42.5f, 19}}},
};

struct Tones {
    unsigned lit, shaded;
};
constexpr Tones rock{0xEBD9B4, 0xC3AB86}, green{0xAEDB88, 0x7FB96C}, snow{0xFFFFFF, 0xD3E4F2};
constexpr Tones leaves{0x8FCB74, 0x62A65F}, needles{0x6DB07A, 0x478A66};

void Lay(Pixel& ground, Pixel colour, float alpha) { ground = ground * (1 - alpha) + colour * alpha; }

// 1 inside, 0 outside, soft by a pixel; `inside` is the way to the edge in degrees.
float Edge(float inside, float pixel) { return Clamped(inside / pixel + 0.5f); }

void Shade(Pixel& ground, Vec2 at, Vec2 middle, Vec2 radii, float strength) {
    const float r = std::hypot((at.x - middle.x) / radii.x, (at.y - middle.y) / radii.y);
    const float alpha = strength * (1 - Step(0.55f, 1, r));
    ground = Pixel{ground.r * (1 - alpha), ground.g * (1 - alpha * 0.85f), ground.b * (1 - alpha * 0.7f), 1};
}

bool IsNearOne(const std::vector<Vec3>& places, Vec3 place, float degreesAway) {
    return std::any_of(places.begin(), places.end(), [&](Vec3 p) { return Angle(p, place) < degreesAway; });
}

}  // namespace

Features::Features(const Coast& coast, const std::vector<Vec3>& keptFree) {
    AddRanges(coast, keptFree);
    AddWoods(coast, keptFree);
    Sort();
}

void Features::Add(Kind kind, Vec3 place, float size, float chance) {
    m_features.push_back({kind, size, Neighbourhood(place), chance});
}

void Features::AddRanges(const Coast& coast, const std::vector<Vec3>& keptFree) {
    int number = 0;
    for (const Range& range : ranges) {
        for (int i = 0; i < range.count; i++, number++) {
            const float along = range.count < 2 ? 0 : float(i) / (range.count - 1) * (range.line.size() - 1);
            const size_t leg = std::min(size_t(along), range.line.size() - 2);
            const float t = along - float(leg);
            const Vec3 line = Unit(Direction(range.line[leg]) * (1 - t) + Direction(range.line[leg + 1]) * t);
            const Neighbourhood around(ToPlanet(line));
            // Out of line, and every third one smaller: clumps, not fences.
            const float size = range.size * (i % 3 == 1 ? 0.72f : 0.9f + 0.2f * Chance(number, 1));
            const float side = range.count < 2 ? 0 : (Chance(number, 2) - 0.5f) * 0.9f * range.size;
            const Vec3 foot = Unit(around.m_middle + (around.m_east * side + around.m_north * (side * 0.4f)) * degrees);
            if (coast.Inland(foot) < size * 0.28f || IsNearOne(keptFree, foot, 3.4f)) continue;
            const Kind kind = range.look == Range::Snow   ? Kind::Snowy
                              : range.look == Range::Rock ? Kind::Mountain
                                                          : Kind::Hill;
            Add(kind, foot, size, Chance(number, 3) * 2 - 1);
            AddFoothill(coast, keptFree, foot, size, number);
        }
    }
}

// A smaller one beside it, half hidden or half in front.
void Features::AddFoothill(const Coast& coast, const std::vector<Vec3>& keptFree, Vec3 mountain, float size,
                           int number) {
    const float side = Chance(number, 4) < 0.5f ? -1.0f : 1.0f;
    const Neighbourhood around(mountain);
    const Vec3 step =
        around.m_east * (side * size * 0.52f) + around.m_north * ((Chance(number, 5) - 0.65f) * size * 0.5f);
    const Vec3 foot = Unit(mountain + step * degrees);
    if (coast.Inland(foot) < size * 0.3f || IsNearOne(keptFree, foot, 3)) return;
    Add(m_features.back().kind == Kind::Hill ? Kind::Hill : Kind::Mountain, foot, size * 0.62f,
        Chance(number, 6) * 2 - 1);
}

// Trees stand in patches, each on its own place of a loose grid.
void Features::AddWoods(const Coast& coast, const std::vector<Vec3>& keptFree) {
    constexpr float apart = 1.25f;
    std::vector<Vec3> mountains;
    for (const Feature& mountain : m_features) mountains.push_back(mountain.foot.m_middle);
    for (int row = 0; row * apart < 180; row++) {
        const float lat = 90 - row * apart;
        const int count = int(std::cos(lat * degrees) * 360 / apart);
        for (int i = 0; i < count; i++) {
            const float dx = Chance(row, i, 1) - 0.5f, dy = Chance(row, i, 2) - 0.5f;
            const Vec3 place = Direction({(i + 0.5f + dx * 0.8f) * 360 / count - 180, lat + dy * 0.8f * apart});
            const Climate climate(place);
            if (climate.wood < 0.55f || climate.cold > 0.66f || coast.Inland(place) < 0.9f) continue;
            if (IsNearOne(mountains, place, 2.0f) || IsNearOne(keptFree, place, 2.6f)) continue;
            const bool isFir = climate.cold > 0.34f + 0.12f * Chance(row, i, 3);
            Add(isFir ? Kind::Fir : Kind::Tree, place, 0.85f + 0.35f * Chance(row, i, 4), dx);
        }
    }
}

void Features::Sort() {
    std::sort(m_features.begin(), m_features.end(),
              [](const Feature& a, const Feature& b) { return a.foot.m_middle.y > b.foot.m_middle.y; });
    m_near.resize(size_t(columns) * rows);
    const Field cells(columns, rows);
    for (int y = 0; y < rows; y++) {
        for (int x = 0; x < columns; x++) {
            const Vec3 middle = cells.DirectionOf(x, y);
            for (size_t i = 0; i < m_features.size(); i++) {
                const float radius = (m_features[i].size * reach + 2.2f) * degrees;
                const Vec3 off = m_features[i].foot.m_middle - middle;
                if (Dot(off, off) < radius * radius) m_near[size_t(y) * columns + x].push_back(int(i));
            }
        }
    }
}

void Features::Draw(Pixel& ground, Vec3 place, float pixel) const {
    const Place p = PlaceOf(place);
    const int x = std::clamp(int((p.lon + 180) / 360 * columns), 0, columns - 1);
    const int y = std::clamp(int((90 - p.lat) / 180 * rows), 0, rows - 1);
    for (const int i : m_near[size_t(y) * columns + x]) {
        const Feature& feature = m_features[size_t(i)];
        const Vec2 at = feature.foot.Find(place);
        if (std::max(std::fabs(at.x), std::fabs(at.y)) > feature.size * reach) continue;
        if (feature.kind == Kind::Tree || feature.kind == Kind::Fir)
            DrawTree(ground, feature, at, pixel);
        else
            DrawMountain(ground, feature, at, pixel);
    }
}

// A fat, rounded cone; its ridge leans a little and parts light from shade.
void Features::DrawMountain(Pixel& ground, const Feature& feature, Vec2 at, float pixel) {
    const float size = feature.size, half = size * 0.5f;
    const float height = size * (feature.kind == Kind::Hill ? 0.5f : 0.78f);
    const float base = -size * 0.2f;  // the place is the middle of the foot
    Shade(ground, at, {size * 0.16f, base + size * 0.02f}, {half * 1.2f, size * 0.2f}, 0.26f);

    const float up = (at.y - base) / height, x = at.x / half;
    if (std::fabs(x) >= 1) return;
    // Foot and top are round, the slopes between them a little hollow.
    const float foot = -0.13f * std::sqrt(std::max(0.0f, 1 - x * x));
    const float roof = feature.kind == Kind::Hill
                           ? std::sqrt(std::max(0.0f, 1 - x * x))
                           : 1.06f - std::sqrt(x * x * 1.05f + 0.0045f) - 0.05f * std::sin(x * 9 + feature.lean * 3);
    const float inside = std::min(up - foot, (roof - up) * 0.72f) * height;
    const float alpha = Edge(inside, pixel);
    if (alpha <= 0) return;

    const float ridge = (0.10f + 0.12f * feature.lean) * (1 - up) + 0.05f * std::sin(up * 11 + feature.lean * 5);
    const float shade = feature.kind == Kind::Hill ? Step(0.05f, 0.6f, x + (1 - up) * 0.2f)
                                                   : Edge((x - ridge) * half, std::max(pixel, size * 0.03f));
    const auto toned = [&](Tones tones) { return Colour(tones.lit) * (1 - shade) + Colour(tones.shaded) * shade; };
    Pixel colour = toned(feature.kind == Kind::Hill ? green : rock);
    if (feature.kind == Kind::Snowy) {
        const float line = 0.50f + 0.09f * std::sin(x * 13 + feature.lean * 4);
        const float cap = Edge((up - line) * height, pixel);
        colour = colour * (1 - cap) + toned(snow) * cap;
    }
    Lay(ground, colour, alpha);
}

void Features::DrawTree(Pixel& ground, const Feature& feature, Vec2 at, float pixel) {
    const float size = feature.size;
    Shade(ground, at, {size * 0.16f, -size * 0.06f}, {size * 0.46f, size * 0.22f}, 0.22f);
    float inside = 0, shade = 0;
    if (feature.kind == Kind::Fir) {
        const float up = at.y / size;
        inside = std::min(up + 0.12f, (0.95f - up) * 0.36f - std::fabs(at.x / size)) * size;
        shade = Edge(at.x, std::max(pixel, size * 0.12f));
    } else {
        const Vec2 middle{0, size * 0.3f};
        inside = size * 0.42f - std::hypot(at.x - middle.x, at.y - middle.y);
        shade = Edge(size * -0.30f + std::hypot(at.x + size * 0.16f, at.y - middle.y - size * 0.14f), size * 0.14f);
    }
    const Tones tones = feature.kind == Kind::Fir ? needles : leaves;
    Lay(ground, Colour(tones.lit) * (1 - shade) + Colour(tones.shaded) * shade, Edge(inside, pixel));
}
