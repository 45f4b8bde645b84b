#pragma once

#include "game/rules/SessionTypes.h"
#include "game/rules/TileMap.h"
#include "game/screens/ads/clips/worlds/Film.h"

#include <array>
#include <string>
#include <vector>

// The buildings of one country, found once.
struct FilmTheme {
    const Sprite* m_land = nullptr;  // a picture of it
    const Sprite* m_empty = nullptr;
    std::array<const Sprite*, 17> l_ground{}, l_building{};  // by level

    static const FilmTheme& Of(const std::string& theme);
};

// A small town in a film. What happens to it is told once, in order of time, and the game's own rules work out where
// a swipe leads; Show draws any moment of it.
//
//   static const FilmTown town = FilmTown(". . 3 5 / . 1 4 2 / 6 . . 6 / . 2 1 3")
//                                    .Swipe(1, MoveDirection::RIGHT)      // the two 6 become a 7
//                                    .Remove(2, {3, 1});
//   town.Show(film, FilmTheme::Of("US"), 1, {.at = {-90, -90}, .scale = 0.6f});
//
// A cell is 160 x 80 units, the middle of the first side of 4 cells is 0.
class FilmTown {
public:
    static constexpr double SLIDE = 0.26, APPEAR = 0.24;  // seconds; a little slower than in the game

    explicit FilmTown(const std::string& board);  // as BoardText has it

    FilmTown& Swipe(double second, MoveDirection direction);
    // On that cell; whatever stood there is gone. Below 0: a stone of that strength, or Tile::LEVEL_BOMB.
    FilmTown& Put(double second, Cell cell, int level, int seat = -1);
    FilmTown& Remove(double second, Cell cell);
    FilmTown& RemoveUpTo(double second, int level, Cell kept);  // all buildings of that level and below
    FilmTown& Enlarge(double second);                           // by a row and a column

    void Show(Film& film, const FilmTheme& theme, int seat, const Pose& pose) const;
    static Vec2 Place(Vec2 cell) { return {80 * (cell.x - cell.y), 40 * (cell.x + cell.y) - 120}; }
    static Vec2 Place(Cell cell) { return Place(Vec2{float(cell.x), float(cell.y)}); }

    int Level(Cell cell) const { return m_board.GetTile(cell).level; }  // when all has happened

private:
    static constexpr double NEVER = 1e9;

    // A tile that keeps its level and slides once at most. What happens to it makes another piece of it.
    struct Piece {
        int i_level = 0, i_seat = -1;
        Vec2 v2_from, v2_to;
        double d_from = -NEVER, d_until = NEVER;
        enum class Entry { Stands, Slides, Grows, Pops } m_entry = Entry::Stands;
        bool b_shrinks = false;  // at its end
    };
    Piece& Standing(Cell cell);
    void Draw(Film& film, const Piece& piece, const FilmTheme& theme, int seat) const;

    TileMap m_board;
    TileInstances m_ids;
    std::vector<Piece> l_pieces;
    double d_enlarged = NEVER;
};
