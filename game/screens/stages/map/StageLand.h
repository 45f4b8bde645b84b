#pragma once

#include "engine/base/Maths.h"

#include <string>
#include <vector>

// The land that the road of stages leads through. A country begins halfway between two rows of stages, and comes
// back further up; heights are those of the road's own units, the first stage's being 0. Beyond the last stage the
// land ends in fog.
class StageLand {
public:
    static constexpr float ROW = 228.5f;  // from three stages to the next three
    static constexpr float BORDER = 200;  // within so much one ground becomes the other

    struct Country {
        std::string code;  // "us"
        float begins;
        Colour ground;
    };
    static const std::vector<Country>& Countries();  // upwards
    static const Country& At(float height);
    static Colour GroundAt(float height);
    // The country whose border lies within so much, or none.
    static const Country* BorderNear(float height, float within);
};
