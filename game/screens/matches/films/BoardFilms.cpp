// Films of the skills that change a whole board: Quiller, Ysolde and Lunard.

#include "game/screens/matches/films/SkillFilmScene.h"

namespace {

constexpr Colour GOLD = Colour::Hex(0xFFD24A), VIOLET = Colour::Hex(0xC08CFF);

FilmTown UsualTown() {
    return FilmTown(". . 3 5 / . 1 4 2 / 6 . . 6 / . 2 1 3")
        .Swipe(SkillFilmScene::SWIPE_TIME, MoveDirection::RIGHT)
        .Put(SkillFilmScene::MERGE_TIME, {1, 1}, 1);
}

// Reverses the opponents' swipes for three seconds.
void Quiller(Film& film) {
    constexpr double REVERSAL_TIME = 2.3, FIRST_SWIPE_TIME = 3.7, SECOND_SWIPE_TIME = 5.3;
    static const FilmTown own = UsualTown().Remove(SkillFilmScene::USED_UP_TIME, SkillFilmScene::MERGED_CELL);
    static const FilmTown other = FilmTown(". . 2 4 / . 3 . 5 / . . 1 1 / . 2 . 3")
                                      .Swipe(FIRST_SWIPE_TIME, MoveDirection::LEFT)
                                      .Put(FIRST_SWIPE_TIME + FilmTown::SLIDE_SECONDS, {3, 0}, 1)
                                      .Swipe(SECOND_SWIPE_TIME, MoveDirection::DOWN)
                                      .Put(SECOND_SWIPE_TIME + FilmTown::SLIDE_SECONDS, {3, 3}, 1);
    SkillFilmScene table(film);
    table.Show(own, other);

    // The arrows around the opponent's board turn in place.
    film.Within(SkillFilmScene::OTHER_POSE, [&] {
        const float spell = film.Progress(REVERSAL_TIME - 0.2, REVERSAL_TIME);
        constexpr Vec2 SIDES[] = {{4.5f, 1.5f}, {1.5f, 4.5f}, {-1.5f, 1.5f}, {1.5f, -1.5f}};
        for (int i = 0; i < 4; ++i) {
            const auto begins = REVERSAL_TIME + 0.12 * i;
            const float turned = Motion::Pop(film.Progress(begins, begins + 0.5));
            film.Within({.at = FilmTown::CellPosition(SIDES[i]), .stretch = {1, 0.6f}}, [&] {
                film.Show("arrowhead", {.scale = 3.4f,
                                        .turn = 45.0f + 90 * static_cast<float>(i) + 180 * turned,
                                        .tint = Maths::Lerp(Colour{}, VIOLET, spell)});
            });
        }
        const float shown = Motion::Pop(film.Progress(REVERSAL_TIME, REVERSAL_TIME + 0.4));
        if (shown > 0) film.Show("mirror", {.at = {0, 250}, .scale = 3.0f * shown});
    });
    table.Fly("fx_star", SkillFilmScene::OwnCellPosition(SkillFilmScene::MERGED_CELL), SkillFilmScene::OTHER_POSE.at,
              SkillFilmScene::USED_UP_TIME, REVERSAL_TIME, 0.6f, VIOLET);
    table.Swipe(SkillFilmScene::OTHER_POSE, {1, 0}, FIRST_SWIPE_TIME);
    table.Swipe(SkillFilmScene::OTHER_POSE, {0, 1}, SECOND_SWIPE_TIME);
    table.ShowOpening();
}
REGISTER_FILM(skill_c2, Quiller);

// The opponent's level 7 is used up. Ysolde's stays, and her board grows to 25 cells.
void Ysolde(Film& film) {
    constexpr double GROWTH_TIME = 2.7, SECOND_SWIPE_TIME = 5.2;
    static const FilmTown own = UsualTown()
                                    .Enlarge(GROWTH_TIME)
                                    .Swipe(SECOND_SWIPE_TIME, MoveDirection::UP)
                                    .Put(SECOND_SWIPE_TIME + FilmTown::SLIDE_SECONDS, {1, 0}, 2);
    static const FilmTown other = FilmTown("2 1 . 4 / 3 . . 1 / 6 . . 6 / 1 . 3 2")
                                      .Swipe(SkillFilmScene::SWIPE_TIME, MoveDirection::RIGHT)
                                      .Put(SkillFilmScene::MERGE_TIME, {0, 1}, 1)
                                      .Remove(SkillFilmScene::USED_UP_TIME, SkillFilmScene::MERGED_CELL);
    SkillFilmScene table(film);
    other.Show(film, table.m_otherTheme, SkillFilmScene::OTHER_SEAT, SkillFilmScene::OTHER_POSE);
    // The larger board is scaled down to fit on the same mat.
    const float grown = Maths::SmoothStep(film.Progress(GROWTH_TIME - 0.1, GROWTH_TIME + 0.4));
    const float scale = SkillFilmScene::OWN_POSE.scale * (1 - 0.2f * grown);
    const Pose board{.at = SkillFilmScene::OWN_POSE.at - Vec2{0, 40 * scale * grown}, .scale = scale};
    own.Show(film, table.m_ownTheme, SkillFilmScene::OWN_SEAT, board);
    table.Burst(SkillFilmScene::OtherCellPosition(SkillFilmScene::MERGED_CELL), SkillFilmScene::USED_UP_TIME,
                Colour::Hex(0xC4CBD5), 0.6f);
    const Vec2 seven = board.at + (FilmTown::CellPosition(SkillFilmScene::MERGED_CELL) + Vec2{0, 45}) * scale;
    const float kept = std::min(film.Progress(SkillFilmScene::USED_UP_TIME, SkillFilmScene::USED_UP_TIME + 0.3),
                                1 - film.Progress(SECOND_SWIPE_TIME - 0.3, SECOND_SWIPE_TIME));
    if (kept > 0)
        film.Glow("fx_rays",
                  {.at = seven, .scale = 0.5f, .turn = film.Sway(9, 40), .alpha = 0.6f * kept, .tint = GOLD});
    table.Swipe(SkillFilmScene::OWN_POSE, {0, 1}, SECOND_SWIPE_TIME);
    table.ShowOpening();
}
REGISTER_FILM(skill_c7, Ysolde);

// Both towns rise, cross, and land in each other's place.
void Lunard(Film& film) {
    constexpr double RISE_TIME = 2.4, CROSSING_TIME = 3.0, LANDING_TIME = 4.8;
    static const FilmTown own = UsualTown().Remove(SkillFilmScene::USED_UP_TIME, SkillFilmScene::MERGED_CELL);
    static const FilmTown other("2 1 . 4 / 3 5 . 1 / . 2 4 . / 1 . 3 2");
    SkillFilmScene table(film);
    const float high = std::min(Maths::SmoothStep(film.Progress(RISE_TIME, CROSSING_TIME)),
                                1 - Motion::Bounce(film.Progress(LANDING_TIME, LANDING_TIME + 0.7)));
    const float way = Maths::SmoothStep(film.Progress(CROSSING_TIME, LANDING_TIME));
    const auto pose = [&](const Pose& from, const Pose& to, float side) {
        const Vec2 across = (to.at - from.at) * way;
        return Pose{.at = from.at + across + Vec2{side * 80 * Motion::Arc(way), 46 * high},
                    .scale = std::lerp(from.scale, to.scale, way) * (1 + 0.08f * high)};
    };
    const Pose mine = pose(SkillFilmScene::OWN_POSE, SkillFilmScene::OTHER_POSE, -1),
               his = pose(SkillFilmScene::OTHER_POSE, SkillFilmScene::OWN_POSE, 1);
    for (const Pose& town : {mine, his}) {
        film.Show("fx_disc", {.at = town.at - Vec2{0, 70 * high},
                              .scale = 7 * town.scale,
                              .stretch = {1, 0.5f},
                              .alpha = 0.35f * high,
                              .tint = Colour::Hex(0x1B2338)});
    }
    // Draws the nearer town last.
    const auto showMine = [&] { own.Show(film, table.m_ownTheme, SkillFilmScene::OWN_SEAT, mine); };
    if (way >= 0.5f) showMine();
    other.Show(film, table.m_otherTheme, SkillFilmScene::OTHER_SEAT, his);
    if (way < 0.5f) showMine();
    table.Burst(SkillFilmScene::OWN_POSE.at, LANDING_TIME + 0.25, VIOLET, 2.2f);
    table.Burst(SkillFilmScene::OTHER_POSE.at, LANDING_TIME + 0.25, VIOLET, 1.4f);
    table.ShowOpening();
}
REGISTER_FILM(skill_c8, Lunard);

}  // namespace
