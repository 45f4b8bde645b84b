/*
 * Computes each picture of the banner from the film's second and its touches, keeping nothing
 * between frames. The landscape moves to the left while the train stays in place, and sky, range,
 * hills, steam and train are shown in that order.
 */
#include "game/screens/ads/clips/films/Film.h"

#include <string>

// The banner, 64 units high, an endless film: the Paper Express passes hills of the other films. A touch blows its
// whistle.

namespace {

constexpr float BANNER_GROUND = -25, SPEED = 34;

void ShowHills(Film& film) {
    constexpr float HILL_SPACING = 230;
    constexpr int KINDS = 4;
    const double along = film.Second() * SPEED / HILL_SPACING;
    const int reach = static_cast<int>(film.HalfWidth() / HILL_SPACING) + 2;
    for (int i = -reach; i <= reach; ++i) {
        // The number belongs to a hill for good, so it keeps its picture while it moves. At second
        // 10, `along` is about 1.48; hill 1 then stands at x = -110 and hill 2 at x = 120.
        const double number = std::floor(along) + i;
        const auto x = static_cast<float>((number - along) * HILL_SPACING);
        // Numbers can be negative, and fmod keeps the sign: -1 becomes -1 + 4 = 3.
        const int kind = static_cast<int>(std::fmod(number, KINDS) + KINDS) % KINDS;
        film.Show("hill_" + std::to_string(kind), {.at = {x, BANNER_GROUND + 28}});
        film.Show("fir", {.at = {x + 92, BANNER_GROUND + 16}, .scale = 0.9f});
        film.Show("fir", {.at = {x + 112, BANNER_GROUND + 14}, .scale = 0.7f});
    }
}

void ShowSteam(Film& film, double born, float much) {
    const auto age = static_cast<float>((film.Second() - born) / 1.6);
    if (age < 0 || age > 1) return;
    film.Show("puff", {.at = {40 - 150 * age, 12 + 16 * Motion::EaseOut(age)},
                       .scale = much * (0.3f + 0.6f * Motion::EaseOut(age)),
                       .turn = 50 * age,
                       .alpha = 1 - Motion::EaseIn(age)});
}

void Banner(Film& film) {
    film.ShowRepeated("sky", {.stretch = {1, 1.02f}});
    film.ShowRepeated(
        "range", {.at = {static_cast<float>(-std::fmod(film.Second() * SPEED * 0.25, 1440.0)), BANNER_GROUND + 20}});
    ShowHills(film);
    constexpr double PUFF_INTERVAL = 0.5;
    const double last = std::floor(film.Second() / PUFF_INTERVAL) * PUFF_INTERVAL;
    // A puff lasts 1.6 seconds and one is born every 0.5, so the last four include all that are
    // visible. At second 3.2 they were born at 1.5, 2, 2.5 and 3.
    for (int i = 3; i >= 0; --i) ShowSteam(film, last - i * PUFF_INTERVAL, 0.8f);
    float hop = 0;
    film.ForTouches(1.6, [&](const Film::Touch& touch, float age) {
        for (const double later : {0.0, 0.12, 0.24}) ShowSteam(film, touch.second + later, 1.3f);
        // The maximum keeps quick touches from adding up to a higher hop.
        hop = std::max(hop, 6 * Motion::Arc(Maths::Clamp01(age / 0.3f)));
    });
    film.Show("coach_green", {.at = {-82, BANNER_GROUND + 15 + film.Sway(0.4, 0.6f)}});
    film.Show("coach_blue", {.at = {-30, BANNER_GROUND + 15 + film.Sway(0.4, 0.6f, 0.1)}});
    film.Show("engine", {.at = {28, BANNER_GROUND + 18 + hop + film.Sway(0.5, 0.7f)}});
}

}  // namespace

REGISTER_FILM(banner, Banner)
