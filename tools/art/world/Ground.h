#pragma once

#include <string>

#include "tools/art/world/Features.h"

// The planet's colours by daylight at any point and resolution, so that the planet and the country maps show the same
// land.
class Ground {
public:
    explicit Ground(const std::string& outlines);

    // `pixel` is the width of a pixel in degrees.
    Pixel ColourAt(Vec3 place, float pixel) const;
    const Coast& GetCoast() const { return m_coast; }

private:
    Pixel Sea(Vec3 place, float offshore, float pixel) const;
    Pixel Land(Vec3 place, float inland, float pixel) const;

    Coast m_coast;
    Features m_features;
};
