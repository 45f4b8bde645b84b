/*
 * Draws one frame of the clip purely from film.Second() and film.Progress(), keeping nothing
 * between frames, so a given second gives the same picture apart from touches. PaperExpress paints
 * back to front: table and props, then the book, the two pages and the ride home, all sharing one
 * slightly reduced scale. The scene functions run on every frame and decide by the beat constants
 * whether their parts are visible. Both the train and its steam take their place from a frontAt
 * function of time, which lets the steam ask where the engine was earlier.
 */
#include "game/screens/ads/clips/films/Film.h"

// A pop-up book opens, and a train runs through its pages and out again.

namespace {

constexpr double PAPER_BEAT = 0.4375;
// In seconds these are 0.875, 1.3125, about 2.84, about 3.06, 3.5, about 4.46 and 5.25. Their
// order matters, because the scenes rely on one step being over, or nearly over, when the next one
// starts.
constexpr double OPEN_TIME = 2 * PAPER_BEAT, FIRST_PAGE_TIME = 3 * PAPER_BEAT, PAGE_FOLD_TIME = 6.5 * PAPER_BEAT,
                 PAGE_TURN_TIME = 7 * PAPER_BEAT, SECOND_PAGE_TIME = 8 * PAPER_BEAT, SHUT_TIME = 10.2 * PAPER_BEAT,
                 WAY_HOME_TIME = 12 * PAPER_BEAT;
constexpr float PAGE_WIDTH = 330, BOOK_FRONT = -470, BOOK_BACK = 50, TRAIN_SPEED = 440;
constexpr Colour DAYLIGHT, PAPER_NIGHT = Colour::Hex(0x7480CC);

// --- book: covers and pages that turn around a moving spine

struct BookLeaf {
    float spine, swing;  // swing: 0 lies on the right, 1 on the left
    // The outer edge travels on a half circle seen from above: with swing 0 it lies 330 to the
    // right of the spine, with 0.5 it is exactly over the spine and lifted by 150, and with 1 it
    // lies 330 to the left. The edge value enlarges the leaf on its three free sides but not at
    // the spine.
    FilmSprite::Corners Corners(float edge = 0) const {
        const float angle = swing * Maths::PI, lift = 150 * std::sin(angle);
        const float outer = spine + (PAGE_WIDTH + edge) * std::cos(angle);
        FilmSprite::Corners corners{Vec2{spine, BOOK_FRONT - edge},
                                    {outer, BOOK_FRONT - edge + lift},
                                    {outer, BOOK_BACK + edge + lift},
                                    {spine, BOOK_BACK + edge}};
        // Past the vertical the outer edge is left of the spine. Swapping the pairs keeps the left
        // corners first, so the picture on the back isn't mirrored.
        if (swing > 0.5f) corners = {corners[1], corners[0], corners[3], corners[2]};  // the back is visible
        return corners;
    }
};

// Rises from 0 to 1 between 0.15 and 0.875 s and falls back to 0 between about 4.46 and 5.21 s,
// just before the ride home starts at 5.25 s.
float OpenFraction(const Film& film) {
    return Maths::SmoothStep(film.Progress(0.15, OPEN_TIME)) -
           Maths::SmoothStep(film.Progress(SHUT_TIME, SHUT_TIME + 0.75));
}

void ShowBook(Film& film) {
    // A shut book covers only the right of its spine, so the spine starts at -165 to centre it. It
    // moves to 0 as the left half unfolds.
    const float opened = OpenFraction(film), spine = -PAGE_WIDTH / 2 * (1 - opened);
    const Colour shade = Colour::Hex(0x9A86A8);
    // The offset cancels the spine's shift, so the shadow stays at x 0 and merely widens, from 5.2
    // to 8.4.
    film.Show("fx_disc", {.at = {spine + PAGE_WIDTH / 2 * (1 - opened), -215},
                          .stretch = {5.2f + 3.2f * opened, 4.6f},
                          .alpha = 0.4f,
                          .tint = {0, 0, 0, 1}});
    film.ShowQuad("cover", BookLeaf{spine, 0}.Corners(9), {.tint = shade});
    const float turned = Maths::SmoothStep(film.Progress(PAGE_TURN_TIME, PAGE_TURN_TIME + 0.55));
    // The night page must be there as soon as the leaf starts to lift, because the leaf uncovers
    // it from the first moment.
    film.ShowQuad("page_right", BookLeaf{spine, 0}.Corners(), {.tint = turned > 0 ? PAPER_NIGHT : DAYLIGHT});
    const BookLeaf cover{spine, opened};
    // Up to the vertical the outside of the cover is seen in full colour, after that its shaded
    // inside, which carries the left page.
    film.ShowQuad("cover", cover.Corners(9), {.tint = opened > 0.5f ? shade : DAYLIGHT});
    // The left page changes only once the turning leaf has landed on it. Changing it earlier would
    // show night beside a leaf that is still in the air.
    if (opened > 0.5f) film.ShowQuad("page_left", cover.Corners(), {.tint = turned == 1 ? PAPER_NIGHT : DAYLIGHT});
    // The moving leaf is drawn last, over both pages. It shows its day side for the first half of
    // the turn and its night side for the second.
    if (turned > 0 && turned < 1)
        film.ShowQuad(turned < 0.5f ? "page_right" : "page_left", BookLeaf{spine, turned}.Corners(),
                      {.tint = turned < 0.5f ? DAYLIGHT : PAPER_NIGHT});
}

// --- pop-up parts on the pages

constexpr std::string_view VILLAGE_PICTURE = "village";

struct Standing {
    std::string_view picture;
    Vec2 foot;
    float middle;  // height of the picture's centre above its foot
    double at;     // delay in seconds
    float scale = 1;
    bool isMirrored = false;
    Colour tint = {};
};

// The part grows upwards from its foot, since the stretch applies to everything inside Within,
// including the offset of the centre. The delay counts only for the rise; parts sharing an `until`
// fold down together within 0.28 s.
void ShowStanding(Film& film, const Standing& thing, double from, double until) {
    const float up = Motion::Pop(film.Progress(from + thing.at, from + thing.at + 0.35)) *
                     (1 - Motion::EaseIn(film.Progress(until, until + 0.28)));
    if (up <= 0) return;
    film.Within({.at = thing.foot, .scale = thing.scale, .stretch = {thing.isMirrored ? -1.0f : 1.0f, up}}, [&] {
        film.Show(thing.picture, {.at = {0, thing.middle}, .tint = thing.tint});
        if (thing.picture == VILLAGE_PICTURE) film.Show("village_lights", {.at = {0, thing.middle}});
    });
}

constexpr float TRACK_Y = -140;  // height of the track

// --- train: `front` is the position of the engine, followed by the coaches

void ShowTrain(Film& film, Vec2 front, float hiddenBeyond = 2000) {
    struct Car {
        const char* picture;
        float behind, above, shake;
    };
    for (const Car& car : {Car{"coach_green", 244, 25, 0.1f}, {"coach_blue", 152, 25, 0}, {"engine", 52, 30, 0.2f}}) {
        const Vec2 at = front + Vec2{-car.behind, car.above + film.Sway(0.31, 1.3f, car.shake)};
        if (std::abs(at.x) < hiddenBeyond) film.Show(car.picture, {.at = at, .scale = 1.12f});
    }
}

// Puffs of steam stay in place while the train moves on.
template <class Front>
void ShowSteam(Film& film, double from, double until, Front frontAt) {
    constexpr double PUFF_INTERVAL = PAPER_BEAT / 2, PUFF_SECONDS = 0.9;
    for (double born = from; born < until; born += PUFF_INTERVAL) {
        const auto age = static_cast<float>((film.Second() - born) / PUFF_SECONDS);
        if (age < 0 || age > 1) continue;
        const Vec2 chimney = frontAt(born) + Vec2{-24, 78};
        film.Show("puff", {.at = chimney + Vec2{-14 * age, 90 * Motion::EaseOut(age)},
                           .scale = 0.35f + 0.75f * Motion::EaseOut(age),
                           .turn = 40 * age,
                           .alpha = 1 - Motion::EaseIn(age)});
    }
}

// --- the scenes with the train

void ShowFirstPage(Film& film) {
    constexpr Standing BACKGROUND[] = {{"sky", {0, 30}, 215, 0, 1.08f},         {"sun", {170, 60}, 290, 0.5},
                                       {"mountains", {0, 0}, 165, 0.08, 1.08f}, {"cloud", {-190, 60}, 250, 0.45},
                                       {"cloud", {40, 40}, 345, 0.5, 0.8f},     {"river", {0, -292}, 12, 0.1, 1.5f},
                                       {"bridge", {0, -222}, 35, 0.15, 1.25f}};
    constexpr Standing FOREGROUND[] = {{"tunnel", {-232, TRACK_Y - 12}, 55, 0.2, 1.25f},
                                       {"tunnel", {232, TRACK_Y - 12}, 55, 0.25, 1.25f, true},
                                       {VILLAGE_PICTURE, {-190, -385}, 38, 0.35, 1.15f},
                                       {VILLAGE_PICTURE, {200, -405}, 38, 0.4, 1.05f, true},
                                       {"fir", {-20, -420}, 25, 0.42, 1.4f},
                                       {"fir", {45, -440}, 25, 0.45, 1.1f}};
    // The parts start to rise 0.2 s before the book is fully open. The slower tunnel is up at
    // 0.675 + 0.25 + 0.35 = 1.275 s, just before the train enters at about 1.31 s.
    const double up = OPEN_TIME - 0.2;
    for (const Standing& thing : BACKGROUND) ShowStanding(film, thing, up, PAGE_FOLD_TIME);
    const auto frontAt = [](double second) {
        return Vec2{-170 + TRAIN_SPEED * static_cast<float>(second - FIRST_PAGE_TIME), TRACK_Y};
    };
    if (film.Second() > FIRST_PAGE_TIME && film.Second() < PAGE_FOLD_TIME)
        ShowTrain(film, frontAt(film.Second()), 250);  // hidden beyond the tunnels
    ShowSteam(film, FIRST_PAGE_TIME + 0.1, FIRST_PAGE_TIME + 0.85, frontAt);
    for (const Standing& thing : FOREGROUND) ShowStanding(film, thing, up, PAGE_FOLD_TIME);
}

void ShowSecondPage(Film& film) {
    // The moon is the sun picture in this pale tint.
    constexpr Colour MOON = Colour::Hex(0xDDE6FF);
    constexpr Standing BACKGROUND[] = {{"sky", {0, 30}, 215, 0, 1.08f, false, PAPER_NIGHT},
                                       {"sun", {-140, 60}, 290, 0.1, 0.9f, false, MOON},
                                       {"mountains", {0, 0}, 165, 0.04, 1.0f, true, PAPER_NIGHT},
                                       {"fir", {-250, -30}, 25, 0.1, 2.6f, false, PAPER_NIGHT},
                                       {"fir", {-150, -20}, 25, 0.14, 2.0f, false, PAPER_NIGHT},
                                       {"fir", {40, -25}, 25, 0.18, 2.4f, false, PAPER_NIGHT},
                                       {"fir", {190, -30}, 25, 0.22, 2.9f, false, PAPER_NIGHT}};
    constexpr Standing FOREGROUND[] = {{"fir", {-270, -360}, 25, 0.2, 2.6f, false, PAPER_NIGHT},
                                       {VILLAGE_PICTURE, {-60, -400}, 38, 0.16, 1.4f, false, PAPER_NIGHT},
                                       {"fir", {130, -390}, 25, 0.24, 2.2f, false, PAPER_NIGHT}};
    // The parts rise from 3.35 s, when the turning leaf has just passed the vertical, and start to
    // fold 0.1 s before the book begins to shut.
    for (const Standing& thing : BACKGROUND) ShowStanding(film, thing, SECOND_PAGE_TIME - 0.15, SHUT_TIME - 0.1);
    const auto frontAt = [](double second) {
        return Vec2{-240 + TRAIN_SPEED * static_cast<float>(second - SECOND_PAGE_TIME), TRACK_Y - 20};
    };
    if (film.Second() > SECOND_PAGE_TIME && film.Second() < WAY_HOME_TIME) {
        // The train appears from between the pages, and fades out because wide windows would show the end of the track.
        const float out = film.Progress(SECOND_PAGE_TIME, SECOND_PAGE_TIME + 0.2) *
                          (1 - film.Progress(WAY_HOME_TIME - 0.3, WAY_HOME_TIME));
        film.Within({.alpha = out}, [&] { ShowTrain(film, frontAt(film.Second())); });
    }
    ShowSteam(film, SECOND_PAGE_TIME + 0.15, SHUT_TIME + 0.6, frontAt);
    for (const Standing& thing : FOREGROUND) ShowStanding(film, thing, SECOND_PAGE_TIME - 0.15, SHUT_TIME - 0.1);
}

void ShowWayHome(Film& film) {
    const auto frontAt = [](double second) {
        // The clamp holds the train at x = 180 after 1.5 s. ShowSteam asks for later seconds too,
        // so the standing engine goes on puffing.
        const float way = Motion::EaseOut(Maths::Clamp01(static_cast<float>((second - WAY_HOME_TIME) / 1.5)));
        return Vec2{-420 + 600 * way, -560};
    };
    // ShowSecondPage stops drawing its train at this same second, so two trains are never visible
    // together.
    if (film.Second() < WAY_HOME_TIME) return;
    film.Within({.alpha = film.Progress(WAY_HOME_TIME, WAY_HOME_TIME + 0.2)},
                [&] { ShowTrain(film, frontAt(film.Second())); });
    ShowSteam(film, WAY_HOME_TIME + 0.2, WAY_HOME_TIME + 3, frontAt);
}

void PaperExpress(Film& film) {
    film.ShowRepeated("table", {.stretch = {8, 2}});
    film.Show("cup", {.at = {235, 520}, .scale = 1.25f, .turn = 20});
    film.Show("scissors", {.at = {-250, 500}, .scale = 1.1f, .turn = 35});
    film.Show("pencil", {.at = {250, -585}, .turn = 12});
    film.Within({.scale = 0.92f}, [&] {  // tall phones show slightly less of the width
        ShowBook(film);
        ShowFirstPage(film);
        ShowSecondPage(film);
        ShowWayHome(film);
    });
    // Five puffs spread from the touch, 1.2566 radians or a fifth of a circle apart, and the touch
    // index rotates the ring. This is outside the scaled group, so touch positions are used as
    // they come.
    film.ForTouches(1.2, [&](const Film::Touch& touch, float age) {
        for (int i = 0; i < 5; ++i) {
            const float angle = static_cast<float>(i) * 1.2566f + static_cast<float>(touch.index);
            const float out = 60 * Motion::EaseOut(age / 1.2f);
            film.Show("puff", {.at = touch.at + Vec2{std::cos(angle) * out, std::sin(angle) * out + 70 * age},
                               .scale = 0.5f + 0.6f * age,
                               .turn = 60 * age * (i % 2 ? 1.0f : -1.0f),
                               .alpha = 1 - Motion::EaseIn(age / 1.2f)});
        }
    });
    film.SetEnding({0, 260});
}

}  // namespace

REGISTER_FILM(paper_express, PaperExpress)
