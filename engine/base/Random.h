#pragma once

#include <cstdint>

// Random numbers. Saved games contain seeds, so this algorithm must never change. Game rules use Shared(); visual
// effects (particles, shakes) use Effects().
class Random {
public:
    Random() { Seed(0); }
    explicit Random(int seed) { Seed(seed); }

    void Seed(int seed);

    uint32_t Next();                    // 32 bits
    int Int(int from, int to);          // excludes "to"; an empty range gives "from"
    float Float(float from, float to);  // includes both ends
    float Value() { return Float(0, 1); }

    static Random& Shared();
    static Random& Effects();
    // A new generator, seeded from the clock or, in a repeatable run, from that run's seed.
    static Random Fresh();

    // Seeds all generators, which makes the run repeatable.
    static void SeedAll(int seed);

private:
    uint64_t i_state = 0;
};
