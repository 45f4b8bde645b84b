// Films of the skills that produce stones: Hathren, Mirelle and Renkin.

#include "game/screens/matches/films/SkillFilmScene.h"

namespace {

constexpr Colour ROCK = Colour::Hex(0xC4CBD5), FIRE = Colour::Hex(0xFF9A3D), VIOLET_LIGHT = Colour::Hex(0x8E7BFF);

// Removes all small buildings and sends one stone to the next player.
void Hathren(Film& film) {
    constexpr double SWEEP_TIME = 2.5, THROW_TIME = 3.5, LANDING_TIME = 5.0;
    // Rows of a FilmTown text run from y = 3 down to y = 0, so STONE {1, 3} is the s5 in the first
    // row. NEW_CELL {1, 1} lies in the row "6 . . 6" and is free once the two 6 have merged at the
    // right.
    constexpr Cell NEW_CELL{1, 1}, STONE{1, 3}, TARGET{1, 2};
    // Built on the first call and kept, since the town holds the whole course of the film. Only
    // the row "6 . . 6" has a gap to the right of a tile, so the swipe leaves the other tiles on
    // the cells that the constants name.
    static const FilmTown own = FilmTown(". s5 3 5 / 2 1 4 2 / 6 . . 6 / 1 2 1 3")
                                    .Swipe(SkillFilmScene::SWIPE_TIME, MoveDirection::RIGHT)
                                    .Put(SkillFilmScene::MERGE_TIME, NEW_CELL, 1)
                                    .Remove(SkillFilmScene::USED_UP_TIME, SkillFilmScene::MERGED_CELL)
                                    .RemoveUpTo(SWEEP_TIME, 2, NEW_CELL)
                                    .Remove(THROW_TIME, STONE);
    static const FilmTown other = FilmTown("2 1 . 4 / 3 5 . 1 / . 2 4 . / 1 . 3 2").Put(LANDING_TIME, TARGET, -4, 1);
    SkillFilmScene table(film);
    table.Show(own, other);
    for (int x = 0; x < 4; ++x) {  // a sweep of light across the board
        // The delay grows with x + y, so cells on one diagonal light up together: {0, 0} at 2.5 s,
        // {1, 2} at 2.65 s and {3, 3} at 2.8 s.
        for (int y = 0; y < 4; ++y)
            table.Burst(SkillFilmScene::OwnCellPosition({x, y}), SWEEP_TIME + 0.05 * (x + y), Colour::Hex(0xBFF3C6),
                        0.5f);
    }
    table.Fly("stone_01", SkillFilmScene::OwnCellPosition(STONE), SkillFilmScene::OtherCellPosition(TARGET), THROW_TIME,
              LANDING_TIME, 0.5f, ROCK);
    table.Burst(SkillFilmScene::OtherCellPosition(TARGET), LANDING_TIME, ROCK, 0.7f);
    table.ShowOpening();
}
REGISTER_FILM(skill_c1, Hathren);

// Merges chip the stones on Mirelle's board, and the fragments fill the well behind it. Once the well is full, each
// opponent gets a stone. The level 7 becomes a stone on Mirelle's own board.
void Mirelle(Film& film) {
    constexpr double BREAK_TIME = SkillFilmScene::MERGE_TIME + 0.1, FILLED_TIME = 2.6, THROW_TIME = 3.1,
                     LANDING_TIME = 4.5;
    constexpr Cell STONES[] = {{1, 3}, {1, 0}};
    constexpr Cell TARGET{2, 1};
    constexpr Vec2 WELL{236, 118};
    // Two of the ten lamps start dark, as many as there are stones to break. They light up at
    // FILLED_TIME, when the fragments arrive.
    constexpr int LAMPS = 10, LIT_LAMPS = 8;
    static const FilmTown own = FilmTown(". s1 3 5 / . 1 4 2 / 6 . . 6 / . s1 2 3")
                                    .Swipe(SkillFilmScene::SWIPE_TIME, MoveDirection::RIGHT)
                                    .Put(SkillFilmScene::MERGE_TIME, {1, 1}, 1)
                                    .Remove(BREAK_TIME, STONES[0])
                                    .Remove(BREAK_TIME, STONES[1])
                                    .Put(SkillFilmScene::USED_UP_TIME, SkillFilmScene::MERGED_CELL, -5, 1);
    static const FilmTown other = FilmTown("2 1 . 4 / 3 5 . 1 / . 2 4 . / 1 . 3 2").Put(LANDING_TIME, TARGET, -5, 1);
    SkillFilmScene table(film);
    const bool isFull = film.Second() >= FILLED_TIME && film.Second() < THROW_TIME + 0.3;
    // The well is drawn before table.Show(), which puts the board in front of it. Positions in
    // here are relative to OWN_POSE.
    film.Within(SkillFilmScene::OWN_POSE, [&] {
        const float shakes = 1 + 0.25f * Motion::Arc(film.Progress(THROW_TIME - 0.1, THROW_TIME + 0.3));
        film.Within({.at = WELL, .scale = shakes}, [&] {
            film.Show("hole", {.at = {0, 72}});
            for (int i = 0; i < LAMPS; ++i) {
                // Lamps 0 to 7 are lit before 2.6 s, all ten until 3.4 s, and none after that.
                const bool isLit = film.Second() < FILLED_TIME ? i < LIT_LAMPS : isFull;
                const float turn = static_cast<float>(i) / LAMPS * 2 * Maths::PI;
                // An ellipse around {0, 15.3}: lamp 0 sits at {0, -9.9} and lamp 5, half a turn
                // on, at {0, 40.5}.
                const Vec2 rim{std::sin(turn) * 50.3f, 15.3f - std::cos(turn) * 25.2f};
                if (isLit) film.Show("hole_lamp", {.at = rim});
            }
            if (isFull) film.Glow("fx_disc", {.at = {0, 8}, .scale = 1.2f, .alpha = 0.6f, .tint = VIOLET_LIGHT});
        });
    });
    table.Show(own, other);
    // Fly() takes positions in the picture, like those from OwnCellPosition(), so the point inside
    // OWN_POSE is converted by hand. The offset {0, 8} is that of the glow above.
    const Vec2 well = SkillFilmScene::OWN_POSE.at + (WELL + Vec2{0, 8}) * SkillFilmScene::OWN_POSE.scale;
    for (const Cell stone : STONES) {
        table.Burst(SkillFilmScene::OwnCellPosition(stone), BREAK_TIME, ROCK, 0.7f);
        table.Fly("fx_star", SkillFilmScene::OwnCellPosition(stone), well, BREAK_TIME + 0.3, FILLED_TIME, 0.35f,
                  VIOLET_LIGHT);
    }
    // Two more opponents are outside the picture.
    table.Fly("stone_01", well, {-60, 330}, THROW_TIME, LANDING_TIME, 0.5f, VIOLET_LIGHT);
    table.Fly("stone_01", well, {420, -20}, THROW_TIME, LANDING_TIME, 0.5f, VIOLET_LIGHT);
    table.Fly("stone_01", well, SkillFilmScene::OtherCellPosition(TARGET), THROW_TIME, LANDING_TIME, 0.5f,
              VIOLET_LIGHT);
    table.Burst(SkillFilmScene::OtherCellPosition(TARGET), LANDING_TIME, VIOLET_LIGHT, 0.8f);
    table.ShowOpening();
}
REGISTER_FILM(skill_c3, Mirelle);

// Sends a bomb to the next player. Its fuse burns for half a minute; then it leaves stones around its cell.
void Renkin(Film& film) {
    // LANDING_TIME follows from USED_UP_TIME but BURST_TIME is fixed, so a later merge shortens
    // the burning fuse. The landing has to stay before 5.6 s, or no fuse is shown.
    constexpr double THROW_TIME = SkillFilmScene::USED_UP_TIME + 0.1, LANDING_TIME = THROW_TIME + 1.3, BURST_TIME = 5.6;
    constexpr Cell TARGET{1, 2};
    static const FilmTown own = FilmTown(". . 3 5 / . 1 4 2 / 6 . . 6 / . 2 1 3")
                                    .Swipe(SkillFilmScene::SWIPE_TIME, MoveDirection::RIGHT)
                                    .Put(SkillFilmScene::MERGE_TIME, {1, 1}, 1)
                                    .Remove(SkillFilmScene::USED_UP_TIME, SkillFilmScene::MERGED_CELL);
    // The four stones take the cells beside, above and below TARGET {1, 2}, not the diagonal ones.
    // They appear 0.1 s after the bomb is removed.
    static const FilmTown other = FilmTown("2 1 . 4 / 3 5 . 1 / . 2 4 . / 1 . 3 2")
                                      .Put(LANDING_TIME, TARGET, Tile::LEVEL_BOMB, 1)
                                      .Remove(BURST_TIME, TARGET)
                                      .Put(BURST_TIME + 0.1, {0, 2}, -5, 1)
                                      .Put(BURST_TIME + 0.1, {2, 2}, -5, 1)
                                      .Put(BURST_TIME + 0.1, {1, 1}, -5, 1)
                                      .Put(BURST_TIME + 0.1, {1, 3}, -5, 1);
    SkillFilmScene table(film);
    table.Show(own, other);
    table.Fly("bomb_01", SkillFilmScene::OwnCellPosition(SkillFilmScene::MERGED_CELL),
              SkillFilmScene::OtherCellPosition(TARGET), THROW_TIME, LANDING_TIME, 0.5f, FIRE);
    const Vec2 bomb = SkillFilmScene::OtherCellPosition(TARGET) + Vec2{0, 26};
    if (film.Second() > LANDING_TIME && film.Second() < BURST_TIME) {  // the fuse burns
        const float hurry = film.Progress(LANDING_TIME, BURST_TIME);
        const float beat = film.Sway(hurry < 0.6f ? 0.5 : 0.2, 1);
        // hurry runs from 0 at landing to 1 at the burst, so the glow gets stronger as the fuse
        // burns. With beat between -1 and 1, the alpha at hurry 0.5 swings between 0 and 0.5.
        film.Glow("fx_disc", {.at = bomb, .scale = 0.9f, .alpha = hurry * (0.5f + 0.5f * beat), .tint = FIRE});
        // The smaller of two fades wins: in from 0.2 to 0.4 s after landing, out during the last
        // 0.2 s before the burst.
        const float seen = std::min(film.Progress(LANDING_TIME + 0.2, LANDING_TIME + 0.4),
                                    1 - film.Progress(BURST_TIME - 0.2, BURST_TIME));
        // The hourglass makes three half turns, one for each third of the fuse. At hurry 0.5, fmod
        // gives 0.5 and the turn is -90 degrees, halfway through the second.
        film.Show("hourglass", {.at = bomb + Vec2{0, 62},
                                .scale = 1.1f,
                                .turn = -180 * Maths::SmoothStep(std::fmod(hurry * 3, 1.0f)),
                                .alpha = seen});
    }
    table.Burst(bomb, BURST_TIME, FIRE, 1.5f);
    const float blast = film.Progress(BURST_TIME, BURST_TIME + 0.35);
    if (blast > 0) film.Glow("fx_disc", {.at = bomb, .scale = 1 + 2 * blast, .alpha = 1 - blast, .tint = FIRE});
    table.ShowOpening();
}
REGISTER_FILM(skill_c4, Renkin);

}  // namespace
