/*
 * Draws the whole film from its current second and the touches; the list of tufts is the one thing
 * kept between frames. HoursPassed() drives both gears and hands, so they jerk together, while
 * roots, flowers and the snail's seeds follow the same hours directly. ClockGarden() shows
 * everything from back to front, and the watch's parts are placed relative to WATCH inside one
 * scaled group. From WATCH_OPEN_TIME on, the dial swings up and the butterflies leave.
 */
#include "game/screens/ads/clips/films/Film.h"

#include <algorithm>
#include <string>

// A snail plants a flower at each hour of an old watch. Each flower turns the gears a little; at twelve the watch
// opens.

namespace {

constexpr double HOUR_SECONDS = 1, WATCH_OPEN_TIME = 12 * HOUR_SECONDS;
constexpr int HOURS = 12;

constexpr Vec2 WATCH{0, -70};
constexpr float WATCH_SCALE = 0.92f, DIAL_FLATNESS = 0.766f;            // vertical foreshortening
constexpr float DIAL_RADIUS = 260, RIM_RADIUS = 292, DIAL_HEIGHT = 26;  // height of the dial above the ground

constexpr Colour WINGS[] = {Colour::Hex(0xF47A5C), Colour::Hex(0xFFD05A), Colour::Hex(0xF29AB8),
                            Colour::Hex(0x8FB2F5), Colour::Hex(0xFFFFFF), Colour::Hex(0xB996E6)};

// Position of an hour on the dial; fractions lie between two hours.
Vec2 DialPlace(float hour, float radius) {
    // Hour 3 gives an angle of 0 and the point {radius, 26}. Hour 12 gives -270 degrees, which is
    // straight up: with a radius of 260 the point is {0, 225}.
    const float angle = (90 - 30 * hour) * Maths::RADIANS_PER_DEGREE;
    return {radius * std::cos(angle), radius * std::sin(angle) * DIAL_FLATNESS + DIAL_HEIGHT};
}

// Number of hours passed, with a jerk at each new hour.
float HoursPassed(const Film& film) {
    const double second = film.Second(), hour = std::min(std::floor(second / HOUR_SECONDS), HOURS * 1.0);
    if (hour < 1) return 0;
    // At second 3.1 this is 2 plus the part of the jerk that runs from 3.0 to 3.3. The hour is
    // capped at 12, so the count stops there while the film goes on.
    return static_cast<float>(hour) - 1 +
           Motion::Pop(film.Progress(hour * HOUR_SECONDS, hour * HOUR_SECONDS + 0.3), 2.5f);
}

// --- meadow

struct Tuft {
    // The foot, about which the tuft leans.
    Vec2 at;
    const char* picture;
    float size;
};

const std::vector<Tuft>& Tufts() {
    // Built at the first call and then reused, so the meadow doesn't change from frame to frame.
    static const std::vector<Tuft> tufts = [] {
        std::vector<Tuft> all;
        constexpr int NEAR_TUFTS = 420;  // the others grow beside them and are only visible in very wide windows
        for (int i = 0; i < 2 * NEAR_TUFTS; ++i) {
            Vec2 at{(Motion::RandomFor(i) - 0.5f) * 2400, (Motion::RandomFor(i + 500) - 0.5f) * 1280 - 30};
            // Moves the second half outwards on its own side: x = 300 becomes 1500, and -300
            // becomes -1500.
            if (i >= NEAR_TUFTS) at.x += std::copysign(1200.0f, at.x);
            // Dividing by the half axes turns the ellipse around the watch into a unit circle, so
            // a length below 1 lies inside it. A tuft 200 units to the side gets 0.66 and is left
            // out.
            const Vec2 away = (at - WATCH) * Vec2{1 / 305.0f, 1 / 262.0f};
            if (away.Length() < 1 || (std::abs(at.x) < 90 && at.y > 0 && at.y < 300))
                continue;  // keeps the watch and its crown free
            const bool isBelowName = std::abs(at.x) < 260 && at.y < -340 && at.y > -600;
            // Kinds 3 and 4 are the two grasses, so neither flowers nor toadstools grow in that
            // area. Elsewhere, kinds 0 to 2 must be tested before the odd and even rest.
            const int kind = isBelowName ? 3 + i % 2 : i % 19;
            all.push_back({at,
                           kind == 0   ? "toadstool"
                           : kind == 1 ? "flower_1"
                           : kind == 2 ? "flower_4"
                           : kind % 2  ? "grass_0"
                                       : "grass_1",
                           (0.75f + 0.5f * Motion::RandomFor(i + 900)) * (kind == 1 || kind == 2 ? 0.6f : 1.0f)});
        }
        // Highest first, so that nearer tufts are shown later and cover those behind them.
        std::ranges::sort(all, std::greater<>(), [](const Tuft& tuft) { return tuft.at.y; });
        return all;
    }();
    return tufts;
}

// Angle by which touches bend the grass at a position; it swings back.
float GrassAngle(const Film& film, Vec2 at) {
    constexpr float TOUCH_RADIUS = 130;
    float bent = 0;
    film.ForTouches(1.6, [&](const Film::Touch& touch, float age) {
        // Measured from a point 30 units above the foot. At 65 units from the touch `near` is 0.5,
        // which bends the tuft by 22.5 degrees at first, with opposite signs on the two sides of
        // the touch.
        const float near = Maths::Clamp01(1 - (at + Vec2{0, 30} - touch.at).Length() / TOUCH_RADIUS),
                    side = at.x < touch.at.x ? 1.0f : -1.0f;
        // By age 1.6, the limit given above, the exponential has fallen to about 1 percent, so the
        // swing ends without a visible jump.
        bent += side * 45 * near * std::cos(9 * age) * std::exp(-2.8f * age);
    });
    return bent;
}

// Grass and flowers, swaying in a breeze.
void ShowTufts(Film& film, float from, float to) {
    for (const Tuft& tuft : Tufts()) {
        // Includes `from` but not `to`. The two calls in ClockGarden() share a border, so a tuft
        // lying on it is shown once.
        if (tuft.at.y > from || tuft.at.y <= to || std::abs(tuft.at.x) > film.HalfWidth() + 60) continue;
        // The phase depends on the position, which makes the breeze cross the meadow as a wave.
        const float lean = film.Sway(3.2, 5, 0.004 * tuft.at.x + 0.002 * tuft.at.y) + GrassAngle(film, tuft.at),
                    middle = 38 * tuft.size;
        film.Within({.at = tuft.at, .scale = tuft.size, .turn = lean},
                    [&] { film.Show(tuft.picture, {.at = {0, middle / tuft.size}}); });
    }
}

// --- watch

void ShowWheels(Film& film) {
    struct Wheel {
        const char* picture;
        Vec2 at;
        float speed;
    };
    // Negative, because meshing gears turn opposite ways: when a large one turns by 24 degrees, a
    // small one turns by about -40.6.
    constexpr float SMALL_GEAR_RATIO = -22 / 13.0f;  // gear ratio
    constexpr Wheel WHEELS[] = {{"gear_large", {98, 147}, 1},
                                {"gear_small", {-106, -121}, SMALL_GEAR_RATIO},
                                {"gear_large", {130, -90}, 1},
                                {"gear_small", {-150, 95}, SMALL_GEAR_RATIO},
                                {"gear_small", {65, 22}, SMALL_GEAR_RATIO},
                                {"gear_large", {-62, 0}, 1}};
    // 24 degrees for each hour, and 260 degrees per second on top once the watch opens.
    const float turned =
        24 * HoursPassed(film) + 260 * static_cast<float>(std::max(film.Second() - WATCH_OPEN_TIME, 0.0));
    for (const Wheel& wheel : WHEELS) {
        // The wheel turns inside the flattened group, so it spins in the plane of the dial instead
        // of wobbling as a turning ellipse.
        film.Within({.at = {wheel.at.x, wheel.at.y * DIAL_FLATNESS + 4}, .stretch = {1, DIAL_FLATNESS}},
                    [&] { film.Show(wheel.picture, {.turn = turned * wheel.speed}); });
    }
}

void ShowRoots(Film& film) {
    for (int hour = 1; hour <= HOURS; ++hour) {
        const float grown = Motion::EaseOut(film.Progress(hour * HOUR_SECONDS - 0.1, hour * HOUR_SECONDS + 0.6));
        if (grown <= 0) continue;
        const float angle = 90 - 30 * static_cast<float>(hour);
        // A plain circle without DIAL_FLATNESS, because ShowFace() already flattens everything on
        // the dial.
        const Vec2 rim{250 * std::cos(angle * Maths::RADIANS_PER_DEGREE),
                       250 * std::sin(angle * Maths::RADIANS_PER_DEGREE)};
        film.Within({.at = rim, .turn = angle + 180, .stretch = {0.93f * grown, hour % 2 ? 1.0f : -1.0f}},
                    [&] { film.Show("root", {}); });
    }
}

// The dial and everything on it, hinged at twelve o'clock.
void ShowFace(Film& film) {
    const float opened =
        Motion::Pop(film.Progress(WATCH_OPEN_TIME, WATCH_OPEN_TIME + 0.9), 0.9f) * 98 * Maths::RADIANS_PER_DEGREE;
    // This is cos(a + opened), where cos(a) is DIAL_FLATNESS and a is about 40 degrees. It starts
    // at 0.766, passes zero when the dial has opened by 50 degrees and sees its edge, and is about
    // -0.74 at 98 degrees.
    const float height = DIAL_FLATNESS * std::cos(opened) - std::sqrt(1 - DIAL_FLATNESS * DIAL_FLATNESS) *
                                                                std::sin(opened);  // negative: the back is visible
    // The group's origin is the hinge and its contents hang DIAL_RADIUS below it, so changing the
    // height leaves the hinge in place.
    film.Within({.at = {0, DIAL_HEIGHT + DIAL_RADIUS * DIAL_FLATNESS}, .stretch = {1, height}}, [&] {
        if (height < 0) return film.Show("lid", {.at = {0, -DIAL_RADIUS}});
        film.Within({.at = {0, -DIAL_RADIUS}}, [&] {
            film.Show("dial", {});
            ShowRoots(film);
            film.Show("hand_hour", {.turn = -30 * HoursPassed(film)});
            // A full turn per hour, so the hand comes back to 48 degrees whenever an hour is
            // complete.
            film.Show("hand_minute", {.turn = 48 - 360 * HoursPassed(film)});
        });
    });
}

void ShowFlower(Film& film, int hour) {
    const double at = hour * HOUR_SECONDS;
    const float grown = Motion::Pop(film.Progress(at - 0.05, at + 0.45), 2.4f);
    if (film.Second() < at - 0.05) return;
    float nod = film.Sway(2.8, 3, 0.3 * hour);
    film.ForTouches(1.6, [&](const Film::Touch& touch, float age) {
        const auto distance = [&](int other) {
            // Touches are in film units, but the flower is drawn inside the watch's group, so its
            // position and scale are applied here by hand. The 60 units lead from the foot up
            // towards the bloom.
            return (WATCH + DialPlace(static_cast<float>(other), RIM_RADIUS) * WATCH_SCALE + Vec2{0, 60} - touch.at)
                .Length();
        };
        // Flowers whose hour had not come at the time of the touch don't compete. The return skips
        // this touch only; others can still make the flower nod.
        for (int other = 1; other <= HOURS && other * HOUR_SECONDS <= touch.second; ++other)
            if (distance(other) < distance(hour)) return;  // another flower is closer
        nod += 26 * std::sin(12 * age) * std::exp(-2.6f * age);
    });
    const Vec2 foot = DialPlace(static_cast<float>(hour), RIM_RADIUS);
    film.Within({.at = foot, .scale = 1.15f, .turn = nod, .stretch = {0.5f + 0.5f * grown, grown}},
                [&] { film.Show("flower_" + std::to_string(hour % 6), {.at = {0, 68}}); });
    const float rung = film.Progress(at, at + 0.5);
    if (rung < 1)
        film.Glow("fx_ring", {.at = foot, .scale = 0.4f + 1.3f * rung, .alpha = 0.6f * (1 - rung), .tint = WINGS[1]});
}

void ShowFlowers(Film& film, bool behind) {
    for (const int hour : {12, 11, 1, 10, 2, 9, 3, 8, 4, 7, 5, 6}) {  // from back to front
        // Hours 10 to 2 belong to the back and 3 to 9 to the front, so the two calls together show
        // each flower once.
        if ((hour >= 10 || hour <= 2) == behind) ShowFlower(film, hour);
    }
}

// The snail is half an hour ahead of the time, and leaves at the crown.
void ShowSnail(Film& film) {
    constexpr double SNAIL_LEAVE_TIME = 11.2;
    // The snail's time stops here, at about hour 11.75; from then on `away` alone moves it, out to
    // a radius of 390.
    const double second = std::min(film.Second(), SNAIL_LEAVE_TIME);
    const float hour = static_cast<float>(second / HOUR_SECONDS) + 0.55f + film.Sway(0.5, 0.03f);
    const float away = Maths::SmoothStep(film.Progress(SNAIL_LEAVE_TIME, SNAIL_LEAVE_TIME + 1.2)),
                facing = std::cos(30 * hour * Maths::RADIANS_PER_DEGREE) * 5;
    const Vec2 at = DialPlace(hour + away * 0.9f, 200 + 190 * away);
    const float crawl = film.Sway(0.5, 0.05f);
    film.Show("fx_disc",
              {.at = at + Vec2{0, -2}, .stretch = {0.95f, 0.3f}, .alpha = 0.35f, .tint = Colour::Hex(0x3A2A20)});
    // The cosine is enlarged five times and clamped, so the snail keeps its full width nearly
    // everywhere and turns round quickly near hours 3 and 9.
    film.Show("snail", {.at = at + Vec2{0, 27},
                        .turn = 4 * crawl,
                        .stretch = {std::clamp(facing, -1.0f, 1.0f) * (1 + crawl), 1 - crawl}});
    const float sown =
        // Planting the seed for the next hour.
        film.Progress(std::floor(second + 0.5) - 0.45, std::floor(second + 0.5) - 0.05);
    if (sown <= 0 || sown >= 1 || away > 0) return;
    const Vec2 seed = Maths::LerpUnclamped(at + Vec2{0, 30},
                                           DialPlace(static_cast<float>(std::floor(second + 0.5)), RIM_RADIUS), sown);
    film.Show("fx_drop", {.at = seed + Vec2{0, 50 * Motion::Arc(sown)},
                          .scale = 0.16f,
                          .turn = 200 * sown,
                          .tint = Colour::Hex(0x6B4226)});
}

// --- butterflies

void ShowButterflies(Film& film) {
    constexpr int COUNT = 64;
    for (int i = 0; i < COUNT; ++i) {
        // One after another: the first leaves at 12.35 and the last, number 63, at about 14.56.
        const double born = WATCH_OPEN_TIME + 0.35 + 0.035 * i;
        const auto age = static_cast<float>(film.Second() - born);
        if (age <= 0) continue;
        // Steps of 2.4 radians, about 137 degrees, send successive butterflies in very different
        // directions.
        const float chance = Motion::RandomFor(i), angle = 2.4f * static_cast<float>(i) + 0.7f * age;
        const float out = (60 + 90 * chance) * age + 46 * age * age;
        const Vec2 at = WATCH + Vec2{(chance - 0.5f) * 300, 20 + 90 * Motion::RandomFor(i + 60)} +
                        Vec2{std::cos(angle) * out, std::sin(angle) * out * 0.8f + 95 * age} +
                        Vec2{film.Sway(0.9, 12, chance), film.Sway(0.7, 10, chance * 2)};
        // Each starts as a petal and fades into a butterfly between ages 0.25 and 0.55; at 0.4
        // both are shown at half strength.
        const float flying = Maths::Clamp01((age - 0.25f) / 0.3f),
                    scale = 0.45f + 0.42f * std::min(age, 2.5f) + 0.3f * chance;
        const Colour& tint = WINGS[static_cast<size_t>(i) % std::size(WINGS)];
        const float turn = 40 * std::sin(angle) + film.Sway(1.3, 20, chance);
        if (flying < 1)
            film.Show("fx_petal",
                      {.at = at, .scale = scale, .turn = turn + 400 * age, .alpha = 1 - flying, .tint = tint});
        // The wings never get narrower than a quarter of their width, so the butterfly doesn't
        // vanish between beats.
        const float wings = 0.25f + 0.75f * std::abs(film.Sway(0.36 + 0.1 * chance, 1, chance));
        film.Show(
            "fx_butterfly",
            {.at = at, .scale = scale * 1.15f, .turn = turn, .stretch = {wings, 1}, .alpha = flying, .tint = tint});
    }
}

void ClockGarden(Film& film) {
    // Tufts above this height, -200, are shown before the watch and the rest after it, so the
    // nearer grass can cover its lower edge.
    constexpr float FRONT_Y = WATCH.y - 130;
    film.ShowRepeated("meadow", {.scale = 2});
    ShowTufts(film, 700, FRONT_Y);
    film.Show("fx_disc",
              {.at = WATCH + Vec2{14, -26}, .stretch = {7, 5.4f}, .alpha = 0.5f, .tint = Colour::Hex(0x16331F)});
    film.Within({.at = WATCH, .scale = WATCH_SCALE}, [&] {
        film.Show("case", {.at = {0, 60}});
        ShowWheels(film);
        const float light = Motion::Plateau(film.Progress(WATCH_OPEN_TIME, WATCH_OPEN_TIME + 6), 0.12f);
        film.Glow("fx_disc", {.at = {0, 30}, .stretch = {5, 4}, .alpha = 0.55f * light, .tint = Colour::Hex(0xFFE3A0)});
        // The back flowers come before the dial and the front ones after it, so the dial lies
        // between the two rows.
        ShowFlowers(film, true);
        const bool isOpen = film.Second() > WATCH_OPEN_TIME;  // by now the snail is behind the dial
        if (isOpen) ShowSnail(film);
        ShowFace(film);
        if (!isOpen) ShowSnail(film);
        ShowFlowers(film, false);
    });
    ShowTufts(film, FRONT_Y, -800);
    ShowButterflies(film);
    film.Glow("fx_disc",
              {.at = {-330, 620}, .scale = 9, .alpha = 0.16f + film.Sway(7, 0.03f), .tint = Colour::Hex(0xFFF0B8)});
    // This point lies in the area that Tufts() keeps to grass.
    film.SetEnding({0, -430});
}

}  // namespace

REGISTER_FILM(clock_garden, ClockGarden)
