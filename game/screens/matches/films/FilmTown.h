#pragma once

#include "game/rules/SessionTypes.h"
#include "game/rules/TileMap.h"
#include "game/screens/ads/clips/films/Film.h"

#include <array>
#include <string>
#include <vector>

// The sprites of a theme, looked up once and cached.
struct FilmTheme {
    const Sprite* m_landscape = nullptr;
    const Sprite* m_emptyCell = nullptr;
    std::array<const Sprite*, 17> l_ground{}, l_building{};  // by level

    static const FilmTheme& Of(const std::string& theme);
};

// A small town in a film. Its events are declared once, in order of time; the rules of the game determine the result of
// each swipe. Show draws the town at any moment of the film.
//
//   static const FilmTown town = FilmTown(". . 3 5 / . 1 4 2 / 6 . . 6 / . 2 1 3")
//                                    .Swipe(1, MoveDirection::RIGHT)      // the two 6 become a 7
//                                    .Remove(2, {3, 1});
//   town.Show(film, FilmTheme::Of("US"), 1, {.at = {-90, -90}, .scale = 0.6f});
//
// A cell is 160 x 80 units. The origin is the centre of a board of 4 x 4 cells.
class FilmTown {
public:
    static constexpr double SLIDE_SECONDS = 0.26, APPEAR_SECONDS = 0.24;  // seconds; slightly slower than in the game

    explicit FilmTown(const std::string& board);  // in the format of BoardText

    FilmTown& Swipe(double second, MoveDirection direction);
    // Replaces the contents of a cell. Levels below 0 are a stone of that strength, or Tile::LEVEL_BOMB.
    FilmTown& Put(double second, Cell cell, int level, int seat = -1);
    FilmTown& Remove(double second, Cell cell);
    // Removes all buildings up to that level, except the one on `kept`.
    FilmTown& RemoveUpTo(double second, int level, Cell kept);
    FilmTown& Enlarge(double second);  // adds a row and a column

    void Show(Film& film, const FilmTheme& theme, int seat, const Pose& pose) const;
    static Vec2 CellPosition(Vec2 cell) { return {80 * (cell.x - cell.y), 40 * (cell.x + cell.y) - 120}; }
    static Vec2 CellPosition(Cell cell) { return CellPosition(Vec2{float(cell.x), float(cell.y)}); }

    int Level(Cell cell) const { return m_board.GetTile(cell).level; }  // level after the last event

private:
    static constexpr double NEVER = 1e9;

    // A tile during a period in which its level doesn't change and it slides at most once. Each event that affects the
    // tile starts a new piece.
    struct Piece {
        int i_level = 0, i_seat = -1;
        Vec2 v2_from, v2_to;
        double d_from = -NEVER, d_until = NEVER;
        enum class Entry { Stands, Slides, Grows, Pops } m_entry = Entry::Stands;
        bool b_shrinks = false;  // shrinks when it disappears
    };
    Piece& CurrentPiece(Cell cell);
    void Draw(Film& film, const Piece& piece, const FilmTheme& theme, int seat) const;

    TileMap m_board;
    TileInstances m_ids;
    std::vector<Piece> l_pieces;
    double d_enlarged = NEVER;
};
