#pragma once

#include "game/screens/matches/films/FilmTown.h"

// The common scene of all skill films: 640 x 480 units of ground with two towns on their mats, the player's own one
// larger, and the objects that fly between them. Create one at the beginning of a film, then draw from back to front.
class SkillFilmScene {
public:
    static constexpr int WIDTH = 640, HEIGHT = 480;
    static constexpr double SECONDS = 7.8;  // duration of each film
    static constexpr Pose OWN_POSE{.at = {-90, -92}, .scale = 0.64f}, OTHER_POSE{.at = {164, 92}, .scale = 0.43f};
    static constexpr int OWN_SEAT = 1, OTHER_SEAT = 2;

    // Each film begins with the same swipe to the right: two buildings merge into a level 7. By the rules it is used up
    // at once; the film shows it for a moment.
    static constexpr double SWIPE_TIME = 1, MERGE_TIME = SWIPE_TIME + FilmTown::SLIDE_SECONDS,
                            USED_UP_TIME = MERGE_TIME + 0.7;
    static constexpr Cell MERGED_CELL{3, 1};

    static std::vector<Atlas*> Pictures();
    static void ReleasePictures();  // only those that no other screen uses during a film

    explicit SkillFilmScene(Film& film);  // draws the ground and both mats

    void Show(const FilmTown& own, const FilmTown& other);
    static Vec2 OwnCellPosition(Cell cell) { return OWN_POSE.at + FilmTown::CellPosition(cell) * OWN_POSE.scale; }
    static Vec2 OtherCellPosition(Cell cell) { return OTHER_POSE.at + FilmTown::CellPosition(cell) * OTHER_POSE.scale; }
    void ShowMat(int seat, const Pose& pose);

    // Draws the opening swipe and its flash above both towns, and the fade of the film. Call it last.
    void ShowOpening();
    void Fade(float darkness);
    // Draws a hand that swipes over a town, ending at `second`. The direction is in cells: {1, 0} is to the right.
    void Swipe(const Pose& town, Vec2 way, double second);
    // Draws a ring and sparks where something appears or disappears.
    void Burst(Vec2 at, double second, const Colour& tint, float size = 1);
    // Draws a picture that flies in a high arc, followed by puffs of smoke.
    void Fly(std::string_view picture, Vec2 from, Vec2 to, double starts, double lands, float size, const Colour& tint);

    Film& m_film;
    const FilmTheme &m_ownTheme, &m_otherTheme;
};
