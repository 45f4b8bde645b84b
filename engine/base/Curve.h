#pragma once

#include "engine/base/Maths.h"

#include <vector>

// A value over time: cubic Hermite interpolation between keys, constant before the first and after the last key, 0
// without keys. Used by tweens, trails, particles and sounds.
class Curve {
public:
    struct Key {
        float f_time = 0;
        float f_value = 0;
        float f_inSlope = 0;   // incoming slope
        float f_outSlope = 0;  // outgoing slope
        bool operator==(const Key&) const = default;
    };

    // The straight line from (0, 0) to (1, 1).
    Curve() : l_keys{{0, 0, 0, 1}, {1, 1, 1, 0}} {}
    explicit Curve(std::vector<Key> keys) : l_keys(std::move(keys)) {}
    static Curve Constant(float value) { return Curve({{0, value, 0, 0}}); }

    float At(float time) const;
    float Duration() const { return l_keys.empty() ? 0 : l_keys.back().f_time; }

    bool operator==(const Curve&) const = default;

    std::vector<Key> l_keys;  // sorted by time
};

// Colours over 0..1, with separate keys for colour and alpha.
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

    std::vector<ColourKey> l_colours;  // empty: white
    std::vector<AlphaKey> l_alphas;    // empty: opaque
};
