// Films of the skills that send something flying: Tolvaro and Baszel.

#include "game/screens/matches/films/SkillFilmScene.h"

namespace {

// A rocket circles the table. It does no damage.
void Tolvaro(Film& film) {
    constexpr double LAUNCH_TIME = 2.1, RETURN_TIME = 6.8;
    constexpr Vec2 LAUNCH_PAD_POSITION{236, 118}, RING_CENTRE{30, 6}, RING_RADII{262, 176};
    // Built on the first call and kept for all later frames. The two 6 meet at {3, 1} at 1.26,
    // when a new level 1 also appears at {1, 1}; the 7 is removed at 1.96 and still shrinking when
    // the rocket leaves at 2.1.
    static const FilmTown own = FilmTown(". . 3 5 / . 1 4 2 / 6 . . 6 / . 2 1 3")
                                    .Swipe(SkillFilmScene::SWIPE_TIME, MoveDirection::RIGHT)
                                    .Put(SkillFilmScene::MERGE_TIME, {1, 1}, 1)
                                    .Remove(SkillFilmScene::USED_UP_TIME, SkillFilmScene::MERGED_CELL);
    static const FilmTown other("2 1 . 4 / 3 5 . 1 / . 2 4 . / 1 . 3 2");
    SkillFilmScene table(film);
    const bool isFlying = film.Second() > LAUNCH_TIME && film.Second() < RETURN_TIME;
    film.Within(SkillFilmScene::OWN_POSE, [&] {
        film.Show("launch_pad", {.at = LAUNCH_PAD_POSITION + Vec2{0, 72}});
        if (!isFlying) film.Show("rocket_01", {.at = LAUNCH_PAD_POSITION + Vec2{0, 44}, .scale = 0.62f});
    });
    // The pad and the parked rocket are drawn before the towns, the flying rocket after them, so
    // that it passes over both.
    table.Show(own, other);
    if (isFlying) {
        // From the launch pad onto the ring, twice around, and back.
        const auto place = [&](double second) {
            const float way = Maths::Clamp01(static_cast<float>((second - LAUNCH_TIME) / (RETURN_TIME - LAUNCH_TIME)));
            // In radians: 4 * PI is two full turns, so the rocket leaves the ring at the same
            // point where it joined it.
            const float turn = -0.45f + 4 * Maths::PI * Maths::SmoothStep(way);
            const Vec2 ring = RING_CENTRE + Vec2{std::cos(turn) * RING_RADII.x, std::sin(turn) * RING_RADII.y};
            // The flight is drawn outside Within, so the pad has to be converted to the units of
            // the table: about {61, 15.5}.
            const Vec2 pad =
                SkillFilmScene::OWN_POSE.at + (LAUNCH_PAD_POSITION + Vec2{0, 50}) * SkillFilmScene::OWN_POSE.scale;
            const float out = Motion::Plateau(way, 0.12f);
            // With `out` at 0 this is the pad, at 1 the ring; values between them blend the two
            // paths.
            return pad + (ring - pad) * out;
        };
        // Smoke at the places the rocket passed up to 0.49 seconds ago, oldest first, so that
        // fresh puffs lie on top. The oldest has an alpha of 0, so none vanishes abruptly.
        for (int i = 14; i >= 1; --i) {
            const double second = film.Second() - 0.035 * i;
            if (second < LAUNCH_TIME) continue;
            const auto age = static_cast<float>(i) / 14;
            film.Show("fx_puff", {.at = place(second), .scale = 0.16f + 0.3f * age, .alpha = 0.7f * (1 - age)});
        }
        const Vec2 now = place(film.Second()), next = place(film.Second() + 0.03);
        // The direction comes from two places 0.03 seconds apart. The 90 degrees are taken off so
        // that a rocket flying straight up isn't turned.
        const float heads = std::atan2(next.y - now.y, next.x - now.x) / Maths::RADIANS_PER_DEGREE;
        film.Show("rocket_01", {.at = now, .scale = 0.5f, .turn = heads - 90});
    }
    table.ShowOpening();
}
REGISTER_FILM(skill_c5, Tolvaro);

// Sends one of three flasks to the next player: a blot, a cleared line, or a building that loses a level. The film has
// three short acts, each with its own swipe.
struct Act {
    const char* flask;
    Colour tint;
    Cell target;
};
// These times count from the beginning of an act, which lasts 2.6 seconds: merge at 0.71, flight
// from 1.01 to 1.76.
constexpr double ACT_SECONDS = SkillFilmScene::SECONDS / 3, SWIPE_TIME = 0.45,
                 MERGE_TIME = SWIPE_TIME + FilmTown::SLIDE_SECONDS, FLIGHT_TIME = MERGE_TIME + 0.3,
                 LANDING_TIME = FLIGHT_TIME + 0.75, FADE_SECONDS = 0.16;

void ShowBlot(Film& film, const Act& act) {
    constexpr int PUFFS = 3;
    const float seen = film.Progress(LANDING_TIME, LANDING_TIME + 0.2);
    if (seen <= 0) return;
    // Goes from the far corner to the near one: for the target {2, 2} from {3, 3} down to {1, 1}.
    for (int cell = 0; cell < 9; ++cell) {  // the blot also covers the neighbouring cells
        const Vec2 at =
            SkillFilmScene::OtherCellPosition({act.target.x + 1 - cell % 3, act.target.y + 1 - cell / 3}) + Vec2{0, 16};
        for (int i = 0; i < PUFFS; ++i) {
            // Three puffs 120 degrees apart, circling by 40 degrees a second. Adding the cell
            // varies which of them is drawn last.
            const float turn = static_cast<float>(i + cell) * 120 + 40 * static_cast<float>(film.Second());
            const Vec2 off{std::cos(turn * Maths::RADIANS_PER_DEGREE) * 13,
                           std::sin(turn * Maths::RADIANS_PER_DEGREE) * 8};
            film.Show("fx_puff", {.at = at + off,
                                  .scale = 0.62f * Motion::Pop(seen),
                                  .turn = turn,
                                  .alpha = 0.85f,
                                  .tint = Maths::Lerp(act.tint, Colour::Hex(0x5B3FA0), static_cast<float>(i) / PUFFS)});
        }
    }
}

void Baszel(Film& film) {
    // The order matters: the index of an act also selects its town in `others` and its effects
    // below.
    static const std::array<Act, 3> acts{{{"flaskA_01", Colour::Hex(0x7E5BD0), {2, 2}},
                                          {"flaskB_01", Colour::Hex(0xC9F7FF), {2, 1}},
                                          {"flaskC_01", Colour::Hex(0x9BE564), {1, 1}}}};
    // One town serves all three acts, because its events are in the time of an act and so play
    // again in each.
    static const FilmTown own = FilmTown(". . 3 5 / . 1 4 2 / 6 . . 6 / . 2 1 3")
                                    .Swipe(SWIPE_TIME, MoveDirection::RIGHT)
                                    .Put(MERGE_TIME, {1, 1}, 1)
                                    .Remove(FLIGHT_TIME, SkillFilmScene::MERGED_CELL);
    static const auto town = [] { return FilmTown("2 1 . 4 / 3 5 . 1 / 4 2 4 3 / 1 5 3 2"); };
    // The first town has no events, as its blot is only drawn over it. The second loses its full
    // row y = 1 from left to right. In the third, a level 4 replaces the 5 on {1, 2}.
    static const std::array<FilmTown, 3> others{
        town(),
        town()
            .Remove(LANDING_TIME, {0, 1})
            .Remove(LANDING_TIME + 0.05, {1, 1})
            .Remove(LANDING_TIME + 0.1, {2, 1})
            .Remove(LANDING_TIME + 0.15, {3, 1}),
        town().Put(LANDING_TIME + 0.3, {1, 2}, 4),
    };

    // Second 3 gives act 1. The limit keeps the index valid if the quotient reaches 3 at the very
    // end.
    const auto number = std::min(static_cast<size_t>(film.Second() / ACT_SECONDS), acts.size() - 1);
    const Act& act = acts[number];
    // Shifts the time, so that the constants above hold in each act: act 1 begins at 2.6 and its
    // flask lands at 4.36 of the film.
    film.From(ACT_SECONDS * static_cast<double>(number), [&] {
        SkillFilmScene table(film);
        table.Show(own, others[number]);
        const Vec2 target = SkillFilmScene::OtherCellPosition(act.target);
        table.Fly(act.flask, SkillFilmScene::OwnCellPosition(SkillFilmScene::MERGED_CELL), target, FLIGHT_TIME,
                  LANDING_TIME, 0.55f, act.tint);
        if (number == 0) ShowBlot(film, act);
        // The same steps of 0.05 seconds as in the removals of `others`, so each burst meets its
        // building.
        for (int x = 0; number == 1 && x < 4; ++x)
            table.Burst(SkillFilmScene::OtherCellPosition({x, 1}), LANDING_TIME + 0.05 * x, act.tint, 0.6f);
        if (number == 2) {
            const Vec2 lowered = SkillFilmScene::OtherCellPosition({1, 2}) + Vec2{0, 20};
            // Five drops, 12 units apart, each starting 0.05 seconds after the one before and
            // falling 60 units in 0.3 seconds.
            for (int i = 0; i < 5; ++i) {
                const float falls = film.Progress(LANDING_TIME + 0.05 * i, LANDING_TIME + 0.3 + 0.05 * i);
                if (falls <= 0 || falls >= 1) continue;
                film.Show("fx_drop", {.at = lowered + Vec2{-24 + 12 * static_cast<float>(i), 60 * (1 - falls)},
                                      .scale = 0.2f,
                                      .tint = act.tint});
            }
        }
        table.Burst(target, LANDING_TIME, act.tint, 0.8f);
        // The flash, swipe and fade are drawn singly here, since ShowOpening uses the times of the
        // whole film and not those of an act.
        table.Burst(SkillFilmScene::OwnCellPosition(SkillFilmScene::MERGED_CELL) + Vec2{0, 26}, MERGE_TIME,
                    Colour::Hex(0xFFD24A), 0.8f);
        table.Swipe(SkillFilmScene::OWN_POSE, {1, 0}, SWIPE_TIME);
        // Dark at both ends of an act and clear from 0.16 to 2.44, which hides the change to the
        // next town.
        const float dark =
            std::max(1 - film.Progress(0, FADE_SECONDS), film.Progress(ACT_SECONDS - FADE_SECONDS, ACT_SECONDS));
        table.Fade(dark);
    });
}
REGISTER_FILM(skill_c6, Baszel);

}  // namespace
