#include "game/board/TileBoard.h"

// The drawing order of tiles. At rest, the front cell (0, 0) is on top. During a slide along a column or row, tiles of
// different lines must not mix, so the larger step is used between lines, and moving tiles are drawn above resting
// ones.

namespace {

constexpr int FRONT_DEPTH = 54, DEPTH_PER_ROW = 16,
              DEPTH_PER_COLUMN = 2;  // 54 gives the rearmost cell of a 4 × 4 board the depth 0

bool Contains(const std::vector<int>& lines, int line) { return std::ranges::find(lines, line) != lines.end(); }

}  // namespace

int TileBoard::BaseLogicalDepth(int x, int y) const {
    return i_startingDepth + FRONT_DEPTH - DEPTH_PER_COLUMN * x - DEPTH_PER_ROW * y;
}

int TileBoard::BaseLogicalDepth(MoveDirection dir, int x, int y) const {
    const bool isAlongColumn = dir == MoveDirection::UP || dir == MoveDirection::DOWN;
    return isAlongColumn ? BaseLogicalDepth(y, x) : BaseLogicalDepth(x, y);
}

int TileBoard::CellDepth(int x, int y) const {
    return m_slideDirection ? BaseLogicalDepth(*m_slideDirection, x, y) + 1 : BaseLogicalDepth(x, y);
}

void TileBoard::UpdateLogicalDepth_Static_All() {
    m_slideDirection = {};
    for (int x = 0; x < size_x; ++x) {
        for (int y = 0; y < size_y; ++y) {
            const int depth = BaseLogicalDepth(x, y);
            if (TileView* cell = tileViews_base.Get(x, y)) cell->UpdateLogicalDepth(depth - 1);
            if (TileView* tile = tileViews.Get(x, y)) tile->UpdateLogicalDepth(depth);
        }
    }
    OnDepthsChanged();
}

void TileBoard::UpdateLogicalDepth_Moving_All(const MoveEvent& mov) {
    m_slideDirection = mov.direction;
    for (const TileViewsById::Entry& entry : d_tileViews) {
        if (entry.m_view) UpdateLogicalDepth_Moving(mov, *entry.m_view, false);
    }
    for (int x = 0; x < size_x; ++x) {
        for (int y = 0; y < size_y; ++y) {
            TileView* cell = tileViews_base.Get(x, y);
            if (cell) cell->UpdateLogicalDepth(BaseLogicalDepth(mov.direction, x, y));
        }
    }
    OnDepthsChanged();
}

void TileBoard::UpdateLogicalDepth_Moving(const MoveEvent& mov, TileView& view, bool forceIsMerge) {
    constexpr int STANDING_DEPTH = 1, MOVING_DEPTH = 10, MERGING_DEPTH = 11;
    int above = STANDING_DEPTH;
    // Tiles that slide forwards are drawn above the empty cells in front of them.
    const bool isForwards = mov.direction == MoveDirection::DOWN || mov.direction == MoveDirection::LEFT;
    if (isForwards) {
        const bool isMoving =
            mov.direction == MoveDirection::DOWN ? Contains(mov.l_movedCol, view.x) : Contains(mov.l_movedRow, view.y);
        above = forceIsMerge ? MERGING_DEPTH : isMoving ? MOVING_DEPTH : STANDING_DEPTH;
    }
    view.UpdateLogicalDepth(BaseLogicalDepth(mov.direction, view.x, view.y) + above);
}
