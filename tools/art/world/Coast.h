#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/art/world/Sphere.h"

// Where land ends and whose it is, on the planet.
class Coast {
public:
    using Ring = std::vector<Place>;  // closed, longitudes without jumps

    explicit Coast(const std::string& outlines);

    // Degrees from the coast: above 0 on land, below it at sea. Exact to about 12 degrees.
    float Inland(Vec3 place) const;
    // 1 in one of the game's six countries, 0 outside, soft along their borders.
    float IsOurs(Vec3 place) const;

    // The same as lines, with the small islands too; of a point inside two rings, the second one cuts it out again.
    const std::vector<Ring>& Land() const { return m_land; }
    const std::vector<Ring>& Of(const std::string& country) const { return m_countries.at(country); }
    // What the lines don't tell: a shore drawn by hand, or the one that is given.
    static float Redrawn(Vec3 place, float inland);
    static float HongKong(Vec3 place);  // degrees from its shore, above 0 on its land

private:
    std::vector<Ring> m_land;
    std::map<std::string, std::vector<Ring>> m_countries;
    Field m_inland, m_ours;
};
