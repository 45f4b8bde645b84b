/*
 * Derives each frame from the film's time through a few shared functions: distance travelled,
 * water height, flooding, daylight and view offset. The scene functions ask them again instead of
 * passing values on, which keeps quay, houses, tram and waves in step. TidewaterTram paints from
 * the sky forwards, with one sheet of water behind the tram and rows of waves in front. Only the
 * scene from the coast forwards is shifted by the view offset, so touches, which are handled
 * outside it, have to allow for that shift themselves.
 */
#include "game/screens/ads/clips/films/Film.h"

#include <string>

// A tram runs along the quay until the tide comes in. Then it sets sail, and the houses float along.

namespace {

constexpr double TRAM_BEAT = 0.5;
constexpr double TIDE_TIME = 6 * TRAM_BEAT, AFLOAT_TIME = 15 * TRAM_BEAT, FOLD_TIME = 16 * TRAM_BEAT,
                 MAST_TIME = 18 * TRAM_BEAT, SAIL_TIME = 20 * TRAM_BEAT, NIGHTFALL_TIME = 26 * TRAM_BEAT;

constexpr float QUAY_Y = -262, STREET_Y = QUAY_Y + 74;  // edge of the quay, and base line of the houses

// The common measure for scrolling. The quay moves by the full distance, the coast by 0.06 of it,
// the far waves by 0.12 and the clouds by 0.1, which gives the view its depth.
float Travelled(const Film& film) {
    return Motion::Travelled({{0, 170}, {5, 170}, {8.5f, 40}, {10.5f, 40}, {13, 130}}, film.Second());
}

// Height of the water in the foreground. It rises with the tide and moves to the rhythm of the music.
float WaterAt(const Film& film) {
    // The tide rises from 3 to 8.5 s, from -440 to -178 before the swell is added. That is 84
    // above the edge of the quay.
    const float tide = film.Progress(TIDE_TIME, AFLOAT_TIME + 1);
    return -440 + 262 * Maths::SmoothStep(tide) + film.Sway(3 * TRAM_BEAT, 4) + film.Sway(4.1, 5);
}

// Moves the view up to make room for the sail.
float ViewOffset(const Film& film) { return 90 * Maths::SmoothStep(film.Progress(SAIL_TIME + 1, NIGHTFALL_TIME + 2)); }

// How far the quay is flooded, 0 to 1.
float Flood(const Film& film) { return Maths::Clamp01((WaterAt(film) - QUAY_Y) / 60); }

Colour Light(const Film& film) {
    return Maths::Lerp({}, Colour::Hex(0x7F88C4), Maths::SmoothStep(film.Progress(AFLOAT_TIME, NIGHTFALL_TIME)));
}

// --- sky and distant land

void ShowSeaSky(Film& film) {
    const float night = Maths::SmoothStep(film.Progress(AFLOAT_TIME, NIGHTFALL_TIME));
    constexpr Pose SKY_POSE{.stretch = {1, 2.5f}};
    // The day sky is left out once the night covers it completely.
    if (night < 1) film.ShowRepeated("sky", SKY_POSE);
    film.ShowRepeated("night", {.stretch = SKY_POSE.stretch, .alpha = night});
    for (int i = 0; i < 40 && night > 0; ++i) {
        // Offsets of 40 and 80 give each of the 40 stars separate random numbers for place, height
        // and size. With shared numbers the stars would line up in a pattern.
        const Vec2 at{(Motion::RandomFor(i) - 0.5f) * 2 * film.HalfWidth(), 640 - 520 * Motion::RandomFor(i + 40)};
        film.Glow("fx_star", {.at = at,
                              .scale = 0.07f + 0.12f * Motion::RandomFor(i + 80),
                              .alpha = night * (0.6f + film.Sway(2.5 + i % 4, 0.35f, i))});
    }
    const Vec2 moon{235, -60 + 390 * Motion::EaseOut(film.Progress(AFLOAT_TIME + 1, NIGHTFALL_TIME + 3))};
    film.Glow("fx_disc", {.at = moon, .scale = 2.6f, .alpha = 0.5f * night, .tint = Colour::Hex(0xFFE9C0)});
    film.Show("moon", {.at = moon, .scale = 0.9f, .alpha = night});
}

void ShowCoast(Film& film) {
    const float along = -0.06f * Travelled(film),
                night = Maths::SmoothStep(film.Progress(AFLOAT_TIME + 1, NIGHTFALL_TIME));
    film.ShowRepeated("coast", {.at = {along, -62}, .tint = Light(film)});
    film.ShowRepeated("coast_lights", {.at = {along, -62}, .alpha = night});
    film.ShowRepeated("waves_far", {.at = {along * 2, -150}, .tint = Light(film) * Colour::Hex(0xD8E8F0)});
}

void ShowGulls(Film& film) {
    for (int i = 0; i < 4; ++i) {
        const float speed = 46 + 22 * Motion::RandomFor(i), wide = 2 * film.HalfWidth() + 120;
        // The path is 120 wider than the window, so a gull wraps around 60 beyond the edge, out of
        // view.
        const float x =
            std::fmod(speed * static_cast<float>(film.Second()) + 260 * static_cast<float>(i), wide) - wide / 2;
        const bool isUp = film.Sway(0.55, 1, 0.13 * i) > 0;
        film.Show(isUp ? "gull_up" : "gull_down",
                  {.at = {x, 400 + 55 * static_cast<float>(i % 3) + film.Sway(3.1, 18, i)},
                   .scale = 0.5f + 0.12f * static_cast<float>(i % 2),
                   .tint = Light(film)});
    }
}

void ShowClouds(Film& film) {
    constexpr const char* CLOUDS[] = {"cloud_1", "cloud_2", "cloud_3"};
    const float wide = 2 * film.HalfWidth() + 420,
                along = 0.1f * Travelled(film) + 7 * static_cast<float>(film.Second());
    const int count = 3 + static_cast<int>(film.HalfWidth() / 200);
    for (int i = 0; i < count; ++i) {
        // The remainder of std::fmod takes the sign of its first argument. Nine whole widths are
        // added so that it stays positive while the clouds drift left; being whole widths, they
        // don't change the position. With a half width of 300 there are 4 clouds on a path of
        // 1020, starting 255 apart.
        const float from = wide * (9 + static_cast<float>(i) / static_cast<float>(count)),
                    speed = 1 + 0.2f * static_cast<float>(i % 3);
        const Vec2 at{std::fmod(from - along * speed, wide) - wide / 2, 330 + 130 * Motion::RandomFor(i + 5)};
        film.Show(CLOUDS[i % 3], {.at = at,
                                  .scale = 0.8f + 0.5f * Motion::RandomFor(i),
                                  .alpha = 0.85f - 0.5f * film.Progress(AFLOAT_TIME, NIGHTFALL_TIME),
                                  .tint = Light(film)});
    }
}

// --- town

void ShowHouse(Film& film, int number, float x) {
    constexpr int KINDS = 5;
    // Plot numbers can be negative, and so can their remainder, hence the second one. Plot -1
    // gives -3, then 2, the same kind as plot 4. Multiplying by 3 orders the kinds 0, 3, 1, 4, 2
    // along the street.
    const int kind = (number * 3 % KINDS + KINDS) % KINDS;
    // Houses don't lift off together: depending on the plot they start at 9, 9.5 or 10 s, as the
    // remainder 3 belongs to the streets.
    const double lifts = AFLOAT_TIME + 1.5 + 0.5 * ((number % 4 + 4) % 4);
    const float afloat = Maths::SmoothStep(film.Progress(lifts, lifts + 1.5)), rocks = number % 2 ? 1.0f : -1.0f;
    const float lit = Motion::EaseOut(film.Progress(lifts, lifts + 0.2));
    // Multiplying by `afloat` here and in the turn keeps a house perfectly still until it lifts
    // off.
    const float up = afloat * (26 + film.Sway(3 * TRAM_BEAT * 2, 9, lifts + number));
    const Pose pose{.at = {x, STREET_Y + 264 + up},
                    .scale = 1.62f,
                    .turn = afloat * (rocks * 2.5f + film.Sway(6 * TRAM_BEAT, 2.5f, number)),
                    .tint = Light(film)};
    const std::string name = "house_" + std::to_string(kind);
    film.Show(name, pose);
    // The lit windows repeat the pose of the house, or they would slip off it. They leave out the
    // evening tint so that they stay bright.
    film.Show(name + "_lights", {.at = pose.at, .scale = pose.scale, .turn = pose.turn, .alpha = lit});
}

void ShowTown(Film& film) {
    constexpr float PLOT_WIDTH = 268;
    constexpr int STREET_INTERVAL = 4;  // every fourth place is a street with a view of the sea
    film.ShowRepeated("quay", {.at = {-Travelled(film), QUAY_Y - 60}, .tint = Light(film)});
    // From 10.5 to 15 s the gaps widen by up to 22 percent, outwards from the middle of the
    // window.
    const float apart = 1 + 0.22f * Maths::SmoothStep(film.Progress(AFLOAT_TIME + 3, NIGHTFALL_TIME + 2));
    const float from = Travelled(film) / PLOT_WIDTH, reach = film.HalfWidth() / PLOT_WIDTH + 1;
    // Plots are numbered along the street, not across the window, so a house keeps its kind and
    // rhythm as it scrolls by. With a half width of 300 and nothing travelled yet, plots -3 to 3
    // are drawn, and -1 and 3 are streets.
    for (int i = static_cast<int>(std::floor(from - reach)); i <= static_cast<int>(std::ceil(from + reach)); ++i) {
        const float x = (static_cast<float>(i) - from) * PLOT_WIDTH * apart;
        if ((i % STREET_INTERVAL + STREET_INTERVAL) % STREET_INTERVAL != 3)
            ShowHouse(film, i, x);
        else if (Flood(film) < 1)
            film.Show("lamp", {.at = {x, STREET_Y + 122}, .scale = 1.5f, .tint = Light(film)});
    }
}

// --- tram

void ShowRig(Film& film) {
    const float mast = Motion::Pop(film.Progress(MAST_TIME, MAST_TIME + 0.9), 1.2f),
                sail = Motion::EaseOut(film.Progress(SAIL_TIME, SAIL_TIME + 1.4));
    // Until 9 s the mast lies folded at -86 degrees and 0.6 of its length. It is drawn even then,
    // but the tram is painted over it.
    film.Within({.at = {-52, 50}, .turn = -86 * (1 - mast), .stretch = {1, 0.6f + 0.4f * mast}},
                [&] { film.Show("mast", {}); });
    if (sail <= 0) return;
    film.Within(
        {.at = {-48, 92}, .stretch = {0.9f + film.Sway(2.3, 0.05f), sail}, .tint = Maths::Lerp(Light(film), {}, 0.35f)},
        [&] { film.Show("sail", {}); });
    film.Show("flag", {.at = {-50, 338},
                       .stretch = {0.9f + film.Sway(0.7, 0.12f), 1},
                       .alpha = film.Progress(SAIL_TIME + 1.2, SAIL_TIME + 1.5)});
}

void ShowTram(Film& film) {
    const float floats = Maths::SmoothStep(film.Progress(AFLOAT_TIME, AFLOAT_TIME + 1));
    const float onRails = QUAY_Y + 142 + std::abs(film.Sway(0.5, 1.5f)),
                onWater = WaterAt(film) + 64 + film.Sway(3 * TRAM_BEAT, 5, 0.4);
    // Shows the wheels before they fold in.
    const float leap = 66 * Motion::Plateau(film.Progress(FOLD_TIME - 0.35, FOLD_TIME + 1.45), 0.3f);
    // The entry is timed from -0.8 s, so the tram is already rolling in the first frame. It
    // reaches -10 at 2.2 s and moves on by 30 when the sail is set.
    const float x = -10 - 420 * (1 - Motion::EaseOut(film.Progress(-0.8, 2.2))) +
                    30 * Maths::SmoothStep(film.Progress(SAIL_TIME, SAIL_TIME + 3));
    film.Within({.at = {x, std::lerp(onRails, std::max(onRails, onWater), floats) + leap},
                 .scale = 1.4f,
                 .turn = floats * film.Sway(6 * TRAM_BEAT, 2.4f)},
                [&] {
                    for (const float side : {-1.0f, 1.0f}) {
                        // The left wheels fold from 8 to 8.5 s and the right ones from 8.5 to 9 s.
                        // They have faded out by 9.1 s, while the leap lasts until 9.45 s.
                        const float folded = Maths::SmoothStep(
                            film.Progress(FOLD_TIME + 0.25 + 0.25 * side, FOLD_TIME + 0.75 + 0.25 * side));
                        film.Show("wheels", {.at = {92 * side, -68 + 44 * folded},
                                             .turn = 90 * folded * side,
                                             .alpha = 1 - film.Progress(FOLD_TIME + 1, FOLD_TIME + 1.1),
                                             .tint = Light(film)});
                    }
                    ShowRig(film);
                    film.Show("tram", {.tint = Maths::Lerp(Light(film), {}, 0.45f)});
                    film.Show("tram_lights", {.alpha = Maths::SmoothStep(film.Progress(AFLOAT_TIME, AFLOAT_TIME + 1))});
                    // Short flashes at 1.5, 2, 4.5, 5, 15 and 15.5 s. They are inside the tram's
                    // group and so move and tilt with it.
                    for (const double ring : {3 * TRAM_BEAT, 4 * TRAM_BEAT, 9 * TRAM_BEAT, 10 * TRAM_BEAT,
                                              30 * TRAM_BEAT, 31 * TRAM_BEAT}) {
                        const float rung = film.Progress(ring, ring + 0.4);
                        if (rung > 0 && rung < 1)
                            film.Glow("fx_star", {.at = {166, 34},
                                                  .scale = 0.5f + 0.9f * rung,
                                                  .turn = 60 * rung,
                                                  .alpha = 1 - rung,
                                                  .tint = Colour::Hex(0xFFE08A)});
                    }
                });
}

// --- water in the foreground

void ShowTide(Film& film) {
    const Colour light = Light(film);
    float top = WaterAt(film);
    // Rows are added downwards until the lower part of the view is filled: 5 at low tide, 8 at
    // high tide. Lower rows count as nearer, so they are painted later, darker (down to 0.4) and
    // scroll 12 percent faster per row.
    for (int row = 0; top > -740; ++row, top -= 74) {
        const float dark = std::max(1 - 0.13f * static_cast<float>(row), 0.4f);
        const float along = -Travelled(film) * (1 + 0.12f * static_cast<float>(row)) + film.Sway(5 + row, 22, row);
        film.ShowRepeated("waves_near",
                          {.at = {along + 240 * static_cast<float>(row), top - 62 + film.Sway(2.7, 5, row * 0.7)},
                           .tint = light * Colour{dark, dark, dark, 1}});
    }
    const float lit = film.Progress(AFLOAT_TIME + 2, NIGHTFALL_TIME);
    // Five warm reflections, 140 apart, ride on the water and come up from 9.5 s, as the houses
    // light their windows.
    for (int i = 0; i < 5 && lit > 0; ++i) {
        const float x = -280 + 140 * static_cast<float>(i) + film.Sway(1.9, 7, i * 0.4);
        film.Glow("fx_disc", {.at = {x, WaterAt(film) - 90},
                              .stretch = {0.5f, 1.7f + film.Sway(1.3, 0.2f, i)},
                              .alpha = 0.26f * lit,
                              .tint = Colour::Hex(0xFFA850)});
    }
}

void ShowFish(Film& film, const Film::Touch& touch, float age) {
    // WaterAt belongs to the shifted scene but the touch doesn't, so the view offset is taken off
    // here. A touch above the water is brought down to 40 below the surface, and the fish leaps
    // from there.
    const Vec2 ring{touch.at.x, std::min(touch.at.y, WaterAt(film) - ViewOffset(film) - 40)};
    // Two rings mark the leap, and the third starts at 1 s, just before the fish is back at 1.1 s.
    // It ends at 2.1 s, within the 2.2 s for which a touch is drawn.
    for (const float later : {0.0f, 0.35f, 1.0f}) {
        const float way = Maths::Clamp01((age - later) / 1.1f);
        if (way > 0 && way < 1)
            film.Show("fx_ring", {.at = ring, .scale = 0.3f + 1.6f * Motion::EaseOut(way), .alpha = 0.7f * (1 - way)});
    }
    const float jump = (age - 0.1f) / 1.0f;
    if (jump <= 0 || jump >= 1) return;
    // The fish crosses 120 from left to right in an arc 170 high, turning by half a circle on the
    // way.
    const Vec2 at = ring + Vec2{-60 + 120 * jump, 170 * Motion::Arc(jump)};
    film.Show("fish", {.at = at,
                       .turn = 180 - 180 * jump,
                       .alpha = Motion::Plateau(jump, 0.08f),
                       .tint = Maths::Lerp(Light(film), {}, 0.5f)});
}

void TidewaterTram(Film& film) {
    ShowSeaSky(film);
    ShowClouds(film);
    ShowGulls(film);
    film.Within({.at = {0, -ViewOffset(film)}}, [&] {
        ShowCoast(film);
        ShowTown(film);
        const float flood = Flood(film);
        // This sheet fades in with the flood between town and tram, so the tram has water behind
        // it as well as in front.
        const Vec2 behind{-Travelled(film), WaterAt(film) + 34 * flood - 40};
        film.ShowRepeated("waves_far", {.at = behind, .alpha = flood, .tint = Light(film)});
        ShowTram(film);
        ShowTide(film);
    });
    film.ForTouches(2.2, [&](const Film::Touch& touch, float age) { ShowFish(film, touch, age); });
    film.SetEnding({0, 470});
}

}  // namespace

REGISTER_FILM(tidewater_tram, TidewaterTram)
