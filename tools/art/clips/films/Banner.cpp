// The banner at the top edge: the Paper Express between hills from the other films.

#include <algorithm>

#include "tools/art/clips/PaperTrain.h"
#include "tools/art/places/Land.h"

using namespace Paper;

namespace {

Outline Mound(float width, float height) {
    Outline mound{{-width / 2, 0}, {width / 2, 0}};
    // Goes over the top from right to left and skips i = 0 and i = 14, which would repeat the two
    // corners of the base. The power of 0.8 makes the flanks fuller than those of an ellipse; the
    // top, at i = 7, stays at the full height.
    for (int i = 1; i < 14; i++) {
        const float angle = tau / 2 * i / 14;
        mound.push_back({width / 2 * std::cos(angle), height * std::pow(std::sin(angle), 0.8f)});
    }
    return mound;
}

void House(Model& m, Vec2 foot, float width, Paint wall, Paint roof) {
    const float half = width / 2;
    CutOut(m,
           {{foot.x - half, foot.y},
            {foot.x + half, foot.y},
            {foot.x + half, foot.y + width * 0.8f},
            {foot.x - half, foot.y + width * 0.8f}},
           wall, 2, 0.06f);
    CutOut(m,
           {{foot.x - half - 0.3f, foot.y + width * 0.8f},
            {foot.x + half + 0.3f, foot.y + width * 0.8f},
            {foot.x, foot.y + width * 1.5f}},
           roof, 2, 0.06f);
}

void LanternHill(Model& m) {
    CutOut(m, Mound(12, 4.4f), plum);
    // Both houses start below the outline of the hill, which is about 4.1 high here, so they stand
    // on its slope and not behind its edge.
    House(m, {-2.4f, 2.6f}, 1.5f, cream, red);
    House(m, {1.2f, 3.4f}, 1.6f, white, blue);
    for (const Vec2 at : {Vec2{-4, 5.2f}, {3.6f, 4.9f}, {0, 5.4f}}) {
        m.Within(Moved({0, -1, 0}),
                 [&] { m.Plate(sheet, RoundedRectangle(0.8f, 1.0f, 0.3f, at), 0.2f, 0.05f, Lamp(0xFFC867), gold); });
    }
}

void ClockHill(Model& m) {
    CutOut(m, Mound(11, 2.6f), mint);
    // These plates share one starting plane, and the thickness decides what is in front: the gold
    // rim has 0.2, the white face 0.3 and the hands 0.4.
    m.Within(Moved({0, -0.9f, 0}), [&] {
        m.Plate(sheet, Circle(1.8f, 32, {0, 3.2f}), 0.2f, 0.05f, gold, gold);
        m.Plate(sheet, Circle(1.45f, 32, {0, 3.2f}), 0.3f, 0.05f, white, white);
        m.Plate(sheet, {{-0.12f, 3.1f}, {0.12f, 3.1f}, {0.12f, 4.3f}, {-0.12f, 4.3f}}, 0.4f, 0.02f, dark, dark);
        m.Plate(sheet, {{0, 3.1f}, {0.9f, 3.1f}, {0.9f, 3.3f}, {0, 3.3f}}, 0.4f, 0.02f, dark, dark);
        for (const float x : {-3.4f, 3.2f}) {
            m.Plate(sheet, {{x - 0.1f, 1.6f}, {x + 0.1f, 1.6f}, {x + 0.1f, 3.4f}, {x - 0.1f, 3.4f}}, 0.1f, 0.02f, pine,
                    pine);
            m.Plate(sheet, StarShape(7, 0.95f, 0.5f, {x, 3.8f}), 0.25f, 0.05f, coral, coral);
        }
    });
}

void CatRoofs(Model& m) {
    CutOut(m,
           {{-6, 0},
            {6, 0},
            {6, 2.2f},
            {4.4f, 3.5f},
            {2.6f, 2.2f},
            {2.0f, 2.2f},
            {-0.4f, 4.0f},
            {-2.8f, 2.2f},
            {-4.4f, 3.3f},
            {-6, 2.2f}},
           blue);
    CutOut(m, {{1.0f, 2.6f}, {1.9f, 2.6f}, {1.9f, 4.0f}, {1.0f, 4.0f}}, coral, 1, 0.06f);
    // The front of the chimney is at 0.55 + 0.28 = 0.83, so a move of 0.9 puts the cat just before
    // it. Its feet are at 4.0, the chimney's top.
    m.Within(Moved({0, -0.9f, 0}), [&] {  // ears and tail
        m.Plate(sheet,
                {{0.9f, 4.0f},
                 {2.0f, 4.0f},
                 {2.0f, 4.9f},
                 {2.05f, 5.9f},
                 {1.65f, 5.5f},
                 {1.25f, 5.5f},
                 {0.85f, 5.9f},
                 {0.9f, 4.9f}},
                0.2f, 0.05f, dark, dark);
        m.Plate(sheet, {{1.9f, 4.0f}, {2.9f, 4.2f}, {2.9f, 5.2f}, {2.6f, 5.2f}, {2.5f, 4.5f}, {1.9f, 4.3f}}, 0.2f,
                0.05f, dark, dark);
    });
}

void Quay(Model& m) {
    House(m, {-4, 0}, 2.6f, coral, blue);
    House(m, {-1, 0}, 2.8f, cream, red);
    House(m, {4.4f, 0}, 2.6f, teal, plum);
    // The boat uses layer 3 to pass in front of the houses, which are in layer 2.
    CutOut(m, {{1.2f, 1.4f}, {2.9f, 1.4f}, {1.2f, 5.4f}}, white, 3, 0.06f);
    CutOut(m, {{0.2f, 0.2f}, {3.0f, 0.2f}, {3.3f, 1.2f}, {-0.1f, 1.2f}}, gold, 3, 0.06f);
}

void Range(Model& m) {
    Outline range{{-42, 0}, {42, 0}};
    // Counts down because the outline has to return from right to left after its base. Odd points
    // are 0.9 higher, which makes the ridge jagged. The peaks end at x = -36 and 36, the edges of
    // a picture 720 wide at 10 units each, so the slopes down to the corners at 42 fall outside
    // it.
    for (int i = 24; i >= 0; i--)
        range.push_back({-36 + 3.0f * float(i), 1.4f + 2.6f * Noise(float(i) * 0.9f, 2) + (i % 2 ? 0.9f : 0)});
    CutOut(m, range, sky, 0, 0.08f);
}

}  // namespace

void DrawFilm(FilmArt& art) {
    // The colour changes only with height, so a narrow strip is enough. The last two stops are
    // equal and keep the lowest 30% even.
    art.AddBackground("sky", PaintSky(16, 64, {{0, 0x9CCFE2}, {0.7f, 0xFBE7C6}, {1, 0xFBE7C6}}));
    art.AddObject("range", {.size = {720, 50}, .origin = {0, -22}}, Range);
    // With a height of 64 and an origin at -28, the ground is 4 units above the lower edge in all
    // four hill pictures.
    const FilmView piece{.size = {130, 64}, .origin = {0, -28}, .tilt = 8};
    art.AddObject("hill_0", piece, LanternHill);
    art.AddObject("hill_1", piece, ClockHill);
    art.AddObject("hill_2", piece, CatRoofs);
    art.AddObject("hill_3", piece, Quay);
    art.AddObject("fir", {.size = {34, 44}, .origin = {0, -18}, .tilt = 8}, [](Model& m) { Fir(m, 0, 1.1f, pine, 0); });
    // At the size used in the banner.
    constexpr float unit = 6.4f, tilt = 12;
    // The engine reaches from -3.9 to 5.0, so its origin moves 3 units to the left to centre it.
    // Unit and tilt must be the same as for the coaches, or the train won't fit together.
    art.AddObject("engine", {.size = {68, 44}, .origin = {-3, -18}, .unit = unit, .tilt = tilt}, Engine);
    art.AddObject("coach_blue", {.size = {54, 36}, .origin = {0, -14}, .unit = unit, .tilt = tilt},
                  [](Model& m) { Coach(m, blue); });
    art.AddObject("coach_green", {.size = {54, 36}, .origin = {0, -14}, .unit = unit, .tilt = tilt},
                  [](Model& m) { Coach(m, teal); });
    art.AddObject("puff", {.size = {40, 32}, .unit = unit}, Puff);
}
