/*
 * Follows the beam of a lighthouse through a short timetable: it turns to three tales and then to
 * a reader, and each lights up or opens as the beam arrives. LitPlace computes the target from the
 * second alone; ShowTale and ShowReader don't ask it but use the same start times, so a change to
 * these times moves both. LighthouseLibrary draws from back to front, with rows of waves between
 * the objects so that they seem to float in the water.
 */
#include "game/screens/ads/clips/films/Film.h"

#include <array>

// A lighthouse turns its beam over the dark sea. Wherever the light falls, a story rises from a book.

namespace {

constexpr double LIBRARY_BEAT = 0.5;
constexpr Vec2 TOWER{0, -70}, LAMP{0, 344};
constexpr float HORIZON_Y = -96;

struct Tale {
    const char* picture;
    Vec2 at;
    double begins;
    float rises;  // height of the picture above its book
    float size;
};
// The tales begin at 1 s, 2.5 s and 4 s. LitPlace needs them in this rising order.
constexpr std::array<Tale, 3> TALES{{{"whale", {-216, -216}, 2 * LIBRARY_BEAT, 40, 0.9f},
                                     {"ship", {214, -270}, 5 * LIBRARY_BEAT, 34, 0.95f},
                                     {"dragon", {-168, -396}, 8 * LIBRARY_BEAT, 38, 1.05f}}};
constexpr Vec2 READER{132, -458};
constexpr double READ_START_TIME = 10.5 * LIBRARY_BEAT;

// Where the beam points: it rests on each tale for a moment, then moves on.
Vec2 LitPlace(const Film& film) {
    // Starts beyond the left edge of a narrow window, so the beam sweeps in from the dark.
    Vec2 at{-520, -120};
    // The steps build on each other: a finished one has moved the place fully to its tale, one
    // that hasn't begun changes nothing. At 1.5 s the beam rests on the whale; from 1.95 s to 2.6
    // s it moves on to the ship.
    for (const Tale& tale : TALES)
        at += (tale.at - at) * Maths::SmoothStep(film.Progress(tale.begins - 0.55, tale.begins + 0.1));
    return at + (READER - at) * Maths::SmoothStep(film.Progress(READ_START_TIME - 0.6, READ_START_TIME + 0.1));
}

void ShowLibrarySky(Film& film) {
    film.ShowRepeated("sky", {.stretch = {1, 2.5f}});
    for (int i = 0; i < 44; ++i) {
        const Vec2 at{(Motion::RandomFor(i) - 0.5f) * 2 * film.HalfWidth(), 640 - 620 * Motion::RandomFor(i + 40)};
        film.Glow("fx_star", {.at = at,
                              .scale = 0.06f + 0.1f * Motion::RandomFor(i + 80),
                              .alpha = 0.55f + film.Sway(2.5 + i % 4, 0.35f, i)});
    }
}

// Draws the rows from `from` up to but not including `to`. Higher rows are lower on the screen and
// lighter, so they must be drawn later. The shift of 230 for each row keeps the waves from lining
// up.
void ShowSea(Film& film, int from, int to) {
    for (int row = from; row < to; ++row) {
        const float light = 0.72f + 0.06f * static_cast<float>(row);
        film.ShowRepeated("sea", {.at = {film.Sway(6 + row, 24, row) + 230 * static_cast<float>(row),
                                         HORIZON_Y - 56 - 74 * static_cast<float>(row) + film.Sway(2.9, 5, row * 0.7)},
                                  .tint = {light, light, light, 1}});
    }
}

void ShowBeam(Film& film) {
    const Vec2 way = LitPlace(film) - LAMP;
    // The extra 90 degrees fit the picture, which points down when it isn't turned: a target right
    // below the lamp gives -90 + 90 = 0.
    const float length = way.Length(), turn = std::atan2(way.y, way.x) / Maths::RADIANS_PER_DEGREE + 90;
    // Placed halfway between lamp and target and stretched to their distance, with the picture
    // taken as 116 units long.
    film.Glow("fx_cone", {.at = LAMP + way * 0.5f,
                          .turn = turn,
                          .stretch = {1.5f, length / 116},
                          .alpha = 0.55f,
                          .tint = Colour::Hex(0xFFE4A0)});
    film.Glow("fx_disc", {.at = LitPlace(film), .stretch = {3.4f, 1.5f}, .alpha = 0.3f, .tint = Colour::Hex(0xFFE0A0)});
}

void ShowLamp(Film& film) {
    film.Glow("fx_disc",
              {.at = LAMP, .scale = 2.2f + film.Sway(0.9, 0.12f), .alpha = 0.75f, .tint = Colour::Hex(0xFFDD90)});
}

void ShowTale(Film& film, const Tale& tale) {
    // The book opens first; the picture starts to grow out of it 0.2 s later. Both go a little
    // beyond full size before they settle.
    const float opens = Motion::Pop(film.Progress(tale.begins, tale.begins + 0.35)),
                grows = Motion::Pop(film.Progress(tale.begins + 0.2, tale.begins + 0.75), 1.3f);
    if (opens <= 0) return;
    // Tales outside the beam are darker.
    const float dark = 0.42f * Maths::SmoothStep(film.Progress(tale.begins + 1.1, tale.begins + 1.7));
    // The darkening begins as the beam leaves: for the whale from 2.1 s to 2.7 s. At most 0.84 of
    // the way to the dark blue is used, so the tale stays visible.
    const Colour light = Maths::Lerp({}, Colour::Hex(0x6C86B8), dark * 2);
    const Vec2 at = tale.at + Vec2{0, film.Sway(2.3, 5, tale.begins)};
    film.Within({.at = at, .scale = tale.size, .turn = film.Sway(3.1, 2, tale.begins), .tint = light}, [&] {
        film.Show("book", {.at = {0, -16}, .stretch = {opens, 1}});
        if (grows <= 0) return;
        film.Show(tale.picture, {.at = {0, tale.rises * grows + film.Sway(1.7, 4, tale.begins)},
                                 .scale = grows,
                                 .turn = film.Sway(2.1, 4, tale.begins)});
        // Six sparks fly out in a fan from 20 to 160 degrees, from 60 to 150 units away, and
        // shrink to nothing within 0.8 s.
        for (int i = 0; i < 6; ++i) {
            const float way = film.Progress(tale.begins + 0.2, tale.begins + 1.0);
            if (way <= 0 || way >= 1) continue;
            const float angle = (20 + 28 * static_cast<float>(i)) * Maths::RADIANS_PER_DEGREE,
                        far = 60 + 90 * Motion::EaseOut(way);
            film.Glow("fx_star", {.at = {far * std::cos(angle), 20 + far * std::sin(angle)},
                                  .scale = 0.28f * (1 - way),
                                  .tint = Colour::Hex(0xFFE9A8)});
        }
    });
}

void ShowReader(Film& film) {
    // The reader drifts in from the right, starting at 3.05 s, and brightens from 5.15 s on, just
    // before the beam comes to rest there at 5.35 s.
    const float comes = Motion::EaseOut(film.Progress(READ_START_TIME - 2.2, READ_START_TIME + 0.2)),
                lit = Maths::SmoothStep(film.Progress(READ_START_TIME - 0.1, READ_START_TIME + 0.4));
    const Vec2 at{READER.x + 330 * (1 - comes), READER.y + film.Sway(2.2, 5)};
    film.Within({.at = at, .scale = 1.25f, .turn = film.Sway(2.7, 2.5f)}, [&] {
        film.Show("reader", {.at = {0, 34}, .tint = Maths::Lerp(Colour::Hex(0x6C86B8), {}, lit)});
        // A separate picture without the tint, so that the lights shine while the reader is still
        // dark.
        film.Show("reader_lights", {.at = {0, 34}});
        film.Glow("fx_disc", {.at = {50, 78}, .scale = 0.9f, .alpha = 0.5f, .tint = Colour::Hex(0xFFC870)});
    });
}

// A touch opens a book on the water, and a gull flies out.
void ShowGull(Film& film, const Film::Touch& touch, float age) {
    // A touch in the sky or on the tower opens the book on the water below it, at y = -146.
    const Vec2 from{touch.at.x, std::min(touch.at.y, HORIZON_Y - 50)};
    const float opens = Motion::Pop(Maths::Clamp01(age / 0.3f)), shuts = Maths::Clamp01((age - 1.5f) / 0.4f);
    if (shuts < 1) film.Show("book", {.at = from, .scale = 0.75f, .stretch = {opens * (1 - shuts), 1}});
    // The gull leaves at 0.2 s and is gone at 2.1 s, shortly before the touch itself expires after
    // 2.2 s.
    const float way = (age - 0.2f) / 1.9f;
    if (way <= 0 || way >= 1) return;
    // Flies towards the middle, so that it stays in sight longer.
    const float side = from.x > 0 ? -1.0f : 1.0f;
    // The sign of a fast sway chooses between two pictures, which makes the wings beat. The way to
    // the side grows with the square, so the path bends outwards from a steep start.
    film.Show(film.Sway(0.4, 1) > 0 ? "gull_up" : "gull_down", {.at = from + Vec2{side * 330 * way * way, 560 * way},
                                                                .scale = Motion::EaseOut(std::min(way * 4, 1.0f)),
                                                                .turn = side * 24,
                                                                .stretch = {side, 1},
                                                                .alpha = 1 - Motion::EaseIn(way)});
}

void LighthouseLibrary(Film& film) {
    ShowLibrarySky(film);
    ShowSea(film, 0, 1);
    film.Show("rock", {.at = TOWER + Vec2{0, -26}, .tint = Colour::Hex(0xB9C4E4)});
    film.Show("tower", {.at = TOWER + Vec2{0, 215}, .tint = Colour::Hex(0xDDE2F8)});
    film.Show("tower_lights", {.at = TOWER + Vec2{0, 215}});
    ShowLamp(film);
    // Covers the foot of the rock. The tales and the reader follow with further rows between them,
    // the nearest last.
    ShowSea(film, 1, 3);
    ShowTale(film, TALES[0]);
    ShowTale(film, TALES[1]);
    ShowSea(film, 3, 5);
    ShowTale(film, TALES[2]);
    ShowReader(film);
    ShowSea(film, 5, 8);
    // Comes after the whole scene, because the light has to fall on it; only the touched books and
    // gulls lie above.
    ShowBeam(film);
    film.ForTouches(2.2, [&](const Film::Touch& touch, float age) { ShowGull(film, touch, age); });
    film.SetEnding({0, 498});
}

}  // namespace

REGISTER_FILM(lighthouse_library, LighthouseLibrary)
