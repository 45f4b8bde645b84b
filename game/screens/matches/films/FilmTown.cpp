/*
 * Turns a board text and a list of timed events into pieces, from which the town can be drawn at
 * any second. Each event changes m_board at once and records in l_pieces when the affected tiles
 * appear, slide and end. Events must therefore be declared in order of time, as each acts on the
 * board left by the one before. Drawing only reads this record, so the film's time may jump or
 * loop freely.
 */
#include "game/screens/matches/films/FilmTown.h"

#include "engine/base/Log.h"
#include "engine/draw/Atlas.h"
#include "game/model/shell/ResourceController.h"
#include "game/rules/BoardText.h"
#include "game/rules/GC_TileMap.h"

#include <cassert>
#include <map>

// --- themes

const FilmTheme& FilmTheme::Of(const std::string& theme) {
    // The map is never deleted, and std::map doesn't move its elements when others are inserted,
    // so the returned references stay valid until the program ends.
    static auto* known = new std::map<std::string, FilmTheme>();
    const auto found = known->find(theme);
    if (found != known->end()) return found->second;

    FilmTheme& made = (*known)[theme];
    const ResourceController& pictures = *ResourceController::Instance;
    made.m_landscape = Atlas::FindSprite("cards/card_" + theme);
    made.m_emptyCell = pictures.GetTileBaseSprite(theme);
    // Index 0 stays null because levels begin at 1; with 17 entries the highest level is 16.
    for (size_t level = 1; level < made.l_building.size(); ++level) {
        made.l_ground[level] = pictures.GetTileSprite(theme, static_cast<int>(level));
        made.l_building[level] = pictures.GetBuildingSprite(theme, static_cast<int>(level));
    }
    return made;
}

// --- events

FilmTown::FilmTown(const std::string& board) {
    std::string error;
    Ensure(BoardText::Read(board, m_board, m_ids, error), "films: {}", error);
    for (const auto& column : m_board.ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.b_empty()) continue;
            const Vec2 cell{static_cast<float>(tile.x), static_cast<float>(tile.y)};
            // Equal ends make the piece stand still, and the default times from -NEVER to NEVER
            // keep it visible until an event ends it.
            l_pieces.push_back({.i_level = tile.level, .v2_from = cell, .v2_to = cell});
        }
    }
}

// Finds the piece that is still open, with d_until at NEVER, and whose destination is this cell.
// The cell must be occupied, and no two open pieces may share a destination. The reference points
// into l_pieces, so the next push_back can invalidate it.
FilmTown::Piece& FilmTown::CurrentPiece(Cell cell) {
    const Vec2 place{static_cast<float>(cell.x), static_cast<float>(cell.y)};
    const auto found = std::ranges::find_if(
        l_pieces, [&](const Piece& piece) { return piece.d_until == NEVER && piece.v2_to == place; });
    assert(found != l_pieces.end());
    return *found;
}

FilmTown& FilmTown::Swipe(double second, MoveDirection direction) {
    static GC::GC_TileMap rules;
    MoveArg moves;
    rules.MoveTiles(nullptr, m_board, m_ids, direction, moves._moves, moves._movedCol, moves._movedRow);
    for (const MoveEventInfo& move : moves._moves) {
        Piece& before = CurrentPiece({move.fromX, move.fromY});
        // Copied before the old piece is ended, so that the copy keeps its open d_until, and
        // before the push_backs below, after which `before` must not be used.
        Piece sliding = before;
        before.d_until = second;
        sliding.d_from = second;
        sliding.v2_from = before.v2_to;
        sliding.v2_to = {static_cast<float>(move.toX), static_cast<float>(move.toY)};
        sliding.m_entry = Piece::Entry::Slides;
        // In a merge both tiles stay visible until the slide is over: for a swipe at 1 they end at
        // 1.26, when the merged building pops up. The sliding piece is closed before it is stored,
        // which leaves the merged one as the only open piece on the cell.
        if (move.IsMerge()) {
            const double met = second + SLIDE_SECONDS;
            CurrentPiece({move.toX, move.toY}).d_until = sliding.d_until = met;
            Piece merged{.i_level = move.toLevel, .v2_from = sliding.v2_to, .v2_to = sliding.v2_to, .d_from = met};
            merged.m_entry = Piece::Entry::Pops;
            l_pieces.push_back(merged);
        }
        l_pieces.push_back(sliding);
    }
    return *this;
}

FilmTown& FilmTown::Put(double second, Cell cell, int level, int seat) {
    if (!m_board.GetTile(cell).b_empty()) {
        CurrentPiece(cell).d_until = second;
        // The ID is copied into its own string, so it doesn't depend on the tile that this call
        // removes.
        GC::GC_TileMap::RemoveTileInstance(m_board, m_ids, std::string(m_board.GetTile(cell).ID));
    }
    GC::GC_TileMap::AddTileInstance(m_board, m_ids, cell, level, {}, seat);
    const Vec2 place{static_cast<float>(cell.x), static_cast<float>(cell.y)};
    Piece piece{.i_level = level, .i_seat = seat, .v2_from = place, .v2_to = place, .d_from = second};
    piece.m_entry = Piece::Entry::Grows;
    l_pieces.push_back(piece);
    return *this;
}

// The cell must be occupied. It is free on the board at once, while its piece stays in the picture
// for another APPEAR_SECONDS to shrink: removed at 2, it is gone at 2.24.
FilmTown& FilmTown::Remove(double second, Cell cell) {
    Piece& piece = CurrentPiece(cell);
    piece.d_until = second;
    piece.b_shrinks = true;
    GC::GC_TileMap::RemoveTileInstance(m_board, m_ids, std::string(m_board.GetTile(cell).ID));
    return *this;
}

FilmTown& FilmTown::RemoveUpTo(double second, int level, Cell kept) {
    std::vector<Cell> buildings;
    m_board.GetBuildings(buildings);
    // The cells were collected beforehand, so the removals don't disturb this loop.
    for (const Cell cell : buildings) {
        if (cell != kept && m_board.GetTile(cell).level <= level) Remove(second, cell);
    }
    return *this;
}

// Rebuilds the board one size larger with the same tiles. The pieces need no change, because they
// refer to cells and these keep their coordinates. Call it at most once per town: there is one
// d_enlarged, and Show takes off a single row.
FilmTown& FilmTown::Enlarge(double second) {
    d_enlarged = second;
    const TileMap smaller = m_board;
    m_ids.Clear();
    m_board.Init(smaller.size_x + 1, smaller.size_y + 1);
    for (const auto& column : smaller.ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.b_empty()) continue;
            GC::GC_TileMap::AddTileInstance(m_board, m_ids, tile.Position(), tile.level, {}, tile.belong);
        }
    }
    return *this;
}

// --- drawing

void FilmTown::Show(Film& film, const FilmTheme& theme, int seat, const Pose& pose) const {
    constexpr float CELL_OFFSET = 72;  // distance of a picture's centre above the centre of its cell
    const double now = film.Second();
    const bool isEnlarged = d_enlarged != NEVER;
    // m_board already has its final size, so one is taken off until the enlargement: a board of 5
    // is drawn as 4. The ground is a square of this side.
    const int side = m_board.size_x - (isEnlarged && now < d_enlarged ? 1 : 0);
    film.Within(pose, [&] {
        // The cells of a new row appear one after the other.
        for (int sum = 2 * side - 2; sum >= 0; --sum) {
            // Goes through the diagonals from the far corner, so that nearer cells cover farther
            // ones. With side 4, sum 6 gives only {3, 3}, and sum 3 gives x from 0 to 3.
            for (int x = std::max(0, sum - side + 1); x <= std::min(sum, side - 1); ++x) {
                const int y = sum - x;
                const bool isNew = isEnlarged && std::max(x, y) == side - 1 && now >= d_enlarged;
                // The two new edges take turns towards their common corner. With side 5, {4, 0}
                // comes after 0 seconds, {0, 4} after 0.035, {4, 1} after 0.07 and {4, 4} last,
                // after 0.315.
                const double comes = d_enlarged + 0.07 * (std::min(x, y) + (x > y ? 0 : 1) * 0.5);
                const float grown = isNew ? Motion::Pop(film.Progress(comes, comes + 0.3)) : 1;
                if (isNew && now <= comes) continue;
                // The offset grows with the scale, so the picture rises from the centre of its
                // cell.
                film.Show(theme.m_emptyCell,
                          {.at = CellPosition(Cell{x, y}) + Vec2{0, CELL_OFFSET * grown}, .scale = grown});
            }
        }

        // Sorted from back to front by their current position.
        struct Seen {
            float f_depth = 0;
            const Piece* m_piece = nullptr;
        };
        std::array<Seen, 2 * TileMap::MAX_CELLS> seen;
        size_t count = 0;
        for (const Piece& piece : l_pieces) {
            const double end = piece.d_until + (piece.b_shrinks ? APPEAR_SECONDS : 0);
            // Pieces that don't fit into the array are left out rather than written past its end.
            if (now < piece.d_from || now >= end || count == seen.size()) continue;
            // Must be the same interpolation as in Draw, or a sliding tile would be sorted by a
            // place where it isn't drawn.
            const Vec2 cell =
                piece.v2_from + (piece.v2_to - piece.v2_from) *
                                    Motion::EaseOut(film.Progress(piece.d_from, piece.d_from + SLIDE_SECONDS));
            seen[count++] = {cell.x + cell.y, &piece};
        }
        std::sort(seen.begin(), seen.begin() + static_cast<long>(count), [](const Seen& a, const Seen& b) {
            // Equal depths are ordered by address, which is the order in l_pieces. Without this,
            // overlapping pieces could swap between frames.
            return a.f_depth != b.f_depth ? a.f_depth > b.f_depth : a.m_piece < b.m_piece;
        });
        for (size_t i = 0; i < count; ++i) Draw(film, *seen[i].m_piece, theme, seat);
    });
}

void FilmTown::Draw(Film& film, const Piece& piece, const FilmTheme& theme, int seat) const {
    constexpr float CELL_OFFSET = 72;
    const auto slid = Motion::EaseOut(film.Progress(piece.d_from, piece.d_from + SLIDE_SECONDS));
    const float appeared = film.Progress(piece.d_from, piece.d_from + APPEAR_SECONDS);
    float size = 1;
    if (piece.m_entry == Piece::Entry::Grows) size = Motion::Pop(appeared);
    if (piece.m_entry == Piece::Entry::Pops) size = 0.6f + 0.4f * Motion::Pop(appeared, 3.5f);
    // Multiplied, so that a piece removed while it is still growing shrinks from the size it has
    // reached.
    if (piece.b_shrinks) size *= 1 - Motion::EaseIn(film.Progress(piece.d_until, piece.d_until + APPEAR_SECONDS));
    const Vec2 cell = piece.v2_from + (piece.v2_to - piece.v2_from) * slid;
    film.Within({.at = CellPosition(cell), .scale = size}, [&] {
        const Pose standing{.at = {0, CELL_OFFSET}};
        if (piece.i_level > 0) {
            const auto level = static_cast<size_t>(piece.i_level);
            film.Show(theme.l_ground[level], standing);
            film.Show(theme.l_building[level], standing);
            return;
        }
        // The piece's own seat comes first, then that of the town. Seats count from 1 and the
        // arrays from 0, so seat 2 gives "stone_02"; the result must be from 1 to 4.
        const auto owner = static_cast<size_t>(piece.i_seat > 0 ? piece.i_seat : seat) - 1;
        constexpr std::array STONES{"stone_01", "stone_02", "stone_03", "stone_04"};
        constexpr std::array BOMBS{"bomb_01", "bomb_02", "bomb_03", "bomb_04"};
        film.Show("fx_disc", {.at = {0, 2}, .stretch = {1.1f, 0.5f}, .alpha = 0.45f, .tint = Colour::Hex(0x1B2338)});
        if (piece.i_level == Tile::LEVEL_BOMB) return film.Show(BOMBS[owner], standing);
        film.Show(STONES[owner], standing);
        film.Show("crystal_01", standing);
    });
}
