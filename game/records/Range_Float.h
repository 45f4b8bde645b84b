#pragma once

#include "engine/base/Random.h"
#include "engine/data/Field.h"

#include <algorithm>

// A range, including both ends. Random::Effects() is used for purely visual values.
struct Range_Float {
    float from = 0, to = 0;
    float current = 0;  // the last random value

    float Randomize(Random& random = Random::Shared()) { return current = random.Float(from, to); }
    float Clamp(float value) const { return value < from ? from : std::min(value, to); }
    bool IsBetween(float value) const { return from <= value && value <= to; }
    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(from);
        FIELD(to);
        FIELD(current);
    }
};

struct Range_Int {
    int from = 0, to = 0;
    int current = 0;

    int Randomize(Random& random = Random::Shared()) { return current = random.Int(from, to + 1); }
    int Clamp(int value) const { return value < from ? from : std::min(value, to); }
    bool IsBetween(int value) const { return from <= value && value <= to; }
    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(from);
        FIELD(to);
        FIELD(current);
    }
};
