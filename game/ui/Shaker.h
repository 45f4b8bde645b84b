#pragma once

#include "engine/base/Maths.h"
#include "engine/data/Field.h"

#include <array>
#include <optional>

// Smooth noise in two dimensions.
class Perlin {
public:
    static float Noise(float x, float y);       // about -1..1, 0 at integers
    static float Fbm(Vec2 place, int octaves);  // a sum of octaves, each finer and weaker
};

// Smooth random offsets over time, each in its own random direction. Reading doesn't advance the time: two reads in the
// same frame give the same value.
class Shaker {
public:
    float frequency = 0.1f;
    float amount = 1;
    int octave = 3;

    void Reset();
    void ResetIfNeed();
    void Update(float delta);

    float Scalar();
    Vec3 Position();
    Quat YawPitch();  // degrees about the up and right axes

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(frequency);
        FIELD(amount);
        FIELD(octave);
    }

private:
    float Noise(size_t direction);

    std::optional<std::array<Vec2, 3>> vectors;
    float time = 0;
};
