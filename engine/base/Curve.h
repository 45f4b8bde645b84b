#pragma once

#include "engine/base/Maths.h"

#include <vector>

// A value over time: cubic Hermite between keys, held at both ends, exact at its keys, 0 without keys.
// The one curve class of the project: tweens, trails, particles and sounds use it.
class Curve {
public:
    struct Key {
        float f_time = 0;
        float f_value = 0;
        float f_in = 0;   // slope that arrives
        float f_out = 0;  // slope that leaves
        bool operator==(const Key&) const = default;
    };

    // The straight line from (0, 0) to (1, 1).
    Curve() : l_keys{{0, 0, 0, 1}, {1, 1, 1, 0}} {}
    explicit Curve(std::vector<Key> keys) : l_keys(std::move(keys)) {}
    static Curve Constant(float value) { return Curve({{0, value, 0, 0}}); }

    float At(float time) const;
    float Duration() const { return l_keys.empty() ? 0 : l_keys.back().f_time; }

    bool operator==(const Curve&) const = default;

    std::vector<Key> l_keys;  // by rising time
};

// Colours over 0..1, with colour keys and alpha keys of their own.
class Gradient {
public:
    struct ColourKey {
        float f_time = 0;
        Colour m_colour;
        bool operator==(const ColourKey&) const = default;
    };
    struct AlphaKey {
        float f_time = 0;
        float f_alpha = 1;
        bool operator==(const AlphaKey&) const = default;
    };

    Colour At(float time) const;
    bool operator==(const Gradient&) const = default;

    std::vector<ColourKey> l_colours;  // none: white
    std::vector<AlphaKey> l_alphas;    // none: opaque
};
