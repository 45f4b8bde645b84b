/*
 * Works out where nine cats are at a given second and draws them in a town of staggered roofs.
 * Most follow one rule, Descend; the friend has a timetable of several stages, and the sleeper is
 * drawn by a function of its own. NineCats fills the array of places first, because the choice of
 * the cat that looks at a touch compares all of them. It then draws from the sky to the water,
 * placing a cat between the roofs while it is at home and in front of the quay afterwards.
 */
#include "game/screens/ads/clips/films/Film.h"

#include <algorithm>
#include <array>
#include <string>

// Nine cats leave for supper at nine, over the roofs and down to the harbour. One of them is asleep.

namespace {

// 96 beats a minute, 0.625 s each. The times below are counted in beats, so that the action stays
// with the music.
constexpr double CATS_BEAT = 60.0 / 96;
constexpr double HOOT_TIME = 4 * CATS_BEAT,
                 FIRST_LEAVE_TIME = 5 * CATS_BEAT;  // the first cat; another one follows on each beat
// In seconds: the push at 9.375, the landing at 10.625, supper at 11.25.
constexpr double PUSH_TIME = 15 * CATS_BEAT, FALL_END_TIME = 17 * CATS_BEAT, SUPPER_TIME = 18 * CATS_BEAT;
constexpr double CAT_HOP_SECONDS = CATS_BEAT / 2;

// The indexes also select the roof, so the sleeper lies on the highest one and its friend on the
// next.
constexpr int CATS = 9, SLEEPER_INDEX = 8, FRIEND_INDEX = 7;
constexpr float CATS_QUAY = -348, CAT_SIZE = 1.22f;

// Roof ridges, starting at the harbour. Each has a chimney with a cat.
struct Roof {
    Vec2 ridge;
    int kind;
    float chimneyX;  // offset from the middle of the ridge
};
// The order from low to high matters twice: Descend jumps to a roof whose index is smaller by 2,
// and NineCats draws from the last to the first, so that lower houses cover higher ones.
constexpr std::array<Roof, CATS> ROOFS{{{{222, -206}, 0, 30},
                                        {{-108, -170}, 1, -34},
                                        {{112, -104}, 2, 20},
                                        {{-252, -62}, 3, 24},
                                        {{-36, -10}, 1, -30},
                                        {{236, 42}, 0, -26},
                                        {{44, 106}, 3, 36},
                                        {{-190, 150}, 1, -10},
                                        {{172, 214}, 2, 14}}};
constexpr Colour FURS[CATS] = {Colour::Hex(0xF2A45C), Colour::Hex(0x6B6E86), Colour::Hex(0xFFF6EA),
                               Colour::Hex(0xC98B5E), Colour::Hex(0xA9AEC2), Colour::Hex(0xF5CE98),
                               Colour::Hex(0x555872), Colour::Hex(0xF0E4DA), Colour::Hex(0xE98F4E)};
constexpr Colour NIGHT_TINT = Colour::Hex(0xAFB4DE);

Vec2 ChimneyPlace(const Roof& roof) { return roof.ridge + Vec2{roof.chimneyX, 44}; }
Vec2 ChimneyPlace(int roof) { return ChimneyPlace(ROOFS[static_cast<size_t>(roof)]); }

// Cats that come down on the left side sit on the left.
Vec2 QuayPlace(int cat) {
    // Odd cats get the places 0 to 3, even ones 4 to 8. Cat 7 sits at -264 + 66 * 3 = -66, cat 8
    // at the right end, 264.
    const int place = cat % 2 ? cat / 2 : 4 + cat / 2;
    return {-264 + 66 * static_cast<float>(place), CATS_QUAY};
}

// --- positions of the cats

struct Place {
    Vec2 at;
    float hop = 0;      // 0: sitting; otherwise the progress of the jump
    Vec2 along;         // direction of the jump
    float landed = 10;  // seconds since the last landing
};

// Jumps two roofs at a time, from the cat's own roof down to the quay.
Place Descend(const Film& film, int cat, int from, double leaves) {
    // Time measured in jumps: the whole part counts those finished, the fraction is the progress
    // of the current one.
    const double hops = (film.Second() - leaves) / CAT_HOP_SECONDS;
    // Ten seconds since the landing means long ago, so ShowSitting doesn't squash the cat.
    if (hops < 0) return {ChimneyPlace(from), 0, {}, 10};
    // The last jump leads to the quay. From roof 5 it takes three: to 3, to 1 and down; from roof
    // 4 also three: to 2, to 0 and down.
    const int done = static_cast<int>(hops), all = from / 2 + 1;
    // The quay place depends on the cat, not on the roof it starts from. This lets the friend
    // start again from roof 5 and still reach its own seat.
    const auto stop = [&](int number) { return number >= all ? QuayPlace(cat) : ChimneyPlace(from - 2 * number); };
    if (done >= all) return {QuayPlace(cat), 0, {}, static_cast<float>((hops - all) * CAT_HOP_SECONDS)};
    const Vec2 begin = stop(done), end = stop(done + 1);
    const float way = static_cast<float>(hops - done);
    return {begin + (end - begin) * way + Vec2{0, 84 * Motion::Arc(way)}, way, end - begin};
}

Place Leap(Vec2 begin, Vec2 end, float way, float high) {
    return {begin + (end - begin) * way + Vec2{0, high * Motion::Arc(way)}, way, end - begin};
}

// The friend notices halfway down that somebody is missing, and turns back.
Place FriendPlace(const Film& film) {
    // The friend leaves at 7.5 s, reaches roof 5 at 7.8125 s, waits one beat, and is beside the
    // sleeper at 8.75 s.
    const double leaves = FIRST_LEAVE_TIME + FRIEND_INDEX * CATS_BEAT, turns = leaves + CAT_HOP_SECONDS,
                 back = turns + CATS_BEAT, up = back + CAT_HOP_SECONDS;
    const Vec2 beside = ChimneyPlace(SLEEPER_INDEX) + Vec2{-62, -16};
    const double second = film.Second();
    // Cut off after one jump, from roof 7 to roof 5. The tests below rely on the earlier ones
    // having returned, so their order must follow the time.
    if (second < turns) return Descend(film, FRIEND_INDEX, FRIEND_INDEX, leaves);
    if (second < back) return {ChimneyPlace(5), 0, {}, static_cast<float>(second - turns)};
    if (second < up) return Leap(ChimneyPlace(5), beside, film.Progress(back, up), 110);
    // Stays for one beat after the push, until 10 s, while the sleeper is already falling.
    if (second < PUSH_TIME + CATS_BEAT) return {beside, 0, {}, static_cast<float>(second - up)};
    if (second < PUSH_TIME + CATS_BEAT + CAT_HOP_SECONDS)
        return Leap(beside, ChimneyPlace(5),
                    film.Progress(PUSH_TIME + CATS_BEAT, PUSH_TIME + CATS_BEAT + CAT_HOP_SECONDS), 60);
    // Three jumps from 10.3125 s bring the friend to the quay at 11.25 s, exactly when supper
    // starts.
    return Descend(film, FRIEND_INDEX, 5, PUSH_TIME + CATS_BEAT + CAT_HOP_SECONDS);
}

// --- drawing a cat

Colour Fur(int cat) { return FURS[cat] * Maths::Lerp(NIGHT_TINT, {}, 0.45f); }

// After a touch, the nearest sitting cat looks at it.
bool IsLooking(const Film& film, int cat, const std::array<Place, CATS>& places) {
    // Each touch of the last 1.6 s picks one cat, so two touches can make two cats look. Jumping
    // cats count as very far away, and with equal distances the lower index wins.
    bool isLooking = false;
    film.ForTouches(1.6, [&](const Film::Touch& touch, float) {
        const auto away = [&](const Place& place) { return place.hop > 0 ? 1e9f : (place.at - touch.at).Length(); };
        isLooking |= std::ranges::min_element(places, {}, away) - places.begin() == cat;
    });
    return isLooking;
}

void ShowSitting(Film& film, int cat, const Place& place, bool isLooking) {
    const bool isAtSupper = film.Second() > SUPPER_TIME;
    // Each tail wags at its own pace; at supper they are synchronised.
    const float wag = isAtSupper ? film.Sway(2 * CATS_BEAT, 24, SUPPER_TIME) : film.Sway(2.3 + 0.2 * cat, 9, cat);
    // Right after landing the cat has 0.8 of its height and 1.2 of its width; both return to 1
    // within a quarter of a second.
    const float lands = Maths::Clamp01(place.landed / 0.25f), squash = 1 - 0.2f * (1 - lands);
    film.Within({.at = place.at, .scale = CAT_SIZE, .stretch = {2 - squash, squash}, .tint = Fur(cat)}, [&] {
        film.Show(
            "tail",
            {.at = {cat % 2 ? -15.0f : 15.0f, 8}, .scale = 0.9f, .turn = wag, .stretch = {cat % 2 ? -1.0f : 1.0f, 1}});
        film.Show("body", {.at = {0, 27}});
        const float breath = film.Sway(1.7, 1.2f, cat * 0.3);
        // At supper the cats face the viewer even without a touch, but their eyes glow only after
        // one.
        if (isLooking || isAtSupper)
            film.Show("head_front", {.at = {0, 70 + breath}});
        else
            film.Show("head_side", {.at = {2, 70 + breath}, .stretch = {place.at.x > 150 ? -1.0f : 1.0f, 1}});
        if (isLooking) {
            film.Glow("head_front_lights", {.at = {0, 70 + breath}});
            for (const float side : {-7.0f, 7.0f})
                film.Glow("fx_disc", {.at = {side, 67}, .scale = 0.32f, .alpha = 0.8f, .tint = Colour::Hex(0xFFE36B)});
        }
    });
}

void ShowCat(Film& film, int cat, const Place& place, bool isLooking) {
    // A jump that is just beginning, with progress 0, still shows the sitting cat.
    if (place.hop <= 0) return ShowSitting(film, cat, place, isLooking);
    // The nose points up by 34 degrees at the start and down by 40 at the end. The turn takes the
    // sign of the side, because the picture is mirrored for jumps to the left.
    const float side = place.along.x < 0 ? -1.0f : 1.0f, nose = 34 - 74 * place.hop;
    film.Show(
        "leap",
        {.at = place.at + Vec2{0, 26}, .scale = CAT_SIZE, .turn = side * nose, .stretch = {side, 1}, .tint = Fur(cat)});
}

// The sleeping cat rolls off the roof, turns in the air and lands on its feet.
void ShowSleeper(Film& film, bool isLooking) {
    const Vec2 bed = ChimneyPlace(SLEEPER_INDEX), quay = QuayPlace(SLEEPER_INDEX);
    if (film.Second() < PUSH_TIME) {
        // The cat gets narrower as it gets taller, so it seems to breathe rather than grow.
        const float breath = film.Sway(3 * CATS_BEAT, 0.035f);
        film.Show("asleep", {.at = bed + Vec2{0, 20},
                             .scale = CAT_SIZE,
                             .stretch = {1 - breath, 1 + breath},
                             .tint = Fur(SLEEPER_INDEX)});
        // The three rings share a cycle of 3 s and are a second apart: at 0.5 s they have done
        // 1/6, 1/2 and 5/6 of their way. Plateau hides the jump back to the start.
        for (int i = 0; i < 3; ++i) {
            const float way = static_cast<float>(std::fmod(film.Second() + i, 3.0)) / 3;
            film.Show("fx_ring", {.at = bed + Vec2{34 + 26 * way, 40 + 70 * way},
                                  .scale = 0.1f + 0.22f * way,
                                  .alpha = 0.7f * Motion::Plateau(way)});
        }
    } else if (film.Second() < FALL_END_TIME) {
        // The way to the side is even, the fall grows with the square. A small hop of 60 units is
        // added during the first 40 percent; after that the limit of 1 makes Arc return 0.
        const float way = film.Progress(PUSH_TIME, FALL_END_TIME), down = way * way;
        const Vec2 at{bed.x + (quay.x - bed.x) * way,
                      bed.y + 60 * Motion::Arc(std::min(way * 2.5f, 1.0f)) + (quay.y - bed.y) * down};
        // The turn ends at -20 - 700 = -720 degrees, two full rounds, so the cat arrives upright
        // and the change to the sitting picture fits.
        film.Show("leap", {.at = at + Vec2{0, 26},
                           .scale = CAT_SIZE,
                           .turn = -20 - 700 * Maths::SmoothStep(way),
                           .tint = Fur(SLEEPER_INDEX)});
    } else {
        // The time since the fall gives the sleeper the same squash on landing as the others.
        ShowSitting(film, SLEEPER_INDEX, {quay, 0, {}, static_cast<float>(film.Second() - FALL_END_TIME)}, isLooking);
    }
}

// --- town

void ShowHarbourSky(Film& film) {
    film.ShowRepeated("sky", {.stretch = {1, 2.5f}});
    for (int i = 0; i < 34; ++i) {
        const Vec2 at{(Motion::RandomFor(i) - 0.5f) * 2 * film.HalfWidth(), 640 - 330 * Motion::RandomFor(i + 40)};
        film.Glow("fx_star", {.at = at,
                              .scale = 0.06f + 0.1f * Motion::RandomFor(i + 80),
                              .alpha = 0.6f + film.Sway(2.5 + i % 4, 0.35f, i)});
    }
    const Vec2 moon{-178, 322};
    film.Glow("fx_disc", {.at = moon, .scale = 5, .alpha = 0.35f, .tint = Colour::Hex(0xC9CCFF)});
    film.Show("moon", {.at = moon});
    // The distant town drifts to the left by 3 units a second. Its lights use the same drift, or
    // they would slide off their windows.
    const float drift = -3 * static_cast<float>(film.Second());
    film.ShowRepeated("town", {.at = {drift, 250}, .tint = Colour::Hex(0xD4D6F4)});
    film.ShowRepeated("town_lights", {.at = {drift, 250}});
    film.ShowRepeated("town", {.at = {300 + drift, 120}, .tint = Colour::Hex(0xA6A9D2)});
}

// The windows go dark one after the other.
void ShowHouse(Film& film, const Roof& roof, int number) {
    // Houses whose number is divisible by 3 stay lit, since their factor is 0. The others drop to
    // 0.15 of their light: house 1 between 3.1 s and 3.4 s, house 2 from 4.2 s on.
    const float lit =
        1 - 0.85f * film.Progress(number * 1.1 + 2, number * 1.1 + 2.3) * static_cast<float>(number % 3 != 0);
    // Before the house, so that the roof hides the foot of the chimney.
    film.Show("chimney", {.at = ChimneyPlace(roof) + Vec2{0, -48}, .tint = NIGHT_TINT});
    const std::string name = "house_" + std::to_string(roof.kind);
    film.Show(name, {.at = roof.ridge + Vec2{0, -130}, .tint = NIGHT_TINT});
    film.Show(name + "_lights", {.at = roof.ridge + Vec2{0, -130}, .alpha = lit});
}

// Continues the town in wide windows: other houses, without cats.
void ShowNeighbours(Film& film) {
    constexpr float BLOCK_WIDTH = 694;
    // Blocks on each side: at a half width of 360 it is 780 / 694, rounded down to 1; at 1000 it
    // is 2.
    const int blocks = static_cast<int>((film.HalfWidth() + 420) / BLOCK_WIDTH);
    for (int row = CATS - 1; row >= 0; --row) {
        for (int block = -blocks; block <= blocks; ++block) {
            if (block == 0) continue;
            // A number of its own for each extra house, from which its variations follow. The 40
            // keeps it from being negative for blocks on the left: row 2 of block -1 gets 2 + 9 *
            // 39 = 353.
            const int number = row + CATS * (block + 40);
            Roof roof = ROOFS[static_cast<size_t>(row)];
            // Works on a copy of the roof, so the table stays as it is. Mirroring every other
            // block hides the repetition.
            if (block % 2 != 0) roof.ridge.x = -roof.ridge.x;
            roof.ridge += Vec2{BLOCK_WIDTH * static_cast<float>(block) + 70 * (Motion::RandomFor(number) - 0.5f),
                               36 * (Motion::RandomFor(number + 700) - 0.5f)};
            // Adds 1, 2 or 3 to one of four kinds, so the house differs from the one in the same
            // row of the middle block.
            roof.kind = (roof.kind + 1 + static_cast<int>(3 * Motion::RandomFor(number + 1400))) % 4;
            ShowHouse(film, roof, number % 13);
        }
    }
}

void ShowHarbour(Film& film) { film.ShowRepeated("quay", {.at = {0, CATS_QUAY - 78}, .tint = NIGHT_TINT}); }

void ShowBoat(Film& film) {
    // The boat slows down as it arrives at x = 160, one second after the hoot starts.
    const float comes = Motion::EaseOut(film.Progress(0.5, HOOT_TIME + 1));
    const Vec2 at{560 - 400 * comes, -478 + film.Sway(2.4, 5)};
    const float hoots = film.Progress(HOOT_TIME, HOOT_TIME + 2.2);
    // Five puffs of steam, each starting a little after the one before. The factor of 1.6 lets
    // even the last one fade out before the hoot is over.
    for (int i = 0; i < 5 && hoots > 0 && hoots < 1; ++i) {
        const float way = Maths::Clamp01(hoots * 1.6f - 0.12f * static_cast<float>(i));
        if (way > 0)
            film.Show("cloud_1", {.at = at + Vec2{-58 + 30 * way, 64 + 150 * way},
                                  .scale = 0.12f + 0.4f * way,
                                  .alpha = 0.75f * (1 - way),
                                  .tint = Colour::Hex(0xE4E6FA)});
    }
    film.Within({.at = at, .turn = film.Sway(3.1, 1.6f)}, [&] {
        film.Show("boat", {.at = {0, 60}, .tint = Maths::Lerp(NIGHT_TINT, {}, 0.5f)});
        film.Show("boat_lights", {.at = {0, 60}});
        film.Glow("fx_disc", {.at = {38, 132}, .scale = 0.9f, .alpha = 0.5f, .tint = Colour::Hex(0xFFC870)});
    });
}

void ShowHarbourWater(Film& film) {
    float top = -480;
    // Four rows, the first at -480 and the last at -702; nearer rows are darker.
    for (int row = 0; top > -740; ++row, top -= 74) {
        const float along = film.Sway(6 + row, 26, row) + 230 * static_cast<float>(row),
                    light = 1 - 0.12f * static_cast<float>(row);
        film.ShowRepeated("water",
                          {.at = {along, top - 40 + film.Sway(2.9, 5, row * 0.7)}, .tint = {light, light, light, 1}});
        // Between the first and the second row, so that the nearer waves cover the bottom of the
        // boat.
        if (row == 0) ShowBoat(film);
    }
}

// One fish for each cat, thrown on the beat.
void ShowSupper(Film& film) {
    for (int i = 0; i < CATS; ++i) {
        // The throws are a quarter of a beat apart, about 0.16 s, and a flight takes half a
        // second. Afterwards the progress stays at 1 and the fish lies in front of its cat.
        const float way = film.Progress(SUPPER_TIME + i * CATS_BEAT / 4, SUPPER_TIME + i * CATS_BEAT / 4 + 0.5);
        if (way <= 0) continue;
        const Vec2 to = QuayPlace(i) + Vec2{0, -10}, from{180, -400};
        const Vec2 at = from + (to - from) * way + Vec2{0, 190 * Motion::Arc(way)};
        film.Show("fish", {.at = at, .scale = 0.62f, .turn = 90 + 360 * (1 - way), .tint = Colour::Hex(0xDDE4FF)});
    }
}

void NineCats(Film& film) {
    std::array<Place, CATS> places;
    // Cat 0 leaves at 3.125 s, cat 6 at 6.875 s.
    for (int i = 0; i < FRIEND_INDEX; ++i)
        places[static_cast<size_t>(i)] = Descend(film, i, i, FIRST_LEAVE_TIME + i * CATS_BEAT);
    places[FRIEND_INDEX] = FriendPlace(film);
    // Ignores touches until it has landed.
    places[SLEEPER_INDEX] = {QuayPlace(SLEEPER_INDEX), film.Second() < FALL_END_TIME ? 1.0f : 0.0f, {}, 10};

    ShowHarbourSky(film);
    ShowNeighbours(film);
    const auto show = [&](int cat) {
        const bool isLooking = IsLooking(film, cat, places);
        if (cat == SLEEPER_INDEX)
            ShowSleeper(film, isLooking);
        else
            ShowCat(film, cat, places[static_cast<size_t>(cat)], isLooking);
    };
    // Cats that are still on their own roof are drawn behind the roofs below it.
    std::array<bool, CATS> isAtHome{};
    // From the highest roof to the lowest. A cat at home is drawn right after its own house,
    // before the next one can cover it.
    for (int i = CATS - 1; i >= 0; --i) {
        const auto at = static_cast<size_t>(i);
        ShowHouse(film, ROOFS[at], i);
        // Sitting still isn't enough: on the way down the friend also rests on roof 5 and beside
        // the sleeper, so the place has to be its own chimney. The sleeper counts as at home until
        // the push.
        isAtHome[at] = i == SLEEPER_INDEX ? film.Second() < PUSH_TIME
                                          : places[at].hop <= 0 && (places[at].at - ChimneyPlace(i)).Length() < 1;
        if (isAtHome[at]) show(i);
    }
    ShowHarbour(film);
    // The rest are jumping, away from home or on the quay, and belong in front of the houses. The
    // flags make sure that a cat is drawn once.
    for (int i = 0; i < CATS; ++i) {
        if (!isAtHome[static_cast<size_t>(i)]) show(i);
    }
    ShowSupper(film);
    // Last, so that the water and the boat lie in front of the quay.
    ShowHarbourWater(film);
    film.SetEnding({0, 476});
}

}  // namespace

REGISTER_FILM(nine_cats, NineCats)
