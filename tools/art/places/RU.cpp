/*
 * Supplies the models, ground colours and sky from which a winter landscape is rendered, handed
 * over by DescribePlace. FarRow and NearRow each lay a terrain and scatter firs on it, taking
 * every height from the function that shaped the terrain, HillAt or DriftAt. SnowAndIce paints the
 * ground point by point and asks RiverAt where the ice is. Fixed seeds make the scattered trees
 * the same in each run, so an extra draw moves all those that follow.
 */
#include "tools/art/places/Land.h"
#include "tools/art/places/Place.h"

// A town of domes in deep snow, before hills full of firs.

namespace {

constexpr Paint snow{0xF4F9FD}, shade{0xDCE8F4}, needles{0x3E7A68}, bark{0xF6F3EC}, ink{0x3F4452}, wood{0x8A5A3A};

// Two cones of snow lie over the fir. They are shifted slightly towards the viewer so that they
// show in front of the needles, and the shift grows with the size like everything else.
void SnowyFir(Model& m, Vec3 foot, float size) {
    m.Fir(foot, size, needles);
    m.Cone(foot + Vec3{0, -0.05f, 2.05f} * size, 0.34f * size, 0.62f * size, snow, {.sides = 12});
    m.Cone(foot + Vec3{0, -0.1f, 1.42f} * size, 0.5f * size, 0.5f * size, shade, {.sides = 12});
}

// The outline depends on x alone and lies between 2.6 and 7.2; y raises it from 0 at 10 to full
// height at 34. The last factor, 0.8 to 1.1, roughens the slope.
float HillAt(float x, float y) {
    const float ridge = 2.6f + 3.2f * Noise(x * 0.055f + 4, 1) + 1.4f * Noise(x * 0.16f, 5);
    return ridge * Smoothstep(10, 34, y) * (0.8f + 0.3f * Noise(x * 0.12f, y * 0.12f));
}

void FarRow(Model& m) {
    m.Terrain({-72, 10, 144, 28}, 1, HillAt,
              [](Vec3 p) { return Lerp(Paint{0xD6E4F1}, Paint{0xBDD2E6}, Noise(p.x * 0.2f, p.y * 0.3f)); });
    // Woods with snowy clearings.
    Random chance(3);
    for (int i = 0; i < 520; i++) {
        const float x = chance.Between(-71, 71), y = chance.Between(12, 36);
        // Clearings are where the noise is below 0.4. A skipped tree uses two draws and a planted
        // one three, so another limit also moves the trees that remain.
        if (Noise(x * 0.11f + 9, y * 0.16f) < 0.4f) continue;
        SnowyFir(m, {x, y, HillAt(x, y) - 0.1f}, chance.Between(0.8f, 1.6f));
    }
}

// No snow height up to y = 0, then a rise to between 0.5 and 1.8 at y = 9.
float DriftAt(float x, float y) { return (0.5f + 1.3f * Noise(x * 0.13f + 2, 4)) * Smoothstep(0, 9, y); }

void NearRow(Model& m) {
    const Country ru = DescribeCountry();
    const auto stand = [&](int level, float x, float y, float size, float degrees = 45) {
        // Levels count from 1, the list from 0. Buildings sink 0.1 into the snow, so that no gap
        // shows where it slopes.
        AddBuilding(m, ru.buildings[level - 1], {x, y, DriftAt(x, y) - 0.1f}, size, degrees);
    };
    m.Terrain({-72, -4, 144, 16}, 0.8, DriftAt, [](Vec3) { return Paint{0xF2F7FB}; });

    stand(12, -25, 5, 0.8);
    stand(9, -18.6, 7, 0.62);
    stand(2, -31.5, 2.5, 0.44);
    stand(5, -35.5, 5, 0.42);
    stand(11, -12, 7, 0.5);
    stand(16, 25, 5, 0.84);
    stand(9, 31.5, 6, 0.66);
    stand(2, 19.6, 3, 0.4);
    stand(4, 14.8, 6, 0.52);
    stand(5, 34.6, 2.5, 0.42);

    // These stand more than 36 from the centre, outside the part that a phone shows.
    stand(4, -44, 5, 0.56);
    stand(2, -50, 3, 0.42);
    stand(11, -60, 6, 0.66);
    stand(2, 42, 3, 0.42);
    stand(12, 50, 6, 0.72);
    stand(5, 58, 3, 0.42);
    stand(10, 66, 6, 0.6);
    Random chance(9);
    for (int i = 0; i < 60; i++) {
        const float x = chance.Between(-71, 71), y = chance.Between(1, 5);
        SnowyFir(m, {x, y, DriftAt(x, y) - 0.1f}, chance.Between(0.5f, 1.15f));
    }
}

// The centre of the river, and half its width. It passes the birches on the left, and runs towards the viewer without
// another bend, so that skaters can follow it in a straight line.
Vec2 RiverAt(float below) {
    // 4.71 is about three quarters of a full turn, where the sine is -1. The limit is reached
    // about 489 below the horizon; from there only the factor 0.3 + t changes, so the centre moves
    // in a straight line.
    const float t = below / 500, lastBend = 4.71f;
    // At the horizon the centre is at about 12 and half the width is 14; at 500 below they are
    // -179 and 114.
    return {130 * std::sin(std::min(4.2f * t + 0.6f, lastBend)) * (0.3f + t) - 10, 14 + 100 * t};
}

Pixel SnowAndIce(float x, float below) {
    const auto [u, away] = ToGround(x, below);
    Pixel colour = Lerp(0xF6F9FD, 0xD2E1F0, Smoothstep(0.42f, 0.68f, FractalNoise(u * 0.45f + 3, away * 1.7f)));
    const Vec2 river = RiverAt(below);
    // 1 is the edge of the ice, however wide the river is at this point.
    const float fromMiddle = std::fabs(x - river.x) / river.y;
    const Pixel ice = Lerp(0x8CC6E0, 0xB4DDEC, Smoothstep(0.42f, 0.62f, FractalNoise(u * 0.9f, away * 2.6f)));
    // The bank casts a blue shadow on the ice on the sunny side.
    colour = Lerp(colour, Colour(0xB5CCE2), 0.8f * (1 - Smoothstep(1.03f, 1.16f, fromMiddle)));
    // The ice is laid over the bank's shadow, which reaches to 1.16 outside; the other way round,
    // the shadow would darken the whole river.
    colour = Lerp(colour, ice, 1 - Smoothstep(0.95f, 1.0f, fromMiddle));
    // Only the left half gets this darker band. Its two factors rise and fall between 0.8 and 1,
    // so it ends softly at the edge.
    if (x < river.x)
        colour = Lerp(colour, Colour(0x83B4CF),
                      0.45f * Smoothstep(0.8f, 0.95f, fromMiddle) * (1 - Smoothstep(0.96f, 1, fromMiddle)));
    return Lerp(colour, Colour(0xB9CDE4), 0.65f * Smoothstep(260, 620, below));
}

void Birch(Model& m, Vec3 foot, float size, float lean) {
    const Vec3 top = foot + Vec3{lean, 0, 9 * size};
    const auto along = [&](float t) { return foot + (top - foot) * t; };
    m.Beam(foot, top, 0.36f * size, bark, 12, 0.16f * size);
    // The seed comes from the position, so each birch has its own marks and keeps them: x = -4
    // gives 260. Feet must stay right of -30, as a negative number can't be converted to unsigned.
    Random chance(uint32_t(foot.x * 10 + 300));
    for (int i = 0; i < 12; i++) {
        const Vec3 at = along(chance.Between(0.04f, 0.9f));
        m.Box({at.x - 0.3f * size, at.y - 0.4f * size, at.z, 0.34f * size, 0.2, 0.13f * size}, ink, 0.01);
    }
    for (int i = 0; i < 9; i++) {
        // Branches alternate between left and right and get shorter upwards: 1.82 at the lowest,
        // with t = 0.4, and 0.94 at the highest, with t = 0.92, both times `size`.
        const float t = 0.4f + 0.065f * i, reach = (i % 2 ? 1.0f : -1.0f) * (2.5f - 1.7f * t) * size;
        const Vec3 at = along(t), tip = at + Vec3{reach, 0, 1.5f * size};
        m.Beam(at, tip, 0.11f * size, bark, 6, 0.04f * size);
        // Twigs grow from the middle and from three quarters of a branch. `reach` carries the sign
        // of the side, so they point outwards as well.
        for (const float part : {0.5f, 0.75f}) {
            const Vec3 fork = at + (tip - at) * part;
            m.Beam(fork, fork + Vec3{0.35f * reach, 0, 0.25f * size}, 0.05f * size, shade, 5, 0.02f * size);
        }
    }
}

void LeftGroup(Model& m) {
    Birch(m, {-2.4, 0.6, 0.4}, 0.92, 0.5);
    Birch(m, {0.4, 1.2, 0.3}, 0.74, -0.3);
    Birch(m, {-4, 2.4, 0.4}, 0.7, -0.2);
}

void RightGroup(Model& m) {
    SnowyFir(m, {-0.4, 2, 0.3}, 2.2);
    SnowyFir(m, {3.2, 3.4, 0.5}, 2.8);
    SnowyFir(m, {-3.2, 2.6, 0}, 1.2);
}

void Horse(Model& m, float x) {
    const Paint coat{0x8F5F3E};
    m.Box({x, -0.35, 1.1, 2, 0.7, 0.9}, coat, 0.25);
    m.Beam({x + 1.8f, 0, 1.7}, {x + 2.5f, 0, 2.7}, 0.3, coat, 10, 0.22);
    m.Beam({x + 2.4f, 0, 2.7}, {x + 3.1f, 0, 2.4}, 0.22, coat, 10, 0.16);
    // Legs in the back half slant backwards and those in the front half forwards, which gives a
    // stride.
    for (const float leg : {0.2f, 0.7f, 1.4f, 1.85f})
        m.Beam({x + leg, -0.1, 1.2}, {x + leg + (leg < 1 ? -0.25f : 0.3f), -0.1, 0}, 0.13, coat);
}

void Sledge(Model& m) {
    Horse(m, 1.5);
    m.Beam({-0.2, -0.3, 0.9}, {3, -0.3, 1.5}, 0.07, wood);
    m.Box({-3, -0.7, 0.5, 2.9, 1.4, 0.9}, {0xD2413F}, 0.2);
    // The runner ends where the next beam begins, at 0.4, and that one bends it upwards.
    m.Beam({-3.3, -0.7, 0.15}, {0.4, -0.7, 0.15}, 0.1, Metal(0xF2B632));
    m.Beam({0.4, -0.7, 0.15}, {0.8, -0.7, 0.7}, 0.1, Metal(0xF2B632));
    m.Cone({-1.1, -0.2, 1.2}, 0.55, 1.3, {0x3E6FA8}, {.sides = 12});
    m.Ball({-1.1, -0.25, 2.6}, 0.34, {0xF0C8A0});
    m.Ball({-1.1, -0.2, 2.85}, 0.34, {0x6B4A35}, 0.7);
}

// The skater moves to the right: the free leg and the scarf trail to the left. The standing foot
// is at the origin, so `foot` in the table marks the point that touches the ice.
void Skater(Model& m, Paint coat, Paint scarf) {
    m.Beam({0, 0, 0}, {0.3, 0, 1}, 0.13, ink);
    m.Beam({-0.8, 0, 0.3}, {0.2, 0, 1}, 0.13, ink);
    m.Beam({0.2, 0, 0.9}, {0.6, 0, 2.1}, 0.36, coat, 10, 0.3);
    m.Beam({0.5, -0.2, 1.9}, {-0.5, -0.3, 1.5}, 0.13, coat);
    m.Beam({0.5, -0.2, 1.9}, {1.5, -0.3, 1.8}, 0.13, coat);
    m.Beam({0.65, 0, 2.15}, {-0.4, 0, 2.35}, 0.12, scarf);
    m.Ball({0.7, 0, 2.55}, 0.34, {0xF0C8A0});
    m.Ball({0.68, 0.02, 2.7}, 0.35, scarf, 0.75);
}

// Northern lights: curtains that hang from wavy lines, green at the bottom and violet at the top.
Picture NorthernLights() {
    constexpr int width = 720, height = 260;
    Picture sky(width, height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            float light = 0, violet = 0;
            for (int curtain = 0; curtain < 3; curtain++) {
                // Later curtains hang 50 higher each and have longer waves. The lowest point is
                // 205 + 34 = 239, and with the soft edge of 16 below it that is 255, so the light
                // ends before the picture does at 260.
                const float foot =
                    205 - 50 * curtain + 34 * std::sin(x * 0.0175f / (1 + 0.3f * curtain) + 1.9f * curtain);
                // y grows downwards, so `above` is positive over the foot line. The noise depends
                // on x only, which makes vertical rays; 40 per curtain gives each its own.
                const float above = foot - y, ray = 0.5f + 0.5f * Noise(x * 0.07f + 40 * curtain, 3);
                // Both branches are 1 at the foot line, so no seam shows. Below it the light is
                // gone after 16 pixels; above it, bright rays reach higher than dim ones, as they
                // fade over a longer distance.
                const float share = (above < 0 ? Smoothstep(-16, 0, above) : std::exp(-above / (38 + 60 * ray))) * ray;
                light += share * (0.62f - 0.14f * curtain);
                violet += share * above / 150;
            }
            // It fades out on all sides.
            light *= Smoothstep(0, 110, x) * Smoothstep(width, width - 110, x) * Smoothstep(0, 40, y);
            // `violet` has to be limited: it is negative below the foot line and can pass 1 where
            // curtains overlap.
            sky.At(x, y) = Lerp(0x4DF0B4, 0xA46BFF, std::clamp(violet, 0.0f, 1.0f)) * std::min(0.85f, light);
        }
    }
    return sky;
}

}  // namespace

Place DescribePlace() {
    // The inner function must copy the paints: it runs only when the object is rendered, after the
    // parameters of the outer one are gone.
    const auto skater = [](Paint coat, Paint scarf) { return [=](Model& m) { Skater(m, coat, scarf); }; };
    return {.far = {FarRow, 7},
            .near = {NearRow, 8},
            .ground = SnowAndIce,
            .left = LeftGroup,
            .right = RightGroup,
            .objects = {{.name = "sledge", .width = 90, .height = 44, .foot = {45, 38}, .build = Sledge, .tilt = 15},
                        {.name = "skater_1",
                         .width = 36,
                         .height = 40,
                         .foot = {18, 35},
                         .build = skater({0x3E6FA8}, {0xF2B632}),
                         .tilt = 15},
                        {.name = "skater_2",
                         .width = 36,
                         .height = 40,
                         .foot = {18, 35},
                         .build = skater({0xC9443F}, {0xF6EFE2}),
                         .tilt = 15}},
            .paintings = {{"northern_lights", NorthernLights}}};
}
