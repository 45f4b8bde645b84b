#pragma once

#include <cstdint>

// Chance. Seeds lie in players' records, so the algorithm is ours and frozen: never change it.
// Rules draw from Shared(); what only looks nice (particles, shakes) draws from Effects().
class Random {
public:
    Random() { Seed(0); }
    explicit Random(int seed) { Seed(seed); }

    void Seed(int seed);

    uint32_t Next();                    // 32 bits
    int Int(int from, int to);          // leaves "to" out; "from" when the range is empty
    float Float(float from, float to);  // can give both ends
    float Value() { return Float(0, 1); }

    static Random& Shared();
    static Random& Effects();
    // A generator seeded by the clock, or derived from the seed that fixed all chance.
    static Random Fresh();

    // Makes the whole run repeatable: seeds all three.
    static void FixAll(int seed);

private:
    uint64_t i_state = 0;
};
