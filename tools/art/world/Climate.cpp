/*
 * Derives climate from the position on the real earth plus some noise on the planet. Desert comes
 * from a table of soft ellipses and cold from latitude; wood is computed after both because they
 * reduce it.
 */
#include "tools/art/world/Climate.h"

#include <algorithm>

namespace {

struct Desert {
    Place middle;  // on earth
    Vec2 radii;    // degrees
};
constexpr Desert deserts[] = {
    {{-10, 22}, {9, 7}},  {{3, 24}, {11, 8}},   {{16, 24}, {10, 8}},     {{28, 25}, {9, 7}},   {{46, 24}, {9, 8}},
    {{54, 21}, {6, 5}},   {{58, 32}, {7, 4}},   {{60, 41}, {8, 3.5f}},   {{70, 27}, {5, 4}},   {{83, 39}, {8, 3}},
    {{104, 42}, {10, 4}}, {{125, -25}, {9, 7}}, {{136, -26}, {9, 7}},    {{-111, 34}, {6, 4}}, {{-104, 28}, {4, 4}},
    {{21, -23}, {6, 6}},  {{15, -22}, {3, 7}},  {{-69.5f, -24}, {3, 6}}, {{-68, -43}, {3, 7}}, {{48, 7}, {5, 5}},
};

}  // namespace

Climate::Climate(Vec3 planet) {
    const Vec3 earth = ToEarth(planet);
    const Place place = PlaceOf(earth);
    const float rough = Noise(planet * 9, 3) - 0.5f;

    // Adjacent ones blend together.
    float sand = 0;
    for (const Desert& d : deserts) {
        // Degrees of longitude shrink towards the poles; the cosine makes up for it.
        const float x = (place.lon - d.middle.lon) * std::cos(d.middle.lat * degrees) / d.radii.x;
        const float y = (place.lat - d.middle.lat) / d.radii.y;
        const float r = x * x + y * y;
        // The middle adds 1 and the ellipse's edge exp(-0.7), about 0.5, which is the threshold
        // for sand. At r = 6 only 0.015 is left, so the cut is invisible.
        if (r < 6) sand += std::exp(-r * 0.7f);
    }
    desert = Clamp01(sand + rough * 0.5f);
    // Antarctica is all ice, and Greenland is colder than its latitude suggests.
    const float north = place.lat + rough * 16;
    const bool isGreenland = place.lon > -60 && place.lon < -18 && place.lat > 60;
    // Without noise, 0.5 is reached at 61.5 degrees and snow, at 0.7, six degrees farther north.
    cold = place.lat < -58 ? 1 : Clamp01(0.5f + (north - (isGreenland ? 50.0f : 61.5f)) / 30);
    wood = Clamp01(Noise(planet * 6 + Vec3{3, 8, 1}, 3) * 1.25f - desert * 0.5f - std::max(0.0f, cold - 0.55f));
    meadow = Noise(planet * 5 + Vec3{11, 2, 6}, 2);
}
