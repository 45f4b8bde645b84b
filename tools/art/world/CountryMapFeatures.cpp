// Objects on a country's map: rivers and roads, mountains, trees and villages.

#include <algorithm>

#include "tools/art/world/CountryMap.h"

namespace {

constexpr float far = 9;  // distance in units at which a river or road isn't visible any more

Pixel Lerp(Pixel a, Pixel b, float t) { return a * (1 - t) + b * t; }
float SoftStep(float value, float soft) { return Clamp01(value / soft + 0.5f); }

// Stores the distance from the edge of a line, if it is less than the stored one. The first column is at `left`.
void AddLineDistances(std::vector<float>& distances, int left, int width, int height, const std::vector<Vec2>& line,
                      float thick) {
    for (size_t i = 0; i + 1 < line.size(); i++) {
        const Vec2 a{line[i].x - float(left), line[i].y}, b{line[i + 1].x - float(left), line[i + 1].y};
        const float reach = thick / 2 + far, dx = b.x - a.x, dy = b.y - a.y, length = dx * dx + dy * dy;
        const int x0 = std::max(0, int(std::min(a.x, b.x) - reach)),
                  x1 = std::min(width, int(std::max(a.x, b.x) + reach));
        const int y0 = std::max(0, int(std::min(a.y, b.y) - reach)),
                  y1 = std::min(height, int(std::max(a.y, b.y) + reach));
        for (int y = y0; y < y1; y++) {
            for (int x = x0; x < x1; x++) {
                const float px = x + 0.5f - a.x, py = y + 0.5f - a.y;
                const float t = length > 0 ? Clamp01((px * dx + py * dy) / length) : 0;
                float& value = distances[size_t(y) * width + x];
                value = std::min(value, std::hypot(px - dx * t, py - dy * t) - thick / 2);
            }
        }
    }
}

}  // namespace

// Connects each building to the nearest one that already has a road, if there is land all the way.
std::vector<CountryMap::Line> CountryMap::Roads() const {
    std::vector<Line> roads;
    std::vector<size_t> joined{0}, others;
    for (size_t i = 1; i < m_buildings.size(); i++) others.push_back(i);
    while (!others.empty()) {
        float best = 1e9f;
        size_t from = 0, to = 0;
        for (const size_t a : joined) {
            for (const size_t b : others) {
                const float away = std::hypot(m_buildings[a].x - m_buildings[b].x, m_buildings[a].y - m_buildings[b].y);
                if (away < best) best = away, from = a, to = b;
            }
        }
        joined.push_back(to);
        std::erase(others, to);
        const Vec2 a = m_buildings[from], b = m_buildings[to];
        for (const float bend : {0.13f, -0.13f, 0.0f, 0.28f, -0.28f}) {
            Line road;
            bool isDry = true;
            for (int i = 0; i <= 40; i++) {
                const float t = float(i) / 40, aside = std::sin(t * tau / 2) * bend + std::sin(t * tau * 1.5f) * 0.02f;
                road.push_back(
                    {a.x + (b.x - a.x) * t + (b.y - a.y) * aside, a.y + (b.y - a.y) * t - (b.x - a.x) * aside});
                isDry = isDry && m_coastDistances(road.back().x, road.back().y) > 9;
            }
            if (!isDry) continue;
            roads.push_back(std::move(road));
            break;
        }
    }
    return roads;
}

void CountryMap::DrawLines() {
    std::vector<float> rivers(size_t(m_wholeWidth) * height, far), roads = rivers;
    for (const Countryside::Line& river : m_countryside.rivers)
        AddLineDistances(rivers, -m_beside, m_wholeWidth, height, ProjectLine(river.places), river.width);
    for (const Line& road : Roads()) AddLineDistances(roads, -m_beside, m_wholeWidth, height, road, 7);
    const auto near = [&](const std::vector<float>& distances, float x, float y) {
        const float fx = std::max(x + m_beside - 0.5f, 0.0f), fy = std::max(y - 0.5f, 0.0f);
        const int ix = std::min(int(fx), m_wholeWidth - 2), iy = std::min(int(fy), height - 2);
        const float* at = &distances[size_t(iy) * m_wholeWidth + ix];
        const float u = fx - float(ix), v = fy - float(iy);
        const float top = at[0] + (at[1] - at[0]) * u,
                    low = at[m_wholeWidth] + (at[m_wholeWidth + 1] - at[m_wholeWidth]) * u;
        return top + (low - top) * v;
    };
    ParallelForPixels(m_picture, [&](Pixel& colour, float x, float y) {
        const float river = near(rivers, x, y), road = near(roads, x, y);
        if (river >= far && road >= far) return;
        const float inland = m_coastDistances(x, y), own = CountryCoverage(x, y, inland) * PixelCoverage(inland);
        colour = Lerp(colour, Colour(0xD9EFC4), own * 0.8f * (1 - SoftStep(river - 1.8f, 1.5f)));
        colour = Lerp(colour, Colour(0x78CBE4), own * (1 - PixelCoverage(river)));
        colour = Lerp(colour, Colour(0xC9B07C), own * 0.75f * (1 - SoftStep(road - 1.2f, 1.5f)));
        colour = Lerp(colour, Colour(0xFFF4D8), own * (1 - PixelCoverage(road)));
    });
    for (size_t i = 0; i < rivers.size(); i++) rivers[i] = std::min(rivers[i], roads[i]);
    m_lineDistances = std::move(rivers);
}

// Checks that a place isn't covered by a building, road or river, and belongs to the country.
bool CountryMap::IsFree(Vec2 p, float around) const {
    const int x = int(p.x) + m_beside, y = int(p.y);
    if (x < 0 || y < 0 || x >= m_wholeWidth || y >= height) return false;
    if (m_coastDistances(p.x, p.y) < around || m_borderDistances(p.x, p.y) < around * 0.6f) return false;
    if (m_lineDistances[size_t(y) * m_wholeWidth + x] < around * 0.45f) return false;
    return std::none_of(m_buildings.begin(), m_buildings.end(), [&](Vec2 b) {
        return std::hypot((p.x - b.x) / (78 + around), (p.y - b.y) / (46 + around)) < 1;
    });
}

std::vector<std::pair<Vec2, Glyph>> CountryMap::Glyphs() const {
    std::vector<std::pair<Vec2, Glyph>> glyphs;
    int number = 0;
    for (const Countryside::Range& range : m_countryside.ranges) {
        const Line line = ProjectLine(range.line);
        for (int i = 0; i < range.count; i++, number++) {
            const Vec2 at = line[size_t(float(i) / std::max(range.count - 1, 1) * float(line.size() - 1))];
            const float size = range.size * (i % 3 == 1 ? 0.72f : 0.9f + 0.2f * RandomAt(number, 1));
            const Vec2 foot{at.x + (RandomAt(number, 2) - 0.5f) * size * 0.7f,
                            at.y + (RandomAt(number, 7) - 0.5f) * size * 0.4f};
            if (!IsFree(foot, size * 0.4f)) continue;
            glyphs.push_back({foot, {range.kind, size, RandomAt(number, 3) * 2 - 1}});
            const float side = RandomAt(number, 4) < 0.5f ? -0.55f : 0.55f;
            const Vec2 beside{foot.x + side * size, foot.y + (RandomAt(number, 5) - 0.3f) * size * 0.4f};
            const Glyph::Kind kind = range.kind == Glyph::Hill ? Glyph::Hill : Glyph::Mountain;
            if (IsFree(beside, size * 0.3f))
                glyphs.push_back({beside, {kind, size * 0.62f, RandomAt(number, 6) * 2 - 1}});
        }
    }
    const size_t mountains = glyphs.size();
    constexpr float apart = 17;
    for (int row = 0; row * apart < height; row++) {
        for (int i = -int(float(m_beside) / apart); i * apart < m_width + m_beside; i++) {
            const Vec2 p{(i + 0.5f + (RandomAt(row, i, 1) - 0.5f) * 0.8f) * apart,
                         (row + 0.5f + (RandomAt(row, i, 2) - 0.5f) * 0.8f) * apart};
            const Tone tone = ToneAt(p.x, p.y);
            if (tone.grove < 0.545f || tone.desert > 0.4f || tone.cold > 0.68f || !IsFree(p, 13)) continue;
            const bool isCovered =
                std::any_of(glyphs.begin(), glyphs.begin() + std::ptrdiff_t(mountains), [&](const auto& m) {
                    return std::hypot(p.x - m.first.x, (p.y - m.first.y) * 1.3f) < m.second.size * 0.55f;
                });
            if (isCovered) continue;
            const bool isFir = m_countryside.tree == Glyph::Fir || tone.cold > 0.36f + 0.1f * RandomAt(row, i, 3);
            glyphs.push_back(
                {p, {isFir ? Glyph::Fir : Glyph::Tree, 15 + 6 * RandomAt(row, i, 4), RandomAt(row, i, 5) - 0.5f}});
        }
    }
    std::sort(glyphs.begin(), glyphs.end(), [](const auto& a, const auto& b) { return a.first.y < b.first.y; });
    return glyphs;
}

void CountryMap::DrawGlyphs() {
    for (const auto& [foot, glyph] : Glyphs()) {
        const float reach = glyph.size * Glyph::reach;
        const auto row = [&](float y) { return std::clamp(int(y / m_unitsPerPixel), 0, m_picture.Height()); };
        const auto column = [&](float x) {
            return std::clamp(int((x + m_beside) / m_unitsPerPixel), 0, m_picture.Width());
        };
        for (int y = row(foot.y - reach); y < row(foot.y + reach); y++)
            for (int x = column(foot.x - reach); x < column(foot.x + reach); x++)
                glyph.Draw(m_picture.At(x, y),
                           {(x + 0.5f) * m_unitsPerPixel - m_beside - foot.x, foot.y - (y + 0.5f) * m_unitsPerPixel},
                           m_unitsPerPixel);
    }
}
