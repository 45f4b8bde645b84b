/*
 * Draws one short film, working out each frame afresh from the film's clock, with nothing kept
 * between frames. PaperExpress calls the parts from back to front, because later pictures cover
 * earlier ones: the table, the book, the day scene, the night scene, then the train in front of
 * the shut book. The constants in beats form one timetable that the parts share, so a scene folds
 * away around the time the next begins.
 */
#include "game/ads/clips/worlds/Film.h"

// A book opens, its pages stand up, and a train runs through them and out again.

namespace {

constexpr double BEAT = 0.4375;
// In seconds: OPEN 0.875, FIRST 1.31, FOLD 2.84, TURN 3.06, SECOND 3.5, SHUT 4.46, HOME 5.25. They
// must keep this order, or the scenes run into each other.
constexpr double OPEN = 2 * BEAT, FIRST = 3 * BEAT, FOLD = 6.5 * BEAT, TURN = 7 * BEAT, SECOND = 8 * BEAT,
                 SHUT = 10.2 * BEAT, HOME = 12 * BEAT;
constexpr float PAGE_WIDTH = 330, BOOK_FRONT = -390, BOOK_BACK = 10, SPEED = 424;

// --- the book: a spine that wanders, boards and pages that swing around it

struct Board {
    float spine, swing;  // 0 lies to the right, 1 to the left
    // At swing 0 the outer edge lies 330 to the right of the spine, at 0.5 it is right above the
    // spine with the full lift of 150, and at 1 it lies 330 to the left. A positive edge widens
    // the board on its three free sides, but not at the spine.
    FilmSprite::Corners Corners(float edge = 0) const {
        const float angle = swing * Maths::PI, lift = 150 * std::sin(angle);
        const float outer = spine + (PAGE_WIDTH + edge) * std::cos(angle);
        FilmSprite::Corners corners{Vec2{spine, BOOK_FRONT - edge},
                                    {outer, BOOK_FRONT - edge + lift},
                                    {outer, BOOK_BACK + edge + lift},
                                    {spine, BOOK_BACK + edge}};
        // Past the upright, the outer edge is left of the spine, so left and right corners change
        // places to keep the picture from being mirrored. With the spine at 0 and swing 1, the
        // first corner is at -330 and the second at 0.
        if (swing > 0.5f) corners = {corners[1], corners[0], corners[3], corners[2]};  // its back is seen
        return corners;
    }
};

float Opened(const Film& film) {
    // Closing runs from 4.46 s to 5.21 s, long after opening ended at 0.875 s, so the difference
    // goes from 0 to 1 and back.
    return Motion::Soft(film.Way(0.15, OPEN)) - Motion::Soft(film.Way(SHUT, SHUT + 0.75));
}

void ShowBook(Film& film) {
    // While shut, the spine is at -165 and the cover reaches to 165, so the book lies centred.
    // Opening moves the spine to 0.
    const float opened = Opened(film), spine = -PAGE_WIDTH / 2 * (1 - opened);
    const Colour shade = Colour::Hex(0x9A86A8);
    film.Show("fx_disc", {.at = {spine + PAGE_WIDTH / 2 * (1 - opened), -215},
                          .stretch = {5.2f + 3.2f * opened, 4.6f},
                          .alpha = 0.4f,
                          .tint = {0, 0, 0, 1}});
    film.Spread("cover", Board{spine, 0}.Corners(9), {.tint = shade});
    film.Spread("page_right", Board{spine, 0}.Corners());
    const Board cover{spine, opened};
    film.Spread("cover", cover.Corners(9), {.tint = opened > 0.5f ? shade : Colour{}});
    if (opened > 0.5f) film.Spread("page_left", cover.Corners());

    const float turned = Motion::Soft(film.Way(TURN, TURN + 0.55));
    if (turned > 0 && turned < 1)
        film.Spread(turned < 0.5f ? "page_right" : "page_left", Board{spine, turned}.Corners());
}

// --- what stands on its pages

struct Standing {
    const char* picture;
    Vec2 foot;
    float middle;  // of the picture above its foot
    double at;     // seconds after the others
    float scale = 1;
    bool isMirrored = false;
    Colour tint = {};
};

void Stand(Film& film, const Standing& thing, double from, double until) {
    // The delay in thing.at staggers only the rise; all things of a scene fold down together, in
    // 0.28 s from until on.
    const float up = Motion::Pop(film.Way(from + thing.at, from + thing.at + 0.35)) *
                     (1 - Motion::In(film.Way(until, until + 0.28)));
    if (up <= 0) return;
    // The origin is the foot, so the vertical stretch raises the picture from the page and not
    // from its own middle.
    film.Within(
        {.at = thing.foot, .scale = thing.scale, .stretch = {thing.isMirrored ? -1.0f : 1.0f, up}, .tint = thing.tint},
        [&] {
            film.Show(thing.picture, {.at = {0, thing.middle}});
        });
}

constexpr float LINE = -168;  // on which the train runs
constexpr Colour NIGHT = Colour::Hex(0x7A86D0);

// --- the train: its front at this place, coaches behind it

void ShowTrain(Film& film, Vec2 front, float facing = 1) {
    film.Within({.at = front, .scale = 0.95f, .stretch = {facing, 1}}, [&] {
        film.Show("coach_green", {.at = {-218, 22 + film.Sway(0.31, 1.2f, 0.1)}});
        film.Show("coach_blue", {.at = {-136, 22 + film.Sway(0.31, 1.2f)}});
        film.Show("engine", {.at = {-46, 27 + std::abs(film.Sway(0.44, 1.8f))}});
    });
}

// Steam stays where it was made, while the train runs on.
template <class Front>
void ShowSteam(Film& film, double from, double until, Front frontAt) {
    constexpr double EACH = BEAT / 2, LASTS = 0.9;
    // Births are 0.21875 s apart: from FIRST + 0.1 until FIRST + 0.85 that makes four puffs. Each
    // is placed by frontAt at its birth time, so frontAt must give the same answer for the same
    // second in every frame.
    for (double born = from; born < until; born += EACH) {
        const auto age = static_cast<float>((film.Second() - born) / LASTS);
        if (age < 0 || age > 1) continue;
        const Vec2 chimney = frontAt(born) + Vec2{-20, 66};
        film.Show("puff", {.at = chimney + Vec2{-14 * age, 90 * Motion::Out(age)},
                           .scale = 0.35f + 0.75f * Motion::Out(age),
                           .turn = 40 * age,
                           .alpha = 1 - Motion::In(age)});
    }
}

// --- its three ways

void ShowFirstPage(Film& film) {
    constexpr Standing BEHIND[] = {{"sun", {120, 60}, 160, 0.35},       {"mountains", {0, -48}, 135, 0, 1.06f},
                                   {"cloud", {-190, 60}, 190, 0.45},    {"cloud", {215, 40}, 140, 0.5, 0.8f},
                                   {"river", {0, -285}, 12, 0.1, 1.2f}, {"bridge", {0, -240}, 35, 0.15, 1.15f}};
    constexpr Standing BEFORE[] = {{"tunnel", {-226, LINE - 12}, 55, 0.2, 1.12f},
                                   {"tunnel", {226, LINE - 12}, 55, 0.25, 1.12f, true},
                                   {"fir", {-285, -300}, 25, 0.35, 1.5f},
                                   {"fir", {-225, -345}, 25, 0.4, 1.2f},
                                   {"fir", {275, -335}, 25, 0.38, 1.6f}};
    const double up = OPEN - 0.2;
    for (const Standing& thing : BEHIND) Stand(film, thing, up, FOLD);
    // By FOLD the front has run 1.53 s at 424 a second, from -170 to about 479, beyond the page's
    // edge at 330.
    const auto frontAt = [](double second) { return Vec2{-170 + SPEED * static_cast<float>(second - FIRST), LINE}; };
    if (film.Second() > FIRST && film.Second() < FOLD) ShowTrain(film, frontAt(film.Second()));
    ShowSteam(film, FIRST + 0.1, FIRST + 0.85, frontAt);
    for (const Standing& thing : BEFORE) Stand(film, thing, up, FOLD);
}

void ShowSecondPage(Film& film) {
    constexpr Standing BEHIND[] = {{"sun", {-150, 60}, 130, 0.1, 0.9f, false, Colour::Hex(0xDDE6FF)},
                                   {"mountains", {0, -40}, 135, 0, 1.0f, true, NIGHT},
                                   {"fir", {-250, -70}, 25, 0.1, 2.2f, false, NIGHT},
                                   {"fir", {-150, -60}, 25, 0.14, 1.7f, false, NIGHT},
                                   {"fir", {40, -65}, 25, 0.18, 2.0f, false, NIGHT},
                                   {"fir", {190, -70}, 25, 0.22, 2.4f, false, NIGHT}};
    constexpr Standing BEFORE[] = {{"fir", {-270, -320}, 25, 0.2, 2.0f, false, NIGHT},
                                   {"fir", {-120, -345}, 25, 0.24, 1.6f, false, NIGHT}};
    for (const Standing& thing : BEHIND) Stand(film, thing, SECOND - 0.15, SHUT - 0.1);
    const auto frontAt = [](double second) {
        return Vec2{-240 + SPEED * static_cast<float>(second - SECOND), LINE - 20};
    };
    if (film.Second() > SECOND && film.Second() < HOME) {
        const float out = film.Way(SECOND, SECOND + 0.2);  // from between the pages
        film.Within({.alpha = out}, [&] { ShowTrain(film, frontAt(film.Second())); });
    }
    ShowSteam(film, SECOND + 0.15, SHUT + 0.6, frontAt);
    for (const Standing& thing : BEFORE) Stand(film, thing, SECOND - 0.15, SHUT - 0.1);
}

void ShowWayHome(Film& film) {
    const auto frontAt = [](double second) {
        // The clamp lets the train ease from -420 to 140 in 1.5 s and then stand there, while new
        // steam still rises until HOME + 3.
        const float way = Motion::Out(Maths::Clamp01(static_cast<float>((second - HOME) / 1.5)));
        return Vec2{-420 + 560 * way, -520};
    };
    if (film.Second() < HOME) return;
    ShowTrain(film, frontAt(film.Second()));
    ShowSteam(film, HOME + 0.2, HOME + 3, frontAt);
}

void PaperExpress(Film& film) {
    film.Row("table", {});
    ShowBook(film);
    ShowFirstPage(film);
    ShowSecondPage(film);
    ShowWayHome(film);
    film.ForTouches(1.2, [&](const Film::Touch& touch, float age) {
        for (int i = 0; i < 5; ++i) {
            // A step of 1.2566 is a fifth of a full turn, so the five puffs form a ring. The
            // touch's index turns it, so that successive touches look different.
            const float angle = static_cast<float>(i) * 1.2566f + static_cast<float>(touch.index);
            const float out = 60 * Motion::Out(age / 1.2f);
            film.Show("puff", {.at = touch.at + Vec2{std::cos(angle) * out, std::sin(angle) * out + 70 * age},
                               .scale = 0.5f + 0.6f * age,
                               .turn = 60 * age * (i % 2 ? 1.0f : -1.0f),
                               .alpha = 1 - Motion::In(age / 1.2f)});
        }
    });
    film.EndAt({0, 330});
}

}  // namespace

REGISTER_FILM(paper_express, PaperExpress)
