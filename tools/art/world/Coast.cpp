/*
 * Turns coast and country outlines into two grids over the globe: the signed distance to the
 * coast, positive on land, and the area covered by the country. Rings are read, smoothed and moved
 * to the planet's coordinates, then filled line by line; a distance transform finds the nearest
 * piece of coast for each grid point. The hand-drawn Hong Kong is blended in afterwards, and the
 * country's area is widened last because that step needs the final coast. Later queries only
 * sample the grids.
 */
#include "tools/art/world/Coast.h"

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>

namespace {

constexpr int width = 2048, height = 1024;
constexpr float minIslandArea = 0.43f;  // square degrees: smaller islands are left out

using Ring = Coast::Ring;

// Removes the jump at the date line, so that neighbours can be interpolated: 179 followed by -179
// becomes 179, 181. Longitudes may therefore leave the range of -180 to 180, and a ring around a
// pole ends 360 degrees from its start.
void Unwrap(Ring& ring) {
    for (size_t i = 1; i < ring.size(); i++) {
        while (ring[i].lon - ring[i - 1].lon > 180) ring[i].lon -= 360;
        while (ring[i].lon - ring[i - 1].lon < -180) ring[i].lon += 360;
    }
}

// A ring around the pole is closed across it.
void CloseOverPole(Ring& ring) {
    // An ordinary ring ends where it began. One that ends a full turn away is led down to latitude
    // -90, back along it and up to its start, so that Fill gets a closed shape. This only suits
    // the south pole.
    if (std::fabs(ring.back().lon - ring.front().lon) < 180) return;
    const Place start = ring.front();
    ring.push_back({ring.back().lon, -90});
    ring.push_back({start.lon, -90});
    ring.push_back(start);
}

// Smooths the corners twice, because real coastlines are too detailed for a toy planet.
Ring Rounded(Ring ring) {
    // Cuts each corner by replacing every edge with the points at a quarter and three quarters of
    // it, so two rounds give four times as many points. The ring must be closed, with its last
    // point equal to its first; the first new point is repeated to keep it so.
    for (int round = 0; round < 2; round++) {
        Ring next;
        for (size_t i = 0; i + 1 < ring.size(); i++) {
            const Place a = ring[i], b = ring[i + 1];
            next.push_back({a.lon * 0.75f + b.lon * 0.25f, a.lat * 0.75f + b.lat * 0.25f});
            next.push_back({a.lon * 0.25f + b.lon * 0.75f, a.lat * 0.25f + b.lat * 0.75f});
        }
        next.push_back(next.front());
        ring = std::move(next);
    }
    return ring;
}

// The order matters. Rounding averages longitudes and so needs an unwrapped ring. Rings around the
// pole are not rounded, as closing them would draw an edge across the whole map. The conversion to
// the planet can bring back jumps at the date line, hence the second Unwrap, and only then can the
// pole be closed.
Ring Read(const nlohmann::json& points) {
    Ring ring;
    for (const auto& point : points) ring.push_back({point[0], point[1]});
    Unwrap(ring);
    if (std::fabs(ring.back().lon - ring.front().lon) < 180) ring = Rounded(std::move(ring));
    for (Place& place : ring) place = PlaceOf(ToPlanet(Direction(place)));
    Unwrap(ring);
    CloseOverPole(ring);
    return ring;
}

// Sums the strips between each edge and the equator. The sine of the latitude accounts for the
// narrowing towards the poles: a square of 10 by 10 degrees beside the equator gives about 99.5.
// The sign depends on the ring's direction and is dropped.
float AreaOf(const Ring& ring) {
    float area = 0;
    for (size_t i = 0; i + 1 < ring.size(); i++) {
        const Place a = ring[i], b = ring[i + 1];
        area += (b.lon - a.lon) * (std::sin(a.lat * degrees) + std::sin(b.lat * degrees)) / 2 / degrees;
    }
    return std::fabs(area);
}

// Toggles the points inside the ring, so that inner rings become holes.
void Fill(Field& field, const std::vector<Ring>& polygon) {
    for (int y = 0; y < height; y++) {
        const float lat = 90 - (y + 0.5f) * 180 / height;
        std::vector<float> crossings;
        for (const Ring& ring : polygon) {
            for (size_t i = 0; i + 1 < ring.size(); i++) {
                const Place a = ring[i], b = ring[i + 1];
                // Counting only one end as inclusive makes a corner exactly on the line count
                // correctly, and it skips level edges, which would divide by zero below.
                if ((a.lat > lat) == (b.lat > lat)) continue;
                crossings.push_back(a.lon + (lat - a.lat) / (b.lat - a.lat) * (b.lon - a.lon));
            }
        }
        std::sort(crossings.begin(), crossings.end());
        for (size_t i = 0; i + 1 < crossings.size(); i += 2) {
            // Takes the points whose centres lie between the two crossings. From 10.2 to 12.7
            // these are 10, 11 and 12, as ceil(9.7) = 10 and ceil(12.2) = 13 is excluded.
            const int from = int(std::ceil((crossings[i] + 180) / 360 * width - 0.5f));
            const int to = int(std::ceil((crossings[i + 1] + 180) / 360 * width - 0.5f));
            for (int x = from; x < to; x++) {
                // Unwrapped rings can extend past either side of the map, so x is wrapped around.
                float& value = field.At((x % width + width) % width, y);
                value = value > 0 ? 0.0f : 1.0f;
            }
        }
    }
}

// --- distance to the coast

struct Shore {
    Vec3 from, to;
    float DistanceTo(Vec3 place) const {  // squared, in a straight line through the globe
        const Vec3 along = to - from;
        const float length = Dot(along, along);
        // Limits the nearest point to the piece itself; a piece of length zero, from a repeated
        // point, counts as its start.
        const float t = length > 0 ? std::clamp(Dot(place - from, along) / length, 0.0f, 1.0f) : 0;
        const Vec3 off = place - from - along * t;
        return Dot(off, off);
    }
};

// Propagates the nearest piece of coast from point to point until all points know theirs.
class DistanceTransform {
public:
    explicit DistanceTransform(const Field& grid)
        : m_nearest(size_t(width) * height, -1), m_directions(m_nearest.size()) {
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) m_directions[size_t(y) * width + x] = grid.DirectionOf(x, y);
    }

    void Add(const Ring& ring) {
        for (size_t i = 0; i + 1 < ring.size(); i++) {
            if (ring[i].lat < -89 || ring[i + 1].lat < -89) continue;  // closes a ring across the pole: not a coast
            const Vec3 from = Direction(ring[i]), to = Direction(ring[i + 1]);
            // Long edges are split, so that each part is entered in the grid near where it lies.
            // There is at least one step, even if both ends coincide.
            const int steps = 1 + int(Angle(from, to) / 0.1f);
            for (int step = 0; step < steps; step++) {
                const float s = float(step) / steps, t = float(step + 1) / steps;
                m_shores.push_back({from * (1 - s) + to * s, from * (1 - t) + to * t});
                // Points between the ends lie on the straight chord, a little inside the globe, so
                // they are brought back to length 1 first.
                const Place place = PlaceOf(Unit(m_shores.back().from));
                const int x = std::clamp(int((place.lon + 180) / 360 * width), 0, width - 1);
                const int y = std::clamp(int((90 - place.lat) / 180 * height), 0, height - 1);
                for (int dy = -1; dy <= 1; dy++)
                    for (int dx = -1; dx <= 1; dx++) UpdateNearest(x + dx, y + dy, int(m_shores.size()) - 1);
            }
        }
    }

    // One sweep carries the coasts southwards and one northwards, each row taking over from the
    // row just finished. The second round lets them reach points that need a change of direction.
    void Spread() {
        for (int round = 0; round < 2; round++) {
            for (int y = 0; y < height; y++) SpreadRow(y, -1);
            for (int y = height - 1; y >= 0; y--) SpreadRow(y, 1);
        }
    }

    float At(int x, int y) const {
        const size_t i = size_t(y) * width + x;
        // Converts the straight distance to an angle in degrees: 1 gives 60. A point without any
        // coast gets 2, the globe's diameter, and so 180 degrees.
        const float chord = m_nearest[i] < 0 ? 2 : std::sqrt(m_shores[m_nearest[i]].DistanceTo(m_directions[i]));
        return 2 * std::asin(std::min(1.0f, chord / 2)) / degrees;
    }

private:
    // Keeps the nearer of the known and the offered piece. Columns wrap around at the date line;
    // rows beyond the poles and the shore -1, for none, are ignored.
    void UpdateNearest(int x, int y, int shore) {
        if (y < 0 || y >= height || shore < 0) return;
        const size_t i = size_t(y) * width + (x + width) % width;
        int& mine = m_nearest[i];
        if (mine == shore) return;
        if (mine < 0 || m_shores[shore].DistanceTo(m_directions[i]) < m_shores[mine].DistanceTo(m_directions[i]))
            mine = shore;
    }
    int NearestOf(int x, int y) const {
        return y < 0 || y >= height ? -1 : m_nearest[size_t(y) * width + (x + width) % width];
    }
    void SpreadRow(int y, int from) {
        for (int x = 0; x < width; x++)
            for (int dx = -1; dx <= 1; dx++) UpdateNearest(x, y, NearestOf(x + dx, y + from));
        // Both runs cover 16 columns twice, so that a coast found on one side of the date line
        // also spreads across it.
        for (int x = 0; x < width + 16; x++) UpdateNearest(x % width, y, NearestOf(x % width - 1, y));
        for (int x = width + 16; x > 0; x--) UpdateNearest(x % width, y, NearestOf(x % width + 1, y));
    }

    // Index into m_shores, or -1 while no coast is known. It must stay declared before
    // m_directions, whose size is taken from it.
    std::vector<int> m_nearest;
    std::vector<Vec3> m_directions;
    std::vector<Shore> m_shores;
};

// --- Hong Kong, half a degree wide in reality, drawn by hand

struct Capsule {  // a line with round ends
    Place from, to;
    float radius;
};
// Water that is cleared around the enlarged Hong Kong before its land is added.
constexpr Capsule bay[] = {{{111.4f, 25.4f}, {111.2f, 20.6f}, 1.3f},
                           {{116.8f, 25.6f}, {117.0f, 20.6f}, 1.3f},
                           {{110.6f, 19.9f}, {117.0f, 19.7f}, 1.9f},
                           {{113.0f, 21.9f}, {115.3f, 21.9f}, 0.8f}};
constexpr Capsule hongKong[] = {{{114.0f, 27.6f}, {114.1f, 23.85f}, 1.6f},    // the peninsula
                                {{114.2f, 23.3f}, {114.2f, 22.85f}, 0.8f},    // its tip
                                {{115.5f, 25.4f}, {116.2f, 24.2f}, 0.6f},     // its eastern arm
                                {{112.75f, 20.75f}, {115.6f, 20.8f}, 1.0f},   // the island
                                {{114.0f, 20.2f}, {114.4f, 19.75f}, 0.8f},    // its hills
                                {{115.6f, 20.0f}, {115.75f, 19.75f}, 0.35f},  // and a bay between them
                                {{110.2f, 21.5f}, {111.0f, 22.3f}, 0.7f},     // the larger one in the west
                                {{112.2f, 18.7f}, {112.45f, 18.35f}, 0.4f},   // small ones
                                {{116.3f, 22.3f}, {116.45f, 22.15f}, 0.32f},
                                {{112.0f, 22.65f}, {112.05f, 22.55f}, 0.28f}};

// Positive inside, up to the radius on the middle line, and negative outside. Both ends of the
// capsule must differ, otherwise the division has no result.
float DistanceInside(const Capsule& capsule, Vec2 at, const TangentPlane& around) {
    const Vec2 a = around.ToLocal(Direction(capsule.from)), b = around.ToLocal(Direction(capsule.to));
    const Vec2 along{b.x - a.x, b.y - a.y};
    const float t =
        Clamp01(((at.x - a.x) * along.x + (at.y - a.y) * along.y) / (along.x * along.x + along.y * along.y));
    return capsule.radius - std::hypot(at.x - a.x - along.x * t, at.y - a.y - along.y * t);
}

// Smooth maximum: joins both shapes with a rounded corner.
float SmoothMax(float a, float b) {
    // Equal values gain the most, 0.5 / 4 = 0.125; from a difference of 0.5 on it is the plain
    // maximum.
    constexpr float corner = 0.5f;
    const float h = std::max(corner - std::fabs(a - b), 0.0f) / corner;
    return std::max(a, b) + h * h * corner / 4;
}

void AddHongKong(Field& inland) {
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            float& value = inland.At(x, y);
            value = Coast::WithHongKong(inland.DirectionOf(x, y), value);
        }
    }
}

// Extends the area of a country beyond its coast, so that its colour covers all of its land.
void Dilate(Field& ours, Field& inland) {
    for (int round = 0; round < 4; round++) {
        // Reading from a copy limits the growth to one grid point per round, four in total.
        // Without it, the area would run eastwards along the whole row.
        Field before = ours;
        for (int y = 1; y < height - 1; y++) {
            for (int x = 0; x < width; x++) {
                // Points clearly on land stay as they are, so that borders with neighbouring
                // countries don't move.
                if (inland.At(x, y) > 0.3f) continue;
                const int left = (x + width - 1) % width, right = (x + 1) % width;
                ours.At(x, y) = std::max({before.At(x, y), before.At(left, y), before.At(right, y), before.At(x, y - 1),
                                          before.At(x, y + 1)});
            }
        }
    }
}

}  // namespace

Coast::Coast(const std::string& outlines) : m_coastDistances(width, height), m_countryCoverage(width, height) {
    std::ifstream file(outlines);
    const nlohmann::json table = nlohmann::json::parse(file);
    Field land(width, height);
    DistanceTransform distances(land);
    for (const auto& polygon : table["land"]) {
        std::vector<Ring> rings;
        for (const auto& points : polygon) rings.push_back(Read(points));
        // Keeps every ring, including those of small islands, which are left out of the grids only
        // after this.
        m_land.insert(m_land.end(), rings.begin(), rings.end());
        if (AreaOf(rings[0]) < minIslandArea) continue;
        // Small holes go too. The same rings then serve for filling and for distances, so that the
        // sign changes exactly where the distance is zero.
        std::erase_if(rings, [](const Ring& ring) { return AreaOf(ring) < minIslandArea; });
        Fill(land, rings);
        for (const Ring& ring : rings) distances.Add(ring);
    }
    distances.Spread();
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) m_coastDistances.At(x, y) = distances.At(x, y) * (land.At(x, y) > 0 ? 1 : -1);
    for (const auto& [code, polygons] : table["countries"].items()) {
        for (const auto& polygon : polygons) {
            std::vector<Ring> rings;
            for (const auto& points : polygon) rings.push_back(Read(points));
            Fill(m_countryCoverage, rings);
            std::vector<Ring>& all = m_countries[code];
            all.insert(all.end(), rings.begin(), rings.end());
        }
    }
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++)
            if (HongKongDistance(m_countryCoverage.DirectionOf(x, y)) > -1) m_countryCoverage.At(x, y) = 1;
    AddHongKong(m_coastDistances);
    Dilate(m_countryCoverage, m_coastDistances);
}

float Coast::HongKongDistance(Vec3 place) {
    static const TangentPlane around(Direction({114.1f, 22.3f}));
    // More than about 11 degrees away, the answer is simply far outside, which also saves the work
    // for most of the globe.
    if (Dot(place, around.m_middle) < 0.98f) return -99;
    float land = -99;
    for (const Capsule& capsule : hongKong)
        land = SmoothMax(land, DistanceInside(capsule, around.ToLocal(place), around));
    return land;
}

float Coast::WithHongKong(Vec3 place, float inland) {
    static const TangentPlane around(Direction({114.1f, 22.3f}));
    if (Dot(place, around.m_middle) < 0.98f) return inland;
    float water = -99;
    for (const Capsule& capsule : bay) water = SmoothMax(water, DistanceInside(capsule, around.ToLocal(place), around));
    // The inner part cuts the bay out of the land, the outer one puts the new land on top. With
    // inland 2, water 1 and Hong Kong at 0.5, the cut gives -1, which is sea, and the result is
    // 0.5, which is land again.
    return SmoothMax(-SmoothMax(-inland, water), HongKongDistance(place));
}

float Coast::CoastDistance(Vec3 place) const { return m_coastDistances(place); }
// Sharpens the interpolated grid into a narrow border: 0 below 0.35 and 1 above 0.65.
float Coast::CountryCoverage(Vec3 place) const { return Smoothstep(0.35f, 0.65f, m_countryCoverage(place)); }
