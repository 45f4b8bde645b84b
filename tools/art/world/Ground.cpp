#include "tools/art/world/Ground.h"

#include "tools/art/world/Climate.h"
#include "tools/art/world/Countries.h"

namespace {

Pixel Lerp(Pixel a, Pixel b, float t) { return a * (1 - t) + b * t; }
Pixel Shaded(Pixel p, float by) { return {p.r * by, p.g * by, p.b * by, 1}; }
// From 0 to 1 within `soft` degrees around 0, but at least a pixel wide.
float SoftStep(float value, float soft, float pixel) { return Clamp01(value / std::max(soft, pixel) + 0.5f); }

std::vector<Vec3> Landmarks() {
    std::vector<Vec3> places;
    for (const Country& country : countries) places.push_back(Direction(country.place));
    return places;
}

}  // namespace

Ground::Ground(const std::string& outlines) : m_coast(outlines), m_features(m_coast, Landmarks()) {}

Pixel Ground::ColourAt(Vec3 place, float pixel) const {
    const float inland = m_coast.CoastDistance(place);
    const float isLand = SoftStep(inland, 0, pixel);
    if (isLand <= 0) return Sea(place, -inland, pixel);
    const Pixel land = Land(place, inland, pixel);
    return isLand >= 1 ? land : Lerp(Sea(place, 0, pixel), land, isLand);
}

Pixel Ground::Sea(Vec3 place, float offshore, float pixel) const {
    const float wave = (Noise(place * 6, 2) - 0.5f) * 2;
    Pixel colour = Colour(0x3E9FD0);
    colour = Lerp(Colour(0x63BEDD), colour, SoftStep(offshore - 3.1f - wave * 1.5f, 0.3f, pixel));
    colour = Lerp(Colour(0x9BE3DC), colour, SoftStep(offshore - 1.55f - wave * 0.4f, 0.22f, pixel));
    // The land is a thick plate: it casts a shadow to the lower right.
    const TangentPlane here(place);
    const Vec3 upperLeft = Unit(place + (here.m_north - here.m_east) * (0.34f * degrees));
    if (offshore < 1)
        colour = Shaded(colour, 1 - 0.17f * SoftStep(m_coast.CoastDistance(upperLeft) - 0.05f, 0.25f, pixel));
    const float foam = std::fabs(offshore - 0.12f) < 0.7f ? 1 - SoftStep(offshore - 0.24f, 0.08f, pixel) : 0;
    return Lerp(colour, Colour(0xF2FCF6), foam);
}

Pixel Ground::Land(Vec3 place, float inland, float pixel) const {
    const Climate climate(place);
    const auto over = [&](float value) {
        return SoftStep(value * 20, 0.5f, pixel * 2);
    };  // fades over about half a degree
    Pixel colour = Lerp(Colour(0x9ED07C), Colour(0xACD987), over(climate.meadow - 0.5f));
    colour = Lerp(colour, Colour(0x86C272), over(climate.wood - 0.52f));
    colour = Lerp(colour, Colour(0xF0D9A0), over(climate.desert - 0.45f));
    colour = Lerp(colour, Colour(0xF6E3B2), over(climate.desert - 0.8f));
    colour = Lerp(colour, Colour(0xC7DDA6), over(climate.cold - 0.5f));
    colour = Lerp(colour, Colour(0xE9F3F6), over(climate.cold - 0.68f));
    colour = Lerp(colour, Colour(0xF8FBFD), over(climate.cold - 0.74f));
    colour = Lerp(colour, Colour(0xFFF6CC), 0.27f * m_coast.CountryCoverage(place));

    // A raised rim: lit on the upper left side, dark on the other.
    if (inland < 2) {
        const TangentPlane here(place);
        const Vec3 lowerRight = Unit(place + (here.m_east - here.m_north) * (0.5f * degrees));
        const float slope = m_coast.CoastDistance(lowerRight) - inland;
        const float rim = Smoothstep(1.3f, 0.55f, inland) * Smoothstep(0.35f, 0.5f, inland);
        colour = Shaded(colour, 1 + rim * (slope > 0 ? 0.10f : 0.16f) * slope / 0.7f);
    }
    const bool isIce = climate.cold > 0.72f;
    colour = Lerp(Colour(isIce ? 0xDCEEF7 : 0xF7E7BB), colour, SoftStep(inland - 0.36f, 0.1f, pixel));
    m_features.Draw(colour, place, pixel);
    return colour;
}
