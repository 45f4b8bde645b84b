/*
 * Computes one moment of the clip from the film's current second alone, so positions, angles and
 * fades are worked out anew on each call. CloudInn calls the parts from back to front, and later
 * ones cover earlier ones. The parts keep in step through shared times: guests reach DOOR on the
 * beats in GUESTS, while the rain, the shaking house and the flung drops follow RAIN_TIME and
 * SHAKE_TIME.
 */
#include "game/screens/ads/clips/films/Film.h"

#include <array>
#include <string>

// An inn hangs upside down below a cloud. Its guests arrive from below.

namespace {

constexpr double INN_BEAT = 0.5;
// The rain starts at 3.5 seconds and the shaking lasts from 5 to 6. The arrivals in GUESTS, at
// 1.5, 2.5, 3.5, 6.5 and 7.7, leave that second free.
constexpr double RAIN_TIME = 7 * INN_BEAT, SHAKE_TIME = 10 * INN_BEAT, SHAKE_END_TIME = 12 * INN_BEAT;

constexpr Vec2 FLOOR{0, 196};  // where the house touches the cloud
constexpr Vec2 DOOR{0, 134};
constexpr Colour CLOTHS[] = {Colour::Hex(0xF26A4B), Colour::Hex(0xFFD05A), Colour::Hex(0x7FC4B2), Colour::Hex(0xB9A0E8),
                             Colour::Hex(0xF7A8C0)};

// The sign of x also picks the side of the luggage. A negative start puts a guest on the way when
// the film opens: the first has done 1.6 of its 3.1 seconds at second 0.
struct Guest {
    float x;
    double starts, arrives;
};
constexpr std::array<Guest, 5> GUESTS{{{-170, -1.6, 3 * INN_BEAT},
                                       {150, -0.9, 5 * INN_BEAT},
                                       {-110, 0.2, 7 * INN_BEAT},
                                       {210, 0.8, 13 * INN_BEAT},
                                       {-230, 2.0, 15.4 * INN_BEAT}}};

// Rotation of the inn while it shakes off the rain.
float Shake(const Film& film) {
    // The sine runs at 42 radians a second, so the house swings between six and seven times before
    // it is still again.
    const float way = film.Progress(SHAKE_TIME, SHAKE_END_TIME);
    return way > 0 && way < 1 ? 9 * Motion::Arc(way) * std::sin(static_cast<float>(film.Second() - SHAKE_TIME) * 42)
                              : 0;
}

void ShowInnSky(Film& film) {
    film.ShowRepeated("sky", {.stretch = {1, 2.5f}});
    film.Glow("fx_disc", {.at = {190, -260}, .scale = 5, .alpha = 0.22f, .tint = Colour::Hex(0xFFE0A8)});
    const float wide = 2 * film.HalfWidth() + 420;
    for (int i = 0; i < 6; ++i) {
        // Clouds drift right at 9, 14 or 19 units a second. The track is 420 wider than the
        // window, so a cloud wraps round 210 units beyond the edge.
        const float x = std::fmod(wide * Motion::RandomFor(i + 3) +
                                      (9 + 5 * static_cast<float>(i % 3)) * static_cast<float>(film.Second()),
                                  wide) -
                        wide / 2;
        film.Show("cloud_" + std::to_string(1 + i % 3), {.at = {x, -330 + 150 * static_cast<float>(i)},
                                                         .scale = 0.6f + 0.4f * Motion::RandomFor(i),
                                                         .alpha = 0.7f,
                                                         .tint = Colour::Hex(0xFFE8E0)});
    }
    film.ShowRepeated("land", {.at = {-4 * static_cast<float>(film.Second()), -550}});
}

// --- guests

void ShowGuest(Film& film, int number) {
    const Guest& guest = GUESTS[static_cast<size_t>(number)];
    const float way = film.Progress(guest.starts, guest.arrives),
                enters = film.Progress(guest.arrives, guest.arrives + 0.35);
    if (way <= 0 || enters >= 1) return;
    // Guests first rise vertically, then converge at the door.
    const float up = Motion::EaseOut(way) * 0.4f + way * 0.6f,
                aside = 1 - Maths::SmoothStep(Maths::Clamp01((way - 0.6f) / 0.4f));
    // The sideways part is 1 for the first 60% of the way, then falls to 0: at way 0.8 it is 0.5,
    // so x -170 has become -85. It scales the sway too, so the guest ends exactly on the door's
    // centre line, at height 64.
    const Vec2 at{guest.x * aside + film.Sway(2.1, 16 * aside, number), -700 + (DOOR.y - 70 + 700) * up};
    const float size = 0.95f * (1 - Maths::SmoothStep(enters));
    film.Within({.at = at + Vec2{0, 40 * enters},
                 .scale = size,
                 .turn = film.Sway(2.1, 7 * aside, number + 0.5) + 180 * Maths::SmoothStep(enters)},
                [&] {
                    film.Show("umbrella", {.at = {26, 78 + 60}, .tint = CLOTHS[number]});
                    film.Show("guest_" + std::to_string(number % 3), {.at = {0, 60}});
                });
    const float later = film.Progress(guest.starts + 0.5, guest.arrives + 0.45);
    if (later <= 0 || later >= 1) return;
    const float near = Maths::SmoothStep(Maths::Clamp01((later - 0.7f) / 0.3f)), side = guest.x > 0 ? 1.0f : -1.0f;
    // The luggage travels 96 units further out than its guest, so -170 gives -266, and moves to
    // the centre only in the last 30% of its way.
    const Vec2 bag{(guest.x + 96 * side) * (1 - near) + film.Sway(2.6, 10, number),
                   -740 + (DOOR.y - 120 + 740) * (0.6f * later + 0.4f * Motion::EaseOut(later))};
    film.Within({.at = bag, .scale = 0.85f * (1 - 0.8f * Motion::EaseIn(near)), .turn = film.Sway(1.9, 8, number)},
                [&] {
                    film.Show("balloons", {.at = {0, 150}});
                    film.Show("suitcase", {.at = {0, 26}});
                });
}

// --- inn

void ShowInn(Film& film) {
    const float shake = Shake(film);
    // The group's origin is the point where the house meets the cloud, so the whole house turns
    // about it.
    film.Within({.at = FLOOR, .turn = film.Sway(3.3, 1) + shake}, [&] {
        film.Show("inn", {.at = {0, -140}});
        film.Show("inn_lights", {.at = {0, -140}});
        film.Glow("fx_disc", {.at = {0, -120}, .scale = 3, .alpha = 0.22f, .tint = Colour::Hex(0xFFD890)});
        // The sign turns against the house: a shake of 5 degrees gives it -15 within the group,
        // which is -10 on screen, sways aside.
        film.Show("sign", {.at = {-176, -34}, .turn = film.Sway(1.5, 5) - 3 * shake});
    });
    for (const Guest& guest : GUESTS) {  // the door opens for each guest
        const float opens = Motion::Arc(film.Progress(guest.arrives - 0.1, guest.arrives + 0.6));
        if (opens > 0)
            film.Glow("fx_disc",
                      {.at = DOOR + Vec2{0, 18}, .scale = 0.9f, .alpha = 0.8f * opens, .tint = Colour::Hex(0xFFE6A8)});
    }
    film.Show("cloud", {.at = FLOOR + Vec2{shake, 62 + film.Sway(3.3, 4)}, .stretch = {1 + 0.002f * shake, 1}});
}

// A short rain that falls upwards. The inn shakes off the drops that have reached it.
void ShowRain(Film& film) {
    const float rains = Motion::Plateau(film.Progress(RAIN_TIME, SHAKE_TIME + 0.3), 0.2f);
    const int count = static_cast<int>(0.09f * film.HalfWidth()) + 12;
    for (int i = 0; i < count && rains > 0; ++i) {
        // Drops wrap over 1400 units, from -700 to 700, so the jump happens outside the visible
        // 640 above and below the centre.
        const float speed = 760 + 260 * Motion::RandomFor(i),
                    along = std::fmod(speed * static_cast<float>(film.Second()) + 1300 * Motion::RandomFor(i + 60),
                                      1400.0f);
        film.Show("fx_drop", {.at = {(Motion::RandomFor(i + 30) - 0.5f) * 2 * film.HalfWidth(), -700 + along},
                              .scale = 0.2f + 0.12f * Motion::RandomFor(i + 90),
                              .stretch = {0.7f, 1.8f},
                              .alpha = 0.75f * rains,
                              .tint = Colour::Hex(0xDDF0FF)});
    }
    for (int i = 0; i < 22; ++i) {
        const double leaves = SHAKE_TIME + 0.1 + 0.035 * i;
        const float way = film.Progress(leaves, leaves + 0.7);
        if (way <= 0 || way >= 1) continue;
        const float side = i % 2 ? 1.0f : -1.0f;
        const Vec2 from{side * (90 + 40 * Motion::RandomFor(i)), -10 + 190 * Motion::RandomFor(i + 7)};
        // The height gains about 12 units in the first fifth of the way, then drops to 150 below
        // the start, so these drops fall down while the rain falls up.
        film.Show("fx_drop", {.at = from + Vec2{side * 230 * way, 110 * way - 260 * way * way},
                              .scale = 0.26f,
                              .turn = side * 60,
                              .alpha = 1 - Motion::EaseIn(way),
                              .tint = Colour::Hex(0xE8F6FF)});
    }
}

// Touches release an umbrella that opens and floats away.
void ShowUmbrella(Film& film, const Film::Touch& touch, float age) {
    // ForTouches passes only ages below 3, so way stays under 1. The sideways swing starts at 0,
    // which puts the umbrella right on the touch.
    const float way = age / 3, opens = Motion::Pop(Maths::Clamp01(age / 0.35f));
    film.Show("umbrella", {.at = touch.at + Vec2{34 * std::sin(age * 2.4f), 260 * way},
                           .turn = 12 * std::sin(age * 2.4f + 1),
                           .stretch = {0.15f + 0.85f * opens, 1},
                           .alpha = 1 - Motion::EaseIn(way),
                           .tint = CLOTHS[touch.index % 5]});
}

void CloudInn(Film& film) {
    ShowInnSky(film);
    ShowInn(film);
    for (int i = 0; i < 5; ++i) ShowGuest(film, i);
    ShowRain(film);
    film.ForTouches(3, [&](const Film::Touch& touch, float age) { ShowUmbrella(film, touch, age); });
    film.SetEnding({0, 494});
}

}  // namespace

REGISTER_FILM(cloud_inn, CloudInn)
