#include "game/ui/Shaker.h"

#include "engine/base/Random.h"

#include <cstdint>

namespace {

// The first value is repeated at the end, so that neighbours need no wrap-around.
constexpr uint8_t PERM[257] = {
    151, 160, 137, 91,  90,  15,  131, 13,  201, 95,  96,  53,  194, 233, 7,   225, 140, 36,  103, 30,  69,  142,
    8,   99,  37,  240, 21,  10,  23,  190, 6,   148, 247, 120, 234, 75,  0,   26,  197, 62,  94,  252, 219, 203,
    117, 35,  11,  32,  57,  177, 33,  88,  237, 149, 56,  87,  174, 20,  125, 136, 171, 168, 68,  175, 74,  165,
    71,  134, 139, 48,  27,  166, 77,  146, 158, 231, 83,  111, 229, 122, 60,  211, 133, 230, 220, 105, 92,  41,
    55,  46,  245, 40,  244, 102, 143, 54,  65,  25,  63,  161, 1,   216, 80,  73,  209, 76,  132, 187, 208, 89,
    18,  169, 200, 196, 135, 130, 116, 188, 159, 86,  164, 100, 109, 198, 173, 186, 3,   64,  52,  217, 226, 250,
    124, 123, 5,   202, 38,  147, 118, 126, 255, 82,  85,  212, 207, 206, 59,  227, 47,  16,  58,  17,  182, 189,
    28,  42,  223, 183, 170, 213, 119, 248, 152, 2,   44,  154, 163, 70,  221, 153, 101, 155, 167, 43,  172, 9,
    129, 22,  39,  253, 19,  98,  108, 110, 79,  113, 224, 232, 178, 185, 112, 104, 218, 246, 97,  228, 251, 34,
    242, 193, 238, 210, 144, 12,  191, 179, 162, 241, 81,  51,  145, 235, 249, 14,  239, 107, 49,  192, 214, 31,
    181, 199, 106, 157, 184, 84,  204, 176, 115, 121, 50,  45,  127, 4,   150, 254, 138, 236, 205, 93,  222, 114,
    67,  29,  24,  72,  243, 141, 128, 195, 78,  66,  215, 61,  156, 180, 151};

float Fade(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

float Slope(int corner, float x, float y) {
    const int bits = PERM[corner];
    return (bits & 1 ? x : -x) + (bits & 2 ? y : -y);
}

}  // namespace

float Perlin::Noise(float x, float y) {
    const float left = std::floor(x), bottom = std::floor(y);
    const int column = static_cast<int>(static_cast<int64_t>(left) & 255);
    const int row = static_cast<int>(static_cast<int64_t>(bottom) & 255);
    x -= left;
    y -= bottom;
    const int a = (PERM[column] + row) & 255;
    const int b = (PERM[column + 1] + row) & 255;
    const float below = Maths::LerpUnclamped(Slope(a, x, y), Slope(b, x - 1, y), Fade(x));
    const float above = Maths::LerpUnclamped(Slope(a + 1, x, y - 1), Slope(b + 1, x - 1, y - 1), Fade(x));
    return Maths::LerpUnclamped(below, above, Fade(y));
}

float Perlin::Fbm(Vec2 place, int octaves) {
    float sum = 0, weight = 0.5f;
    for (int i = 0; i < octaves; ++i) {
        sum += weight * Noise(place.x, place.y);
        place *= 2;
        weight /= 2;
    }
    return sum;
}

void Shaker::Reset() {
    Random& random = Random::Effects();
    time = random.Value() * 10;
    vectors.emplace();
    for (Vec2& direction : *vectors) {
        const float angle = random.Value() * Maths::PI * 2;
        direction = {std::cos(angle), std::sin(angle)};
    }
}

void Shaker::ResetIfNeed() {
    if (!vectors) Reset();
}

void Shaker::Update(float delta) {
    ResetIfNeed();
    time += frequency * delta;
}

float Shaker::Noise(size_t direction) {
    ResetIfNeed();
    return Perlin::Fbm((*vectors)[direction] * time, octave) * amount * 2;
}

float Shaker::Scalar() { return Noise(0); }
Vec3 Shaker::Position() { return {Noise(0), Noise(1), Noise(2)}; }
Quat Shaker::YawPitch() { return Quat::FromAxis({0, 1, 0}, Noise(0)) * Quat::FromAxis({1, 0, 0}, Noise(1)); }
