#include "engine/base/Random.h"

#include <chrono>

namespace {

constexpr uint64_t STREAM_INCREMENT = (54u << 1) | 1u;

bool b_isFixed = false;
uint32_t i_freshCount = 0;
int i_fixedSeed = 0;

int ClockSeed() { return static_cast<int>(std::chrono::steady_clock::now().time_since_epoch().count() & 0x7fffffff); }

}  // namespace

// PCG32 (XSH RR 64/32).
void Random::Seed(int seed) {
    i_state = 0;
    Next();
    i_state += static_cast<uint32_t>(seed);
    Next();
}

uint32_t Random::Next() {
    const uint64_t old = i_state;
    i_state = old * 6364136223846793005ULL + STREAM_INCREMENT;
    const auto mixed = static_cast<uint32_t>(((old >> 18u) ^ old) >> 27u);
    const auto turn = static_cast<uint32_t>(old >> 59u);
    return (mixed >> turn) | (mixed << ((32u - turn) & 31u));
}

int Random::Int(int from, int to) {
    const uint32_t draw = Next();
    if (to <= from) return from;
    const uint64_t span = static_cast<uint64_t>(static_cast<int64_t>(to) - from);
    return static_cast<int>(from + static_cast<int64_t>((draw * span) >> 32u));
}

float Random::Float(float from, float to) {
    return from + (to - from) * (static_cast<float>(Next() >> 8u) / 16777215.0f);
}

Random& Random::Shared() {
    static Random random(ClockSeed());
    return random;
}

Random& Random::Effects() {
    static Random random(ClockSeed() ^ 0x5eed);
    return random;
}

Random Random::Fresh() {
    ++i_freshCount;
    const auto seed = static_cast<uint32_t>(b_isFixed ? i_fixedSeed : ClockSeed());
    return Random(static_cast<int>(seed + i_freshCount * 7919u));
}

void Random::SeedAll(int seed) {
    b_isFixed = true;
    i_fixedSeed = seed;
    i_freshCount = 0;
    Shared().Seed(seed);
    Effects().Seed(seed ^ 0x5eed);
}
