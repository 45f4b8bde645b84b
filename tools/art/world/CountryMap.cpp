#include "tools/art/world/CountryMap.h"

#include <algorithm>

#include "tools/art/world/Climate.h"

namespace {

Pixel Lerp(Pixel a, Pixel b, float t) { return a * (1 - t) + b * t; }
Pixel Shaded(Pixel p, float by) { return {p.r * by, p.g * by, p.b * by, 1}; }
// From 0 to 1 within `soft` units around 0.
float SoftStep(float value, float soft) { return Clamp01(value / soft + 0.5f); }

float DistanceTo(Vec2 p, Vec2 a, Vec2 b) {
    const float dx = b.x - a.x, dy = b.y - a.y, length = dx * dx + dy * dy;
    const float t = length > 0 ? Clamp01(((p.x - a.x) * dx + (p.y - a.y) * dy) / length) : 0;
    return std::hypot(p.x - a.x - dx * t, p.y - a.y - dy * t);
}

}  // namespace

CountryMap::CountryMap(const Coast& coast, const Country& country, std::vector<Vec2> buildings)
    : m_country(country),
      m_countryside(Countryside::Of(country.code)),
      m_view(country.place, country.size),
      m_width(country.width),
      m_beside(country.beside),
      m_wholeWidth(m_width + 2 * m_beside),
      m_unitsPerPixel(1 / country.sharpness),
      m_unitsPerDegree(m_view.UnitsPerDegree()),
      m_coastDistances(-m_beside, m_wholeWidth, height),
      m_borderDistances(-m_beside, m_wholeWidth, height),
      m_columns(m_wholeWidth / toneStep + 2) {
    for (const Vec2 at : buildings) m_buildings.push_back({m_width / 2.0f + at.x, height / 2.0f - at.y});
    ComputeDistances(m_coastDistances, coast.LandRings());
    if (std::string(country.code) != "HK") ComputeDistances(m_borderDistances, coast.CountryRings(country.code));
    ShapeLand();
    MeasureTones();
}

Vec2 CountryMap::Project(Vec3 planet) const {
    const Vec2 at = m_view.Project(planet);
    return {m_width / 2.0f + at.x, height / 2.0f - at.y};
}

void CountryMap::ComputeDistances(DistanceField& distances, const std::vector<Coast::Ring>& rings) const {
    // Ignore distant land: a continent that extends around the back of the planet can't be filled correctly here.
    const auto isNear = [&](Place place) {
        const Vec2 at = Project(Direction(place));
        return !m_view.IsHidden(Direction(place)) && std::fabs(at.x - m_width / 2.0f) < m_wholeWidth &&
               std::fabs(at.y - height / 2.0f) < height;
    };
    for (const Coast::Ring& ring : rings) {
        if (std::none_of(ring.begin(), ring.end(), isNear)) continue;
        std::vector<Vec2> points;
        for (const Place place : ring) points.push_back(Project(Direction(place)));
        distances.Add(points);
    }
    distances.Compute();
}

// A smooth line through places on earth, with small bends.
CountryMap::Line CountryMap::ProjectLine(const std::vector<Place>& earth) const {
    std::vector<Vec2> corners;
    for (const Place place : earth) corners.push_back(Project(ToPlanet(Direction(place))));
    Line line;
    const int last = int(corners.size()) - 1;
    for (int i = 0; i < last; i++) {
        const Vec2 a = corners[std::max(i - 1, 0)], b = corners[i], c = corners[i + 1],
                   d = corners[std::min(i + 2, last)];
        const float length = std::hypot(c.x - b.x, c.y - b.y);
        const int steps = 2 + int(length / 6);
        for (int s = 0; s < steps; s++) {
            const float t = float(s) / steps;
            const auto along = [t](float p, float q, float r, float u) {
                return 0.5f * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - u) * t * t +
                               (3 * q - p - 3 * r + u) * t * t * t);
            };
            const float bend = std::sin((length * t + float(i) * 37) * 0.16f) * std::min(4.0f, length * 0.04f);
            line.push_back({along(a.x, b.x, c.x, d.x) + bend * (c.y - b.y) / std::max(length, 1.0f),
                            along(a.y, b.y, c.y, d.y) - bend * (c.x - b.x) / std::max(length, 1.0f)});
        }
    }
    if (!corners.empty()) line.push_back(corners.back());
    return line;
}

// Coasts drawn by hand, coves and lakes.
void CountryMap::ShapeLand() {
    const std::string code = m_country.code;
    const auto placeOf = [&](Vec2 point) { return m_view.PlaceAt(FromMiddle(point)); };
    if (code == "HK") {
        m_coastDistances.Transform([&](Vec2 p, float inland) {
            return Coast::WithHongKong(placeOf(p), inland / m_unitsPerDegree) * m_unitsPerDegree;
        });
        m_borderDistances.Transform(
            [&](Vec2 p, float) { return Coast::HongKongDistance(placeOf(p)) * m_unitsPerDegree; });
    }
    const float bays = code == "HK" ? 95.0f : 0.0f;  // adds detail, because a coast drawn by hand is too smooth
    m_coastDistances.Transform([&](Vec2 p, float inland) {
        if (std::fabs(inland) > 75) return inland;
        const float near = 1 - Smoothstep(bays > 0 ? 25 : 12, bays > 0 ? 75 : 24, std::fabs(inland));
        const float bay = bays > 0 ? (Noise({p.x / 75, p.y / 75, 6}, 2) - 0.54f) * bays : 0;
        return inland + near * (bay + (Noise({p.x / 24, p.y / 24, 3}, 2) - 0.5f) * 9);
    });
    for (const Countryside::Line& lake : m_countryside.lakes) {
        const Line line = ProjectLine(lake.places);
        m_coastDistances.Transform([&](Vec2 p, float inland) {
            if (std::hypot(p.x - line[0].x, p.y - line[0].y) > 140) return inland;
            float shore = 999;
            for (size_t i = 0; i + 1 < line.size(); i++) shore = std::min(shore, DistanceTo(p, line[i], line[i + 1]));
            return std::min(inland, shore - lake.width / 2 + (Noise({p.x / 14, p.y / 14, 8}, 1) - 0.5f) * 6);
        });
    }
}

void CountryMap::MeasureTones() {
    const int rows = height / toneStep + 2;
    m_tones.resize(size_t(m_columns) * rows);
    ParallelForRows(rows, [&](int y) {
        for (int x = 0; x < m_columns; x++) {
            const Vec2 p{float(x * toneStep - m_beside), float(y * toneStep)};
            const Climate climate(m_view.PlaceAt(FromMiddle(p)));
            m_tones[size_t(y) * m_columns + x] = {climate.meadow,
                                                  climate.wood,
                                                  climate.desert,
                                                  climate.cold,
                                                  Noise({p.x / 105, p.y / 80, 21}, 2),
                                                  Noise({p.x / 70, p.y / 60, 41}, 2)};
        }
    });
}

CountryMap::Tone CountryMap::ToneAt(float x, float y) const {
    const float fx = std::max(0.0f, (x + m_beside) / toneStep), fy = std::max(0.0f, y / toneStep);
    const int ix = std::min(int(fx), m_columns - 2), iy = std::min(int(fy), height / toneStep);
    const float u = std::min(fx - float(ix), 1.0f), v = std::min(fy - float(iy), 1.0f);
    const Tone* at = &m_tones[size_t(iy) * m_columns + ix];
    const auto of = [&](float Tone::* what) {
        const float top = at[0].*what + (at[1].*what - at[0].*what) * u;
        const float low = at[m_columns].*what + (at[m_columns + 1].*what - at[m_columns].*what) * u;
        return top + (low - top) * v;
    };
    return {of(&Tone::meadow), of(&Tone::wood),   of(&Tone::desert),
            of(&Tone::cold),   of(&Tone::farmed), of(&Tone::grove)};
}

// Moves borders near the coast exactly onto it.
float CountryMap::CountryCoverage(float x, float y, float inland) const {
    const float shore = Clamp01(1 - inland / 16);
    return SoftStep(m_borderDistances(x, y) + shore * 14, 1.5f);
}

// --- the ground

Pixel CountryMap::Sea(float x, float y, float offshore) const {
    const float wave = std::sin(x * 0.021f + std::sin(y * 0.017f) * 2) + std::sin(y * 0.027f + x * 0.009f);
    const float shallow = std::min(1.55f * m_unitsPerDegree, 46.0f), middle = std::min(3.1f * m_unitsPerDegree, 104.0f);
    Pixel colour = Lerp(Colour(0x63BEDD), Colour(0x3E9FD0), SoftStep(offshore - middle - wave * 7, 5));
    colour = Lerp(Colour(0x9BE3DC), colour, SoftStep(offshore - shallow - wave * 3, 4));
    colour = Lerp(Colour(0xBFF0E2), colour, SoftStep(offshore - 15 - wave * 1.5f, 3));
    if (offshore < 30)
        colour =
            Shaded(colour, 1 - 0.2f * SoftStep(m_coastDistances(x - 8, y - 10) - 1, 7));  // the land is a thick plate
    return Lerp(colour, Colour(0xF6FEFA), 1 - SoftStep(offshore - 4, 1.5f));
}

// A patchwork of fields, rotated differently in each part of the country.
Pixel CountryMap::Farmland(Pixel meadow, float x, float y) const {
    const int part = int(std::floor(x / 150 + y / 400)) * 7 + int(std::floor(y / 130));
    const float angle = 0.35f + 0.5f * RandomAt(part, 5);
    const float u = x * std::cos(angle) + y * std::sin(angle), v = y * std::cos(angle) - x * std::sin(angle);
    const int row = int(std::floor(v / 17));
    const float length = 24 + 12 * RandomAt(row, part, 2), along = u / length + RandomAt(row, part);
    const int field = int(std::floor(along));
    const size_t kind = size_t(RandomAt(field, row, part) * 0.999f * (m_countryside.fieldColours.size() + 1));
    if (kind >= m_countryside.fieldColours.size()) return meadow;
    const float inU = (along - float(field)) * length, inV = v - float(row) * 17;
    const float edge = std::min({inU, length - inU, inV, 17 - inV});
    Pixel colour = Colour(m_countryside.fieldColours[kind]);
    const float furrow = std::sin((kind % 2 ? inU : inV) * 1.9f);
    colour = Shaded(colour, 1 + 0.035f * furrow);
    return Lerp(Shaded(meadow, 0.93f), colour, PixelCoverage(edge - 1.3f));
}

Pixel CountryMap::Land(float x, float y, float inland) const {
    const Tone tone = ToneAt(x, y);
    const auto over = [](float value) { return SoftStep(value * 60, 1.5f); };
    Pixel colour = Lerp(Colour(0xA4D67C), Colour(0xB6E08A), over(tone.meadow - 0.5f));
    colour = Lerp(colour, Colour(0x8FCB74), over(tone.grove - 0.54f));
    const float own = CountryCoverage(x, y, inland);
    const bool isMild = tone.desert < 0.42f && tone.cold < 0.5f;
    if (own > 0 && isMild && inland > 12 && !m_countryside.fieldColours.empty()) {
        const float farmed = SoftStep((tone.farmed - 0.5f) * 200, 4) * SoftStep(inland - 18, 4) *
                             SoftStep(m_borderDistances(x, y) - 14, 4);
        if (farmed > 0) colour = Lerp(colour, Farmland(colour, x, y), farmed);
    }
    colour = Lerp(colour, Colour(0xF3DDA2), over(tone.desert - 0.45f));
    colour = Lerp(colour, Colour(0xF8E7B8), over(tone.desert - 0.8f));
    colour = Lerp(colour, Colour(0xCBE0AA), over(tone.cold - 0.5f));
    colour = Lerp(colour, Colour(0xEAF4F7), over(tone.cold - 0.68f));
    colour = Lerp(colour, Colour(0xF8FBFD), over(tone.cold - 0.74f));
    const Pixel sand = Colour(tone.cold > 0.72f ? 0xDCEEF7 : 0xF9EBC2);
    colour = Lerp(sand, colour, SoftStep(inland - 7, 2));

    // A raised rim: lit on the upper left side, dark on the other.
    if (inland < 30) {
        const float slope = m_coastDistances(x + 7, y + 7) - inland;
        const float rim = (1 - Smoothstep(12, 30, inland)) * Smoothstep(6, 9, inland);
        colour = Shaded(colour, 1 + rim * (slope > 0 ? 0.012f : 0.016f) * slope);
    }
    if (own >= 1 && m_borderDistances(x, y) > 20) return colour;

    // Neighbouring countries are pale and lower: the country casts its shadow on them.
    Pixel away = Lerp(colour, Colour(m_countryside.neighbours), 0.74f);
    away = Shaded(away, 1 - 0.24f * SoftStep(m_borderDistances(x - 9, y - 12) - 2, 12));
    colour = Lerp(away, colour, own);
    const float edge = std::fabs(m_borderDistances(x, y)) - 2.4f;
    return Lerp(Colour(0xFFFCEB), colour, std::max(SoftStep(edge, 1.2f), 1 - SoftStep(inland - 12, 4)));
}

void CountryMap::Draw() {
    m_picture = Picture(PixelsOf(m_wholeWidth), PixelsOf(height));
    ParallelForPixels(m_picture, [&](Pixel& colour, float x, float y) {
        const float inland = m_coastDistances(x, y), isLand = PixelCoverage(inland);
        if (isLand > 0) colour = Land(x, y, inland);
        if (isLand < 1) colour = Lerp(Sea(x, y, std::max(-inland, 0.0f)), colour, isLand);
    });
    DrawLines();
    DrawGlyphs();
    ParallelForPixels(m_picture,
                      [&](Pixel& colour, float x, float y) { colour = m_view.Shade(colour, FromMiddle({x, y})); });
}

Picture CountryMap::Middle() const {
    Picture middle = m_picture.Crop({PixelsOf(m_beside), 0, PixelsOf(m_width), m_picture.Height()});
    ParallelForRows(middle.Height(), [&](int y) {
        for (int i = 0; i < PixelsOf(softEdge); i++) {
            const float opacity = (i + 0.5f) * m_unitsPerPixel / softEdge;
            for (const int x : {i, middle.Width() - 1 - i}) middle.At(x, y) = middle.At(x, y) * opacity;
        }
    });
    return middle;
}

Picture CountryMap::Sides() const {
    const int width = PixelsOf(m_beside + overlap);
    Picture sides(2 * width, m_picture.Height());
    sides.Draw(m_picture.Crop({0, 0, width, m_picture.Height()}), 0, 0);
    sides.Draw(m_picture.Crop({m_picture.Width() - width, 0, width, m_picture.Height()}), width, 0);
    return sides;
}
