#pragma once

#include <string>

#include "tools/art/world/Sphere.h"

// Where land ends and whose it is, on the planet.
class Coast {
public:
    explicit Coast(const std::string& outlines);

    // Degrees from the coast: above 0 on land, below it at sea. Exact to about 12 degrees.
    float Inland(Vec3 place) const;
    // 1 in one of the game's six countries, 0 outside, soft along their borders.
    float IsOurs(Vec3 place) const;

private:
    Field m_inland, m_ours;
};
