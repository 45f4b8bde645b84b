#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/art/places/Land.h"

// Skies in watercolour style: a wash of colour around the sun or the moon, with ranges of misty hills and ink at their
// edges. The hills are the same at all times of day. The pictures fill the upper half of a portrait window.

namespace {

constexpr int WIDTH = 360, HEIGHT = 320;

struct Wash {
    const char* name;
    std::array<unsigned, 5> colours;  // from the light outwards
    float lightX, lightY;             // in screen heights from the centre, y up
    unsigned mist, ink;
    float mists;  // opacity
    int seed;
};

// The colours of the country at each time of day.
constexpr Wash WASHES[] = {
    {"morning", {0xFFF8DC, 0xF3EDD4, 0xCFD8C8, 0x9FC6BB, 0x82BBB3}, 0.12f, 0.09f, 0xFFF6E6, 0x6E9A98, 0.5f, 1},
    {"day", {0xFFFBE6, 0xE8F5E3, 0xB0DFCE, 0x74C2B2, 0x5DB0A2}, -0.25f, 0.06f, 0xF7FCEF, 0x4B9489, 0.5f, 2},
    {"dusk", {0xFFE2A0, 0xFFBE82, 0xEB8F82, 0x93789E, 0x56648E}, 0.45f, 0.1f, 0xFFD0A4, 0x6B4C7E, 0.4f, 3},
    {"night", {0x3F7A88, 0x387081, 0x28566E, 0x1B3E55, 0x10293F}, -0.2f, 0.2f, 0x5C97A0, 0x0C2236, 0.3f, 4},
    {"dawn", {0xFFF4D2, 0xFCE4C6, 0xEBCFC3, 0xC9C7C4, 0xA9C4C4}, 0.5f, 0.12f, 0xFFF3DE, 0xA88F96, 0.5f, 5},
};

Pixel SkyColour(const Wash& wash, float x, float y) {
    constexpr std::array<float, 5> steps{0, 0.1f, 0.35f, 0.7f, 1};
    constexpr float aspect = 720.0f / 1280;
    const auto square = [](float across, float up) { return across * across * aspect * aspect + up * up; };
    const float farthest = square(0.5f + std::abs(wash.lightX), 0.5f + std::abs(wash.lightY));
    const float way = std::min(square(x - wash.lightX, y - wash.lightY) / farthest, 0.999f);
    const size_t next = size_t(std::upper_bound(steps.begin(), steps.end(), way) - steps.begin());
    return Lerp(wash.colours[next - 1], wash.colours[next], (way - steps[next - 1]) / (steps[next] - steps[next - 1]));
}

// One range of hills: ink along its irregular ridge, fading into mist below.
struct Range {
    float ink, mist;
};
Range HillsAt(float x, float y, float top, int seed) {
    const float from = float(seed) * 17.3f;
    const float ridge = FractalNoise(x * 3.1f + from, from) * 0.2f + Noise(x * 11 + from, top * 40) * 0.02f;
    const float below = top + ridge - y;
    if (below < 0) return {0, 0};
    const float brush = 0.6f + 0.4f * Smoothstep(0.2f, 0.75f, FractalNoise(x * 5 + from, y * 14));
    const float edge = Smoothstep(0, 0.005f, below);
    return {edge * brush * (1 - Smoothstep(0, 0.085f, below)), Smoothstep(0.02f, 0.1f, below)};
}

Picture PaintSky(const Wash& wash) {
    Picture picture(WIDTH, HEIGHT);
    for (int row = 0; row < HEIGHT; row++) {
        for (int column = 0; column < WIDTH; column++) {
            const float x = (float(column) + 0.5f) / WIDTH - 0.5f;
            const float y = (1 - (float(row) + 0.5f) / HEIGHT) * 0.5f;
            // Distorts the wash, as if the colour had run before drying.
            const float run = (FractalNoise(x * 3 + float(wash.seed) * 9, y * 5) - 0.5f) * 0.09f;
            Pixel pixel = SkyColour(wash, x + run, y + run);
            for (int range = 2; range >= 0; range--) {  // the far ones first
                const Range hills = HillsAt(x, y, float(range) * 0.1f - 0.035f, 5 + range);
                pixel = Lerp(pixel, Colour(wash.mist), hills.mist * wash.mists);
                pixel = Lerp(pixel, Colour(wash.ink), hills.ink * (0.5f - 0.12f * float(range)));
            }
            const float grain = 1 + (Noise(float(column) * 0.8f, float(row) * 0.8f) - 0.5f) * 0.035f +
                                (Noise(float(column) * 0.13f, float(row) * 0.5f) - 0.5f) * 0.02f;
            picture.At(column, row) = {pixel.r * grain, pixel.g * grain, pixel.b * grain, 1};
        }
    }
    return picture;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "usage: {} FOLDER\n", arguments[0]);
        return 2;
    }
    for (const Wash& wash : WASHES) PaintSky(wash).Write(fmt::format("{}/CN_{}.png", arguments[1], wash.name));
}
