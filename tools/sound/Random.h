#pragma once

#include <cstdint>

// Random numbers that are the same in every build, unless one call has several of them as arguments: compilers evaluate
// these in different order. Only within braces, the order is fixed.
class Random {
public:
    double Between(double from, double to) {
        i_state = i_state * 1664525u + 1013904223u;
        return from + (to - from) * (i_state >> 8) / double(1 << 24);
    }

private:
    uint32_t i_state = 20011;
};
