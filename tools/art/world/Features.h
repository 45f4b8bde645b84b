#pragma once

#include <vector>

#include "tools/art/world/Coast.h"
#include "tools/art/world/Glyph.h"

// Mountains and trees, drawn upright and lit from the left, as on an old map. Those further south are in front.
class Features {
public:
    Features(const Coast& coast, const std::vector<Vec3>& keptFree);

    // Draws the features at this point over the ground. `pixel` is the width of a pixel in degrees, used for
    // anti-aliasing.
    void Draw(Pixel& ground, Vec3 place, float pixel) const;

private:
    using Kind = Glyph::Kind;
    struct Feature {
        Glyph glyph;
        TangentPlane foot;
    };
    void AddRanges(const Coast& coast, const std::vector<Vec3>& keptFree);
    void AddFoothill(const Coast& coast, const std::vector<Vec3>& keptFree, Vec3 mountain, float size, int number);
    void AddWoods(const Coast& coast, const std::vector<Vec3>& keptFree);
    void Add(Kind kind, Vec3 place, float size, float chance);
    void Sort();

    std::vector<Feature> m_features;
    std::vector<std::vector<int>> m_featuresByCell;  // by cells of the globe, from north to south
};
