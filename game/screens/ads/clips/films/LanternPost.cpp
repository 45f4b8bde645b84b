/*
 * Draws the film afresh for the second it is asked for: places, lights and sizes follow from the
 * time and the touches, and nothing is remembered between pictures. HillOffset moves the view and
 * CartProgress the cart, which reaches the doors at the times their windows light up. Lanterns
 * rise from the lit houses, wait in the sky and settle on the outline that the threads trace and
 * the letter fills. LanternPost calls the parts from back to front, so the order of its calls
 * decides what covers what.
 */
#include "game/screens/ads/clips/films/Film.h"
#include "game/screens/ads/clips/films/LanternHill.h"

#include <iterator>

// A postman climbs through a steep village at dusk. Each letter lights a window and releases a lantern; at the top the
// lanterns form a letter.

namespace {

using namespace LanternHill;

constexpr int DOORS_COUNT = std::size(DOORS);
// Two beats lie between doors: the cart reaches door 0 at 1.25 s and door 9 at 12.5 s.
constexpr double POST_BEAT = 0.625;
constexpr double ArrivalSecond(int door) { return POST_BEAT * 2 * (door + 1); }
// The index after the last door stands for the top, so the cart arrives there at 0.625 * 2 * 11 =
// 13.75 s. The times after it are fixed numbers and have to stay in rising order if the doors or
// the beat change.
constexpr double TOP_TIME = ArrivalSecond(DOORS_COUNT), GATHERED_TIME = 15.6, FOLDED_TIME = 16.6, GONE_TIME = 18.4;

constexpr Colour PAPER[] = {Colour::Hex(0xFFB65C), Colour::Hex(0xFF9470), Colour::Hex(0xFFD27A), Colour::Hex(0xFF8C8C),
                            Colour::Hex(0xFFC46A)};

// --- camera: the hill moves down as the view rises

float HillOffset(const Film& film) {
    // The two moves overlap: the climb runs from 0.6 s to 14.75 s, the look into the sky from
    // 12.75 s to 15.6 s. Together they take the offset from -640 to -1600.
    const float climb = Maths::SmoothStep(film.Progress(0.6, TOP_TIME + 1)),
                look = Maths::SmoothStep(film.Progress(TOP_TIME - 1, GATHERED_TIME));
    return -640 - 730 * climb - 230 * look;
}

Vec2 ScreenPlace(const Film& film, Spot spot) { return {spot.x, spot.y + HillOffset(film)}; }

// --- cart: integers are bends of the road

float CartProgress(double second) {
    // The loop finds the leg between two stops that contains the second. At 2 s it runs twice and
    // leaves the leg from 1.25 s to 2.5 s, between the ways 0.27 and 0.58, of which a share of 0.6
    // is done. At second 0 it doesn't run, and these values keep the cart at 0.02 without a
    // division by zero.
    double from = -1, until = 0;
    float way = 0.02f, next = way;
    for (int door = 0; door <= DOORS_COUNT && second > until; ++door) {
        from = until;
        until = ArrivalSecond(door);
        way = next;
        // After the last door the goal is the last bend, 6. The test also keeps the index inside
        // DOORS.
        next = door < DOORS_COUNT ? static_cast<float>(DOORS[door].bend) + DOORS[door].way : std::size(BENDS) - 1.0f;
    }
    // Past the top the share stays at 1, so the cart waits at the last bend.
    const float share = Maths::Clamp01(static_cast<float>((second - from) / (until - from)));
    return Maths::LerpUnclamped(way, next, 0.5f * share + 0.5f * Maths::SmoothStep(share));  // slows down at the doors
}

Vec2 RoadPlaceAt(float way) {
    const float last = std::size(BENDS) - 1.0f;
    // RoadPlace also reads the bend after this one, so the index stops at 5. The end of the road,
    // way 6, thus becomes bend 5 with a fraction of 1.
    const int bend = std::min(static_cast<int>(std::clamp(way, 0.0f, last)), static_cast<int>(last) - 1);
    const Spot spot = RoadPlace({bend, way - static_cast<float>(bend)});
    return {spot.x, spot.y};
}

struct CartPlace {
    Vec2 at, ahead;
};
CartPlace FindCart(const Film& film) {
    constexpr float BEND_ROUNDING = 0.06f;  // rounds off the bends
    // Stops a little before the end of the road, so that the sample ahead of the cart still lies
    // on it.
    const float way = std::min(CartProgress(film.Second()), std::size(BENDS) - 1 - BEND_ROUNDING);
    const Vec2 before = RoadPlaceAt(way - BEND_ROUNDING), after = RoadPlaceAt(way + BEND_ROUNDING);
    // The middle sample counts twice. On a straight piece the average is the place itself; near a
    // bend it cuts the corner. The difference of the outer samples gives the direction.
    return {(before + after + RoadPlaceAt(way) * 2) / 4 + Vec2{0, HillOffset(film)}, after - before};
}

void ShowCart(Film& film) {
    const auto [at, ahead] = FindCart(film);
    // On the first leg ahead.x is about 0.12 * 715 = 86, which is clamped to 1. Near a bend it
    // passes through zero, so the cart narrows and widens again as it turns round instead of
    // flipping at once.
    const float facing = std::clamp(ahead.x / 26, -1.0f, 1.0f);
    // Derived from the height on the road, which grows from bend to bend, and without HillOffset,
    // so that the movement of the view doesn't turn the wheels.
    const float rolled = RoadPlaceAt(CartProgress(film.Second())).y * 2.4f;
    film.Show("fx_disc", {.at = at + Vec2{0, 4}, .stretch = {1, 0.3f}, .alpha = 0.5f, .tint = Colour::Hex(0x1B2350)});
    film.Within({.at = at + Vec2{0, 40}, .scale = 1.25f, .turn = 7 * facing, .stretch = {facing, 1}}, [&] {
        film.Show("cart", {.at = {0, std::abs(film.Sway(0.5, 1.6f))}});
        film.Show("cart_lights", {});
        for (const float x : {-22.0f, 17.0f}) film.Show("wheel", {.at = {x, -20}, .scale = 0.78f, .turn = -rolled});
        film.Glow("fx_disc", {.at = {38, 8}, .scale = 1.5f, .alpha = 0.45f, .tint = PAPER[0]});
    });
}

// --- houses and their letters

void ShowDoor(Film& film, int door) {
    const double at = ArrivalSecond(door);
    const Vec2 house = ScreenPlace(film, HousePlace(DOORS[door]));
    // The window starts to light at the arrival, which is also the moment the letter disappears.
    const float lit = Motion::EaseOut(film.Progress(at, at + 0.35));
    film.Show("windows_" + std::to_string(door), {.at = house, .alpha = lit});
    film.Glow("fx_disc", {.at = house - Vec2{0, 30}, .scale = 2.4f, .alpha = 0.32f * lit, .tint = PAPER[0]});

    // The letter flies during the last 0.45 s before the arrival. Outside that time only the
    // window and its glow are drawn.
    const float flight = film.Progress(at - 0.45, at);
    if (flight <= 0 || flight >= 1) return;
    // Uses the place of the cart at this second, not at the throw, so the start of the path moves
    // along with the cart and the view.
    const Vec2 from = FindCart(film).at + Vec2{0, 50};
    const Vec2 place = Maths::LerpUnclamped(from, house - Vec2{0, 30}, flight) + Vec2{0, 50 * Motion::Arc(flight)};
    film.Show("letter", {.at = place, .scale = 1.1f - 0.4f * flight, .turn = 300 * flight});
}

// --- lanterns

// Target positions of the lanterns: the corners and seams of the letter.
constexpr Vec2 LETTER_SIZE{150, 98};
// In multiples of LETTER_SIZE, so the letter is 300 wide and 196 high. The order matters:
// ShowThreads joins neighbours and the last with the first, which gives the two slanted seams and
// then the outline.
constexpr Vec2 SEAMS[] = {{-1, 1}, {-0.5f, 0.45f}, {0, -0.1f}, {0.5f, 0.45f}, {1, 1},
                          {1, 0},  {1, -1},        {0, -1},    {-1, -1},      {-1, 0}};
constexpr Vec2 LETTER_AT{0, 190};

// Blends three places: rising from the start, waiting in the sky, and the seat on the letter. The
// number picks the variation, so a lantern keeps its path from picture to picture.
Vec2 LanternPlace(const Film& film, int number, Vec2 from, double since) {
    const auto age = static_cast<float>(film.Second() - since);
    const float chance = Motion::RandomFor(number);
    // Gathers speed during the first second, then climbs evenly: 18.5 units after half a second,
    // 48 after one, 96 after two.
    const Vec2 rising = from + Vec2{film.Sway(3 + chance, 12, chance * 5), 26 * age + 22 * age * Maths::Clamp01(age)};
    // The lanterns gather in the sky before they take their places.
    const Vec2 waiting{230 * std::sin(static_cast<float>(number) * 2.4f) + film.Sway(5, 16, chance * 4),
                       120 + 330 * Motion::RandomFor(number + 40) + film.Sway(4, 14, chance * 9)};
    // The ten doors take one seat each. Lanterns from touches have numbers from 10 up and share
    // the seats again from the first.
    const Vec2 seam = LETTER_AT + SEAMS[number % std::size(SEAMS)] * LETTER_SIZE;
    // A lantern has up to 7 s to reach its waiting place, but the late ones must hurry: that of
    // door 0 drifts from 2.05 s to 8.25 s, that of door 9 from 13.3 s to 14.55 s.
    const Vec2 drifting = Maths::LerpUnclamped(
        rising, waiting, Maths::SmoothStep(film.Progress(since + 0.8, std::min(since + 7, TOP_TIME + 0.8))));
    // They set off one after the other, number 0 at 14.05 s and number 9 at 14.41 s, but arrive
    // together at 15.6 s.
    return Maths::LerpUnclamped(drifting, seam,
                                Maths::SmoothStep(film.Progress(TOP_TIME + 0.3 + 0.04 * number, GATHERED_TIME)));
}

void ShowLantern(Film& film, int number, Vec2 from, double since) {
    // Grows within half a second and shrinks within 0.4 s once the lanterns have gathered, while
    // the letter takes over.
    const float shown =
        Motion::EaseOut(film.Progress(since, since + 0.5)) * (1 - film.Progress(GATHERED_TIME, GATHERED_TIME + 0.4));
    if (shown <= 0) return;
    const Vec2 at = LanternPlace(film, number, from, since);
    const Colour& paper = PAPER[static_cast<size_t>(number) % std::size(PAPER)];
    // Different sizes suggest different distances. On the letter they would look uneven, so they
    // all approach 0.6.
    const float far = 0.8f + 0.25f * Motion::RandomFor(number + 7),
                gathered = Maths::SmoothStep(film.Progress(TOP_TIME, GATHERED_TIME));
    const float scale = shown * std::lerp(far, 0.6f, gathered);
    film.Glow("fx_disc",
              {.at = at, .scale = 1.7f * scale, .alpha = 0.5f + film.Sway(1.3, 0.06f, number), .tint = paper});
    const float turn = film.Sway(2.6, 5, Motion::RandomFor(number) * 3);
    film.Show("lantern", {.at = at, .scale = scale, .turn = turn, .tint = paper});
    // A second, glowing copy over the first makes the paper look lit from inside.
    film.Glow("lantern", {.at = at, .scale = scale, .turn = turn, .alpha = 0.4f, .tint = PAPER[0]});
}

void ShowLanterns(Film& film) {
    // A door's starting point moves down with the hill, while that of a touch stays where the
    // screen was touched.
    for (int door = 0; door < DOORS_COUNT; ++door)
        ShowLantern(film, door, ScreenPlace(film, HousePlace(DOORS[door])) + Vec2{0, 60}, ArrivalSecond(door));
    film.ForTouches(30, [&](const Film::Touch& touch, float) {
        // Once the letter has formed, there is nothing left to join, so later touches release no
        // lantern.
        if (touch.second < GATHERED_TIME) ShowLantern(film, DOORS_COUNT + touch.index, touch.at, touch.second);
    });
}

// --- the letter formed by the lanterns

void ShowThreads(Film& film) {
    // Visible from 15.2 s to 16.3 s. A share of 0.4 means 0.44 s to appear, 0.22 s at full
    // strength and 0.44 s to fade, which covers the change from lanterns to letter.
    const float shown = Motion::Plateau(film.Progress(GATHERED_TIME - 0.4, GATHERED_TIME + 0.7), 0.4f);
    for (size_t i = 0; i < std::size(SEAMS) && shown > 0; ++i) {
        const Vec2 a = LETTER_AT + SEAMS[i] * LETTER_SIZE,
                   b = LETTER_AT + SEAMS[(i + 1) % std::size(SEAMS)] * LETTER_SIZE;
        const Vec2 along = b - a;
        // A thread is a disc, taken as 100 units wide, that is pulled to the length of the seam,
        // flattened and turned along it.
        film.Glow("fx_disc", {.at = (a + b) / 2,
                              .turn = std::atan2(along.y, along.x) / Maths::RADIANS_PER_DEGREE,
                              .stretch = {along.Length() / 100, 0.12f},
                              .alpha = shown,
                              .tint = PAPER[2]});
    }
}

void ShowLetter(Film& film) {
    const float there = Maths::SmoothStep(film.Progress(GATHERED_TIME - 0.2, GATHERED_TIME + 0.4));
    // The flap turns over from 16.0 s to 16.6 s; the flight begins 0.1 s later, so the letter is
    // closed before it leaves.
    const float fold = Maths::SmoothStep(film.Progress(GATHERED_TIME + 0.4, FOLDED_TIME)),
                away = film.Progress(FOLDED_TIME + 0.1, GONE_TIME);
    const float small = Maths::SmoothStep(film.Progress(FOLDED_TIME + 0.1, FOLDED_TIME + 0.7));
    // Swings 90 units to the left first, then speeds off to the upper right. At the end y is 190 +
    // 520 = 710, above the top edge at 640.
    const Vec2 at = LETTER_AT + Vec2{-90 * Motion::Arc(Maths::Clamp01(away * 2)) + 620 * Motion::EaseIn(away),
                                     520 * Motion::EaseIn(away)};
    if (there <= 0) return;
    film.Glow("fx_disc", {.at = at, .scale = 4.4f - 2.4f * small, .alpha = 0.5f * there, .tint = PAPER[0]});
    film.Within(
        {.at = at, .scale = 1.36f * (1 - small), .turn = -200 * small, .alpha = there, .tint = Colour::Hex(0xFFEFD2)},
        [&] {
            film.Show("envelope", {});
            // The stretch goes from -1 through 0 to 1: the flap is mirrored, seen edge-on when
            // half folded, then the right way round.
            film.Show("flap", {.at = {0, 72}, .stretch = {1, 2 * fold - 1}});
        });
    // Counts down so that the head, number 0, is drawn last and covers its trail. The star grows
    // by the same value by which the envelope shrinks.
    for (int i = 8; i >= 0 && small > 0; --i) {  // a star with a trail
        // Parts of the trail repeat the path of the letter with a delay, the last one about 0.16 s
        // behind. The formula below must match the one for the letter, or the star would leave it.
        const float late = Maths::Clamp01(away - 0.012f * static_cast<float>(i));
        const Vec2 place = LETTER_AT + Vec2{-90 * Motion::Arc(Maths::Clamp01(late * 2)) + 620 * Motion::EaseIn(late),
                                            520 * Motion::EaseIn(late)};
        film.Glow("fx_star", {.at = place,
                              .scale = small * (i == 0 ? 1.5f : 0.8f - 0.08f * static_cast<float>(i)),
                              .turn = 90 * away + 20 * static_cast<float>(i),
                              .alpha = i == 0 ? 1 : 0.5f,
                              .tint = Colour::Hex(0xFFE9B0)});
    }
}

// --- sky and land

void ShowHillSky(Film& film) {
    // 960 is the sum of the two distances in HillOffset, 730 and 230. A change there needs one
    // here.
    const float up = (HillOffset(film) + 640) / -960;  // 0 to 1
    film.ShowRepeated("sky", {.at = {0, 260 - 260 * up}, .stretch = {1, 3.6f}});
    // The stars appear as the view rises and fade towards the land: at y = 210 they have half
    // their strength. Places depend on the index and the window width alone, so the stars stand
    // still.
    for (int i = 0; i < 46; ++i) {
        const Vec2 at{(Motion::RandomFor(i) - 0.5f) * 2 * film.HalfWidth(), 640 - 560 * Motion::RandomFor(i + 50)};
        film.Glow("fx_star",
                  {.at = at,
                   .scale = 0.06f + 0.12f * Motion::RandomFor(i + 100),
                   .alpha = up * (0.6f + film.Sway(2.5 + i % 4, 0.35f, i)) * Maths::Clamp01((at.y - 60) / 300)});
    }
    // Sinks by 330 while the hill sinks by 960, which makes the mountains look far away.
    film.ShowRepeated("mountains", {.at = {0, 200 - 330 * up}, .scale = 2, .tint = Colour::Hex(0xB98AA8)});
}

void ShowHill(Film& film) {
    const Colour dusk =
        Maths::Lerp(Colour::Hex(0xFFC4A4), Colour::Hex(0x7C7AD0), Maths::SmoothStep(film.Progress(0, 12)));
    const float foot = HillOffset(film);
    // Each side is wide enough for common windows; extreme ones continue it with its mirror image.
    Vec2 side{(WIDTH + SIDE_WIDTH) / 2, foot + SIDE_HEIGHT / 2};
    // The first pair begins 420 units from the centre. At a half width of 360 none is drawn; at
    // 1600 there are two on each side, because the second begins at 1540.
    for (float facing = 1; side.x - SIDE_WIDTH / 2 < film.HalfWidth(); side.x += SIDE_WIDTH, facing = -facing) {
        film.Show("side_left", {.at = {-side.x, side.y}, .scale = 2, .stretch = {facing, 1}, .tint = dusk});
        film.Show("side_right", {.at = side, .scale = 2, .stretch = {facing, 1}, .tint = dusk});
    }
    // The hill is cut into two halves of equal height, placed by their centres.
    film.Show("hill_top", {.at = {0, foot + HEIGHT * 0.75f}, .tint = dusk});
    film.Show("hill_foot", {.at = {0, foot + HEIGHT * 0.25f}, .tint = dusk});
    film.Show("windows_post", {.at = ScreenPlace(film, {0, 1400}),
                               .alpha = Motion::EaseOut(film.Progress(TOP_TIME - 0.2, TOP_TIME + 0.3))});
}

// Branches in the foreground, out of sight as soon as the view rises.
void ShowNear(Film& film) {
    // Moves almost twice as fast as the hill, as things close to the viewer do.
    const float down = (HillOffset(film) + 640) * 1.9f;
    film.Show("branches", {.at = {-350, -470 + down}, .scale = 1.5f});
    film.Show("branches", {.at = {370, -560 + down}, .scale = 1.7f});
}

void LanternPost(Film& film) {
    ShowHillSky(film);
    ShowHill(film);
    for (int door = 0; door < DOORS_COUNT; ++door) ShowDoor(film, door);
    // After the doors, so the cart passes in front of the lit windows and the flying letters.
    ShowCart(film);
    ShowLanterns(film);
    ShowThreads(film);
    ShowLetter(film);
    ShowNear(film);
    film.SetEnding({0, 230});
}

}  // namespace

REGISTER_FILM(lantern_post, LanternPost)
