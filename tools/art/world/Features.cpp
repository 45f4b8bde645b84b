#include "tools/art/world/Features.h"

#include <algorithm>

#include "tools/art/world/Climate.h"

namespace {

constexpr int columns = 120, rows = 60;  // cells of 3 degrees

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
    m_features.push_back({{kind, size, chance}, TangentPlane(place)});
}

void Features::AddRanges(const Coast& coast, const std::vector<Vec3>& keptFree) {
    int number = 0;
    for (const Range& range : ranges) {
        for (int i = 0; i < range.count; i++, number++) {
            const float along = range.count < 2 ? 0 : float(i) / (range.count - 1) * (range.line.size() - 1);
            const size_t leg = std::min(size_t(along), range.line.size() - 2);
            const float t = along - float(leg);
            const Vec3 line = Unit(Direction(range.line[leg]) * (1 - t) + Direction(range.line[leg + 1]) * t);
            const TangentPlane around(ToPlanet(line));
            // Irregular positions, and every third one smaller, to form groups instead of lines.
            const float size = range.size * (i % 3 == 1 ? 0.72f : 0.9f + 0.2f * RandomAt(number, 1));
            const float side = range.count < 2 ? 0 : (RandomAt(number, 2) - 0.5f) * 0.9f * range.size;
            const Vec3 foot = Unit(around.m_middle + (around.m_east * side + around.m_north * (side * 0.4f)) * degrees);
            if (coast.CoastDistance(foot) < size * 0.28f || IsNearOne(keptFree, foot, 3.4f)) continue;
            const Kind kind = range.look == Range::Snow   ? Kind::Snowy
                              : range.look == Range::Rock ? Kind::Mountain
                                                          : Kind::Hill;
            Add(kind, foot, size, RandomAt(number, 3) * 2 - 1);
            AddFoothill(coast, keptFree, foot, size, number);
        }
    }
}

// A smaller one beside it, partly behind or in front.
void Features::AddFoothill(const Coast& coast, const std::vector<Vec3>& keptFree, Vec3 mountain, float size,
                           int number) {
    const float side = RandomAt(number, 4) < 0.5f ? -1.0f : 1.0f;
    const TangentPlane around(mountain);
    const Vec3 step =
        around.m_east * (side * size * 0.52f) + around.m_north * ((RandomAt(number, 5) - 0.65f) * size * 0.5f);
    const Vec3 foot = Unit(mountain + step * degrees);
    if (coast.CoastDistance(foot) < size * 0.3f || IsNearOne(keptFree, foot, 3)) return;
    Add(m_features.back().glyph.kind == Kind::Hill ? Kind::Hill : Kind::Mountain, foot, size * 0.62f,
        RandomAt(number, 6) * 2 - 1);
}

// Trees grow in patches, at randomly shifted positions of a grid.
void Features::AddWoods(const Coast& coast, const std::vector<Vec3>& keptFree) {
    constexpr float apart = 1.25f;
    std::vector<Vec3> mountains;
    for (const Feature& mountain : m_features) mountains.push_back(mountain.foot.m_middle);
    for (int row = 0; row * apart < 180; row++) {
        const float lat = 90 - row * apart;
        const int count = int(std::cos(lat * degrees) * 360 / apart);
        for (int i = 0; i < count; i++) {
            const float dx = RandomAt(row, i, 1) - 0.5f, dy = RandomAt(row, i, 2) - 0.5f;
            const Vec3 place = Direction({(i + 0.5f + dx * 0.8f) * 360 / count - 180, lat + dy * 0.8f * apart});
            const Climate climate(place);
            if (climate.wood < 0.55f || climate.cold > 0.66f || coast.CoastDistance(place) < 0.9f) continue;
            if (IsNearOne(mountains, place, 2.0f) || IsNearOne(keptFree, place, 2.6f)) continue;
            const bool isFir = climate.cold > 0.34f + 0.12f * RandomAt(row, i, 3);
            Add(isFir ? Kind::Fir : Kind::Tree, place, 0.85f + 0.35f * RandomAt(row, i, 4), dx);
        }
    }
}

void Features::Sort() {
    std::sort(m_features.begin(), m_features.end(),
              [](const Feature& a, const Feature& b) { return a.foot.m_middle.y > b.foot.m_middle.y; });
    m_featuresByCell.resize(size_t(columns) * rows);
    const Field cells(columns, rows);
    for (int y = 0; y < rows; y++) {
        for (int x = 0; x < columns; x++) {
            const Vec3 middle = cells.DirectionOf(x, y);
            for (size_t i = 0; i < m_features.size(); i++) {
                const float radius = (m_features[i].glyph.size * Glyph::reach + 2.2f) * degrees;
                const Vec3 off = m_features[i].foot.m_middle - middle;
                if (Dot(off, off) < radius * radius) m_featuresByCell[size_t(y) * columns + x].push_back(int(i));
            }
        }
    }
}

void Features::Draw(Pixel& ground, Vec3 place, float pixel) const {
    const Place p = PlaceOf(place);
    const int x = std::clamp(int((p.lon + 180) / 360 * columns), 0, columns - 1);
    const int y = std::clamp(int((90 - p.lat) / 180 * rows), 0, rows - 1);
    for (const int i : m_featuresByCell[size_t(y) * columns + x]) {
        const Feature& feature = m_features[size_t(i)];
        feature.glyph.Draw(ground, feature.foot.ToLocal(place), pixel);
    }
}
