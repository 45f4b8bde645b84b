#pragma once

#include "tools/art/world/Coast.h"
#include "tools/art/world/Countries.h"
#include "tools/art/world/Countryside.h"
#include "tools/art/world/DistanceField.h"
#include "tools/art/world/GlobeView.h"

// A country as seen by the game's camera at the end of its flight: lit and coloured, with fields, woods, rivers and
// roads between its buildings; neighbouring countries are pale. All measures are units of a portrait screen, from the
// upper left corner of the map. The land beside it has negative coordinates at the left.
class CountryMap {
public:
    // Positions of the buildings, in units from the centre, y up.
    CountryMap(const Coast& coast, const Country& country, std::vector<Vec2> buildings);

    void Draw();
    // The map itself, with soft edges.
    Picture Middle() const;
    // The land at its left and at its right, side by side. Both parts also contain what is below the soft edges.
    Picture Sides() const;

private:
    // Slowly changing values of the land, sampled at every eighth unit.
    struct Tone {
        float meadow, wood, desert, cold, farmed, grove;
    };
    using Line = std::vector<Vec2>;

    Vec2 Project(Vec3 planet) const;
    Vec2 FromMiddle(Vec2 point) const { return {point.x - m_width / 2.0f, height / 2.0f - point.y}; }
    // Calls `work(pixel, x, y)` for all pixels, distributed over all cores.
    template <class Work>
    void ParallelForPixels(Picture& map, const Work& work) const {
        ParallelForRows(map.Height(), [&](int row) {
            for (int i = 0; i < map.Width(); i++)
                work(map.At(i, row), (i + 0.5f) * m_unitsPerPixel - m_beside, (row + 0.5f) * m_unitsPerPixel);
        });
    }
    int PixelsOf(int units) const { return int(std::lround(float(units) / m_unitsPerPixel)); }
    // Anti-aliased step from 0 to 1, as wide as a pixel.
    float PixelCoverage(float inside) const { return Clamp01(inside / m_unitsPerPixel + 0.5f); }
    Line ProjectLine(const std::vector<Place>& earth) const;
    void ComputeDistances(DistanceField& distances, const std::vector<Coast::Ring>& rings) const;
    void ShapeLand();
    void MeasureTones();
    Tone ToneAt(float x, float y) const;
    float CountryCoverage(float x, float y, float inland) const;

    Pixel Sea(float x, float y, float offshore) const;
    Pixel Land(float x, float y, float inland) const;
    Pixel Farmland(Pixel meadow, float x, float y) const;

    void DrawLines();
    std::vector<Line> Roads() const;
    void DrawGlyphs();
    std::vector<std::pair<Vec2, Glyph>> Glyphs() const;
    bool IsFree(Vec2 point, float around) const;

    static constexpr int height = 1296, toneStep = 8;
    static constexpr int softEdge = 24, overlap = 30;  // the latter must match the game's MapController
    const Country& m_country;
    const Countryside& m_countryside;
    GlobeView m_view;
    int m_width, m_beside, m_wholeWidth;
    float m_unitsPerPixel, m_unitsPerDegree;
    std::vector<Vec2> m_buildings;
    DistanceField m_coastDistances, m_borderDistances;
    int m_columns;
    std::vector<Tone> m_tones;
    Picture m_picture;                   // with the land on both sides
    std::vector<float> m_lineDistances;  // distance of each unit to the nearest river or road, at most 9
};
