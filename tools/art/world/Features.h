#pragma once

#include <vector>

#include "tools/art/world/Coast.h"
#include "tools/art/world/Glyph.h"

// What stands on the land: mountains and trees, drawn as on an old map, upright and lit from the left.
// Those in the south stand in front.
class Features {
public:
    Features(const Coast& coast, const std::vector<Vec3>& keptFree);

    // Lays what stands here over the ground. `pixel` is the width of one in degrees: edges are that soft.
    void Draw(Pixel& ground, Vec3 place, float pixel) const;

private:
    using Kind = Glyph::Kind;
    struct Feature {
        Glyph glyph;
        Neighbourhood foot;
    };
    void AddRanges(const Coast& coast, const std::vector<Vec3>& keptFree);
    void AddFoothill(const Coast& coast, const std::vector<Vec3>& keptFree, Vec3 mountain, float size, int number);
    void AddWoods(const Coast& coast, const std::vector<Vec3>& keptFree);
    void Add(Kind kind, Vec3 place, float size, float chance);
    void Sort();

    std::vector<Feature> m_features;
    std::vector<std::vector<int>> m_near;  // by cells of the globe, from north to south
};
