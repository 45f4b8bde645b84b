#pragma once

#include "engine/base/Maths.h"

#include <string>
#include <vector>

// The countries along the road of stages. A country begins halfway between two rows of stages and may appear again
// further up. Heights are in the road's units; the first stage is at 0. Behind the last stage the ground fades into
// fog.
class StageLand {
public:
    static constexpr float ROW_HEIGHT = 228.5f;    // distance between two rows of three stages
    static constexpr float GRADIENT_LENGTH = 200;  // length of the gradient between two grounds

    struct Country {
        std::string code;  // "us"
        float begins;
        Colour ground;
    };
    static const std::vector<Country>& Countries();  // sorted by height
    static const Country& At(float height);
    static Colour GroundAt(float height);
    // The country whose border is within that distance, or nullptr.
    static const Country* BorderNear(float height, float within);
};
