#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/art/world/Sphere.h"

// Coastlines and countries on the planet.
class Coast {
public:
    using Ring = std::vector<Place>;  // closed polygon with continuous longitudes

    explicit Coast(const std::string& outlines);

    // Distance from the coast in degrees: positive on land, negative at sea. Exact up to about 12 degrees.
    float CoastDistance(Vec3 place) const;
    // 1 in one of the game's six countries, 0 elsewhere, with soft borders.
    float CountryCoverage(Vec3 place) const;

    // The coastlines as polygons, including small islands. Even-odd rule: a ring within another one is a hole.
    const std::vector<Ring>& LandRings() const { return m_land; }
    const std::vector<Ring>& CountryRings(const std::string& country) const { return m_countries.at(country); }
    // Replaces the given distance around Hong Kong, whose coast is drawn by hand.
    static float WithHongKong(Vec3 place, float inland);
    static float HongKongDistance(Vec3 place);  // distance from its coast in degrees, positive on land

private:
    std::vector<Ring> m_land;
    std::map<std::string, std::vector<Ring>> m_countries;
    Field m_coastDistances, m_countryCoverage;
};
