#pragma once

#include "game/screens/matches/films/FilmTown.h"

// What every film of a skill shows: 640 x 480 units of ground with two towns on their mats, the own one larger, and
// what flies between them. Make one at the beginning of a film, and show from back to front.
class FilmTable {
public:
    static constexpr int WIDTH = 640, HEIGHT = 480;
    static constexpr double SECONDS = 7.8;  // of each film
    static constexpr Pose OWN{.at = {-90, -92}, .scale = 0.64f}, OTHER{.at = {164, 92}, .scale = 0.43f};
    static constexpr int OWN_SEAT = 1, OTHER_SEAT = 2;

    // Each film begins with the same swipe to the right: two buildings meet and become a level 7. By the rules it is
    // used up at once, but it shall be seen.
    static constexpr double SWIPES = 1, MEETS = SWIPES + FilmTown::SLIDE, USED_UP = MEETS + 0.7;
    static constexpr Cell SEVEN{3, 1};

    static std::vector<Atlas*> Pictures();
    static void ReleasePictures();  // those that nobody else shows beside a film

    explicit FilmTable(Film& film);  // the ground and both mats

    void Show(const FilmTown& own, const FilmTown& other);
    static Vec2 Own(Cell cell) { return OWN.at + FilmTown::Place(cell) * OWN.scale; }
    static Vec2 Other(Cell cell) { return OTHER.at + FilmTown::Place(cell) * OTHER.scale; }
    void Mat(int seat, const Pose& pose);

    void ShowOpening();  // its hand and its light, over both towns; and the film's fade, so that it comes last
    void Fade(float darkness);
    // A hand that swipes over a town, until that second. The way is in cells: {1, 0} is to the right.
    void Swipe(const Pose& town, Vec2 way, double second);
    // Something has grown or gone there: a ring and sparks.
    void Burst(Vec2 at, double second, const Colour& tint, float size = 1);
    // In a high arc, with puffs behind it.
    void Fly(std::string_view picture, Vec2 from, Vec2 to, double starts, double lands, float size, const Colour& tint);

    Film& m_film;
    const FilmTheme &m_own, &m_other;
};
