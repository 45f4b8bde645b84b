/*
 * Binds a saved game to its stored fields and checks whether a loaded one is usable. Bind takes
 * the board and history as parameters, so live ones can be written under the names from which the
 * saved ones are read. CanBePlayed checks the flags and the board; IsHistoryOnBoard compares the
 * stored steps with that board. Both only report, so the caller must act on the result.
 */
#include "game/session/Progress.h"

#include <set>

#include "engine/data/Binder.h"

void Progress::Bind(Binder& binder, TileMap& board, EventStacks& history) {
    FIELD(b_inited);
    FIELD(b_valid);
    FIELD(synVersion);
    // Named by hand because the parameters are called differently; loading and saving both depend
    // on these two names.
    binder.Field("map", board);
    binder.Field("l_stack", history);
    FIELD(i_score);
    FIELD(f_time);
    FIELD(i_used_rewind);
    FIELD(i_used_remove);
    FIELD(i_used_remove2);
    FIELD(i_used_upgrade);
    FIELD(i_used_rewind_free);
    FIELD(i_used_remove_free);
    FIELD(i_used_remove2_free);
    FIELD(i_used_upgrade_free);
    FIELD(i_highest_lvl);
    FIELD(b_continued);
    FIELD(b_record);
    FIELD(i_keshachi_adcount);
    FIELD(i_keshachi_Index);
    FIELD(i_keshachi_freeclickcount);
    FIELD(i_keshachi_stagecount);
    FIELD(i_keshachi_showedadcount);
    FIELD(i_keshachi_lasthscore);
    FIELD(i_keshachi_lasthlevel);
    FIELD(NewLevelFirstOpenDraw);
}

// --- Validation of loaded games

namespace {

bool IsValid(const TileMap& board) {
    const int side = static_cast<int>(board.ll_tiles.size());
    // Only square boards from 4 to MAX_SIDE pass, and the stored sizes must agree with the number
    // of columns.
    if (side < 4 || side > TileMap::MAX_SIDE || board.size_x != side || board.size_y != side) return false;
    std::set<std::string_view> ids;
    for (int x = 0; x < side; ++x) {
        // The length of a column must be known before GetTile reads from it.
        if (static_cast<int>(board.ll_tiles[static_cast<size_t>(x)].size()) != side) return false;
        for (int y = 0; y < side; ++y) {
            const Tile& tile = board.GetTile(x, y);
            // Each tile also stores its own position, which must agree with its place in the
            // columns.
            if (tile.Position() != Cell{x, y}) return false;
            // IDs must be unique among tiles that aren't empty; insert reports a duplicate by
            // returning false in second.
            if (!tile.b_empty() && !ids.insert(tile.ID).second) return false;
        }
    }
    return true;
}

template <class Infos>
bool AreMovesOn(const TileMap& board, const Infos& infos) {
    return std::ranges::all_of(infos, [&board](const MoveEventInfo& info) {
        return board.HasCell(info.fromX, info.fromY) && board.HasCell(info.toX, info.toY);
    });
}

template <class Infos>
bool AreCellsOn(const TileMap& board, const Infos& infos) {
    return std::ranges::all_of(infos, [&board](const auto& info) { return board.HasCell(info.x, info.y); });
}

bool IsEntryOn(const TileMap& board, const EventStack& entry) {
    // A part that the entry doesn't have counts as valid. A slide can also create and remove
    // tiles, so its three lists are all checked.
    return (!entry.mov || (AreMovesOn(board, entry.mov->l_moves) && AreCellsOn(board, entry.mov->l_creates) &&
                           AreCellsOn(board, entry.mov->l_removes))) &&
           (!entry.cre || AreCellsOn(board, entry.cre->l_creates)) &&
           (!entry.rmv || AreCellsOn(board, entry.rmv->l_removes)) &&
           (!entry.upg || AreCellsOn(board, entry.upg->l_upgrades)) &&
           (!entry.shf || AreMovesOn(board, entry.shf->l_moves)) &&
           (!entry.swp || AreMovesOn(board, entry.swp->l_swaps));
}

}  // namespace

bool Progress::CanBePlayed() const { return b_inited && b_valid && IsValid(map); }

bool Progress::IsHistoryOnBoard() const {
    for (size_t i = 0; i < l_stack.size(); ++i) {
        if (!IsEntryOn(map, l_stack[i])) return false;
    }
    return true;
}
