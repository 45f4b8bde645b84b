/*
 * Computes every frame from the film's time alone, in overlapping phases: the seed falls, the tree
 * grows and blossoms, and five apples drop into a hat. PocketOrchard paints in layers, so that
 * seed and trunk stand between the mouth and the front of the pocket, and apples between the back
 * and the front of the hat. The tree belongs to the nodding coat, while the apples are placed in
 * the film's own coordinates, which is why BRANCHES has to agree with the poses in ShowTree.
 * Touches add further apples that end up in the same hat.
 */
#include "game/screens/ads/clips/films/Film.h"

#include <array>

// A seed falls into the warm pocket of a coat and grows into an apple tree.

namespace {

constexpr double ORCHARD_BEAT = 0.5;
constexpr double SEED_FALL_TIME = 0.2, SEED_LANDING_TIME = 2 * ORCHARD_BEAT, GROWTH_START_TIME = 2 * ORCHARD_BEAT,
                 GROWTH_END_TIME = 4.4 * ORCHARD_BEAT, BLOOM_TIME = 4 * ORCHARD_BEAT, FRUIT_TIME = 5 * ORCHARD_BEAT,
                 FIRST_DROP_TIME = 6 * ORCHARD_BEAT;  // the first apple; another one follows every half beat

constexpr Vec2 POCKET{0, -60}, HAT{178, -452};
// This is the origin of the fully grown crown: ShowTree puts the tree 14 below POCKET and the
// crown 132 above that, and 132 - 14 = 118. Changing one of these numbers alone would move the
// apples off their twigs.
constexpr Vec2 BRANCHES{POCKET.x, POCKET.y + 118};

// Positions of fruit and blossoms, relative to BRANCHES.
constexpr std::array<Vec2, 5> APPLES{{{84, 40}, {44, 116}, {-62, 52}, {-22, 128}, {6, 24}}};
constexpr std::array<Vec2, 14> BLOSSOMS{{{-92, 60},
                                         {-70, 108},
                                         {-34, 36},
                                         {-46, 76},
                                         {-8, 92},
                                         {18, 58},
                                         {26, 138},
                                         {58, 72},
                                         {66, 112},
                                         {98, 66},
                                         {-14, 148},
                                         {-80, 28},
                                         {30, 16},
                                         {74, 24}}};

// The second in which an apple reaches the hat, not the one in which it leaves its twig. The five
// land at 3, 3.5, 4, 4.5 and 5 s.
double DropSecond(int apple) { return FIRST_DROP_TIME + apple * ORCHARD_BEAT; }

void ShowHall(Film& film) {
    for (const float y : {370.0f, -170.0f}) film.ShowRepeated("wall", {.at = {0, y}});
    film.Glow("fx_disc", {.at = {-60, 160}, .stretch = {7, 8}, .alpha = 0.3f, .tint = Colour::Hex(0xFFDDA0)});
    film.ShowRepeated("floor", {.at = {0, -560}});
    film.Show("peg", {.at = {0, 352}});
}

void ShowSeed(Film& film) {
    const float way = film.Progress(SEED_FALL_TIME, SEED_LANDING_TIME);
    if (way <= 0 || way >= 1) return;
    // The height falls with the square of the way, from 648 down to -52, so the seed gathers speed
    // like a real fall, while it drifts 14 sideways at an even pace.
    film.Show("seed", {.at = {14 * (1 - way), POCKET.y + 8 + 700 * (1 - way * way)}, .scale = 1.2f, .turn = 500 * way});
}

// --- tree

void ShowBlossom(Film& film) {
    for (size_t i = 0; i < BLOSSOMS.size(); ++i) {
        // Opening takes 0.3 s and the fall begins at least 0.5 s after the opening, so a blossom
        // is fully open before it drops. The first opens at 2 s and falls at 2.5 s, the last at
        // 2.52 and 3.15 s.
        const double opens = BLOOM_TIME + 0.04 * static_cast<double>(i),
                     falls = FRUIT_TIME + 0.05 * static_cast<double>(i);
        const float size = Motion::Pop(film.Progress(opens, opens + 0.3)), fall = film.Progress(falls, falls + 1.6);
        if (size <= 0 || fall >= 1) continue;
        const Vec2 down{40 * std::sin(6 * fall + static_cast<float>(i)) * fall, -330 * fall * (0.6f + 0.4f * fall)};
        film.Show("blossom", {.at = BLOSSOMS[i] + down,
                              .scale = size * (0.95f - 0.3f * fall),
                              .turn = 260 * fall,
                              .alpha = 1 - Motion::EaseIn(fall)});
    }
}

void ShowTree(Film& film, float trunk, float crown) {
    const float sway = film.Sway(2.6, 1.3f);
    film.Within({.at = POCKET + Vec2{0, -14}, .turn = sway}, [&] {
        // The centre sinks by the same factor as the picture shrinks, so the trunk grows out of
        // its foot.
        film.Show("trunk", {.at = {0, 100 * trunk}, .stretch = {0.35f + 0.65f * trunk, trunk}});
        if (crown <= 0) return;
        // The crown sits on the growing tip of the trunk. Its turn is added to that of the trunk,
        // so it leans twice as far.
        film.Within({.at = {0, 132 * trunk}, .scale = crown, .turn = sway}, [&] {
            film.Show("crown", {.at = {0, 65}});
            ShowBlossom(film);
        });
    });
}

// --- apples

Vec2 HatPlace(int apple) {
    // Places lie 22 apart, and every second one is 13 higher, which makes the row look heaped.
    return HAT + Vec2{-44 + 22 * static_cast<float>(apple), -2 + 13 * static_cast<float>(apple % 2)};
}

void ShowApple(Film& film, int apple) {
    const auto number = static_cast<size_t>(apple);
    const float ripe = Motion::Pop(film.Progress(FRUIT_TIME + 0.08 * apple, FRUIT_TIME + 0.08 * apple + 0.35));
    const double drops = DropSecond(apple);
    const float way = film.Progress(drops - 0.45, drops);
    if (ripe <= 0) return;
    const Vec2 twig = BRANCHES + APPLES[number], rest = HatPlace(apple);
    // Sideways the apple moves evenly, but downwards with the square of the way. The small hop off
    // the twig is squeezed into the first half of the fall. Once `way` stays at 1, the apple rests
    // in the hat for good.
    const Vec2 at{twig.x + (rest.x - twig.x) * way,
                  twig.y + 40 * Motion::Arc(std::min(way * 2, 1.0f)) + (rest.y - twig.y) * way * way};
    const float jump = way >= 1 ? 14 * Motion::Arc(film.Progress(drops, drops + 0.25)) : 0;
    film.Show(
        "apple",
        {.at = at + Vec2{0, jump}, .scale = 0.95f * ripe, .turn = way > 0 ? -300 * way : film.Sway(1.1, 6, apple)});
    const float rings = film.Progress(drops, drops + 0.5);
    if (rings > 0 && rings < 1)
        film.Glow("fx_star", {.at = rest + Vec2{0, 30 + 70 * rings},
                              .scale = 0.25f + 0.4f * rings,
                              .turn = 80 * rings,
                              .alpha = 1 - rings,
                              .tint = Colour::Hex(0xFFE9A0)});
}

// A touch drops another apple from there into the hat.
void ShowGift(Film& film, const Film::Touch& touch, float age) {
    const Vec2 rest = HAT + Vec2{-30 + 15 * static_cast<float>(touch.index % 5), 18};
    const float ripe = Motion::Pop(Maths::Clamp01(age / 0.2f)), way = Maths::Clamp01((age - 0.25f) / 0.6f);
    const Vec2 at{touch.at.x + (rest.x - touch.at.x) * way,
                  touch.at.y + (rest.y - touch.at.y) * way * way + 60 * Motion::Arc(way)};
    film.Show("apple", {.at = at, .scale = ripe, .turn = -360 * way});
}

void PocketOrchard(Film& film) {
    ShowHall(film);
    // The coat nods slightly when something lands in it.
    const float nod = film.Sway(2.9, 0.5f) + 1.6f * (1 - film.Progress(SEED_LANDING_TIME, SEED_LANDING_TIME + 0.5)) *
                                                 film.Progress(SEED_LANDING_TIME - 0.05, SEED_LANDING_TIME);
    // The two nested offsets cancel out, so that everything inside keeps the film's coordinates
    // but turns around the point (0, 360) near the peg.
    film.Within({.at = {0, 360}, .turn = nod}, [&] {
        film.Within({.at = {0, -360}}, [&] {
            film.Show("coat", {.at = POCKET + Vec2{0, 30}});
            film.Show("mouth", {.at = POCKET + Vec2{0, 14}});
            ShowSeed(film);
            const float trunk = Motion::EaseOut(film.Progress(GROWTH_START_TIME, GROWTH_END_TIME)),
                        crown = Motion::Pop(film.Progress(GROWTH_START_TIME + 0.45, GROWTH_END_TIME + 0.2), 1.2f);
            // A crown scale below zero would turn the crown over. At zero ShowTree leaves out
            // crown and blossoms and shows the bare trunk.
            if (trunk > 0) ShowTree(film, trunk, std::max(crown, 0.0f));
            // Painted after seed and tree, so both disappear behind the front of the pocket.
            film.Show("pocket", {.at = POCKET + Vec2{0, -70}});
        });
    });
    film.Show("fx_disc",
              {.at = HAT + Vec2{0, -86}, .stretch = {2.2f, 0.45f}, .alpha = 0.35f, .tint = Colour::Hex(0x2A1810)});
    film.Show("hat_back", {.at = HAT + Vec2{0, -20}});
    for (int i = 0; i < 5; ++i) ShowApple(film, i);
    // Each gift is drawn for 30 s, most of which it spends lying in the hat.
    film.ForTouches(30, [&](const Film::Touch& touch, float age) { ShowGift(film, touch, age); });
    film.Show("hat_front", {.at = HAT + Vec2{0, -20}});
    film.SetEnding({0, 498});
}

}  // namespace

REGISTER_FILM(pocket_orchard, PocketOrchard)
