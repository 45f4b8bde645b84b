/*
 * Applies edits to the displayed board. The handlers for single tiles update tileViews and
 * d_tileViews at once and leave only animations, the return of old views and the final drawing
 * order to later steps. Tiles to remove, upgrade or swap are found by ID; if one has no view, this
 * is logged and the rest of the event still applies. A shuffle works differently: its scrambles
 * are only for show, and its last step takes the positions from the board of the rules.
 */
#include "game/board/TileBoard.h"

#include "engine/base/Random.h"
#include "game/model/player/GameUtils.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

// Changes by tools and by the session other than swipes. Their sounds are played where the tool is used.

namespace {

constexpr float EDIT_SECONDS = 1;  // time for which the board counts as busy

}  // namespace

// --- tiles are added, removed or upgraded

void TileBoard::HandleCreateEvent(const CreateEvent& _ev) {
    // PlaySwap rebuilds the board from the rules before it flies in, so changes skipped here
    // appear then.
    if (b_swapping) return;
    for (const CreateEventInfo& info : _ev.l_creates) {
        if (TileView* old = tileViews.Get(info.x, info.y)) {
            // The old tile leaves both maps before CreateTile enters the new one. DoCreate returns
            // the seconds until the view can go back to its pool.
            LeaveCell(*old);
            d_tileViews.Remove(old->ID);
            ReturnAfter(*old, old->DoCreate(false, false));
        }
        TileView* view = CreateTile(info.x, info.y, info.level, info.ID, info.bID, info.belong);
        if (!view) continue;
        OnPlaced(*view);
        view->UpdateLogicalDepth(BaseLogicalDepth(info.x, info.y));
        if (info.type == CreateType::Skill)
            view->DoCreateBySkill();
        else
            view->DoCreate(true, info.type == CreateType::Pass);
    }
    KeepFullRate(EDIT_SECONDS);
}

void TileBoard::HandleRemoveEvent(const RemoveEvent& _ev) {
    if (b_swapping) return;
    const GameController* session = Session();
    const bool isSurvival = session && session->m_mode == GameMode::Survival;
    for (const RemoveEventInfo& info : _ev.l_removes) {
        if (isSurvival && info.type == RemoveType::Consume) continue;  // already shown by the merge
        TileView* view = d_tileViews.Find(info.ID);
        if (!view) {
            Log::Error("ID not found: {}\n{}", info.ID, LogIDs());
            continue;
        }
        LeaveCell(*view);
        d_tileViews.Remove(info.ID);
        // Removals of the type Pass take the view away at once; the others wait for its animation.
        if (info.type == RemoveType::Pass)
            ReturnTileToPool(*view);
        else
            ReturnAfter(*view, view->DoCreate(false, false));
    }
    KeepFullRate(EDIT_SECONDS);
}

void TileBoard::HandleUpgradeEvent(const UpgradeEvent& _ev) {
    for (const UpgradeEventInfo& info : _ev.l_upgrades) {
        TileView* old = d_tileViews.Find(info.ID);
        if (!old) {
            Log::Error("HandleUpgradeEvent:{} is not exist", info.ID);
            continue;
        }
        const int depth = old->i_logicalDepth;
        TileView* risen = CreateTile(info.x, info.y, info.toLevel, info.ID, -1, -1);
        // The new view has the same ID and cell, so CreateTile has already replaced the old
        // entries. Returning the old view only now keeps the pool from handing out the same one
        // for the new level.
        ReturnTileToPool(*old);
        if (!risen) continue;
        risen->UpdateLogicalDepth(depth);
        risen->DoUpgraded();
    }
    KeepFullRate(EDIT_SECONDS);
}

// --- two tiles are swapped

void TileBoard::SwapPlaces(TileView& a, TileView& b, const MoveEventInfo& info, bool isBack) {
    a.UpdateLogicalDepth(BaseLogicalDepth(0, 0));  // above the whole board while moving
    b.UpdateLogicalDepth(BaseLogicalDepth(0, 0));
    // Both cells are overwritten, so no old entry remains. For a swap from (0, 0) to (2, 1), a
    // goes to (2, 1) and b to (0, 0); isBack reverses this.
    if (isBack) {
        AssignCell(a, info.fromX, info.fromY);
        AssignCell(b, info.toX, info.toY);
    } else {
        AssignCell(a, info.toX, info.toY);
        AssignCell(b, info.fromX, info.fromY);
    }
}

void TileBoard::HandleSwapEvent(const SwapEvent& _ev) {
    for (const MoveEventInfo& info : _ev.l_swaps) {
        TileView *a = d_tileViews.Find(info.ID), *b = d_tileViews.Find(info.toID);
        if (!a || !b) {
            Log::Warning("board: no views for the swap of '{}' and '{}'", info.ID, info.toID);
            continue;
        }
        SceneObject *from = trans_tile(info.fromX, info.fromY), *to = trans_tile(info.toX, info.toY);
        a->DoSwap(from, to, f_swpTime, true);
        b->DoSwap(to, from, f_swpTime, true);
        SwapPlaces(*a, *b, info, false);
    }
    KeepFullRate(f_swpTime + EDIT_SECONDS);
    Sequence().SetId(&m_sequences).SetTarget(this).AppendInterval(f_swpTime).AppendCallback([this] {
        UpdateLogicalDepth_Static_All();
    });
}

// --- all tiles are shuffled

void TileBoard::Shuffle(bool inOrder) {
    constexpr int SCRAMBLES = 5;
    // The scrambles run at 0.2, 0.3, 0.4, 0.5 and 0.6 s and the real order appears at 0.7 s, the
    // time requested here.
    KeepFullRate(0.2f + 0.1f * SCRAMBLES);
    Sequence timeline = Sequence::Make().SetId(&m_sequences).SetTarget(this).AppendInterval(0.2);
    for (int i = 0; i < SCRAMBLES; ++i) {
        timeline.AppendCallback([this] { RandomShuffle(); }).AppendInterval(0.1);
    }
    timeline.AppendCallback([this, inOrder] {
        _HandleShuffleEvent();
        if (inOrder) OnReorderedBySize();
    });
}

// Swaps the views of pairs of cells, each cell once.
void TileBoard::RandomShuffle() {
    std::array<int, MAX_MATRIX * MAX_MATRIX> cells{};
    std::array<bool, MAX_MATRIX * MAX_MATRIX> isUsed{};
    size_t count = 0;
    for (int x = 0; x < size_x; ++x) {
        for (int y = 0; y < size_y; ++y) cells[count++] = GameUtils::Tile2Int(x, y);
    }
    std::array<int, MAX_MATRIX * MAX_MATRIX> targets = cells;
    for (size_t n = count; n > 1; --n) {
        std::swap(targets[static_cast<size_t>(Random::Effects().Int(0, static_cast<int>(n)))], targets[n - 1]);
    }
    for (size_t k = 0; k < count; ++k) {
        const auto from = static_cast<size_t>(cells[k]), to = static_cast<size_t>(targets[k]);
        // Some tiles may stay where they are. If cells 0, 1 and 2 have the targets 1, 2 and 0,
        // only 0 and 1 swap, because both other pairs contain a used cell.
        if (from == to || isUsed[from] || isUsed[to]) continue;
        isUsed[from] = isUsed[to] = true;
        const Cell a = GameUtils::Int2Tile(cells[k]), b = GameUtils::Int2Tile(targets[k]);
        TileView *first = tileViews.Get(a.x, a.y), *second = tileViews.Get(b.x, b.y);
        // JumpTo doesn't clear the old entry, so if one of the cells is empty, the moved view
        // would otherwise be listed in both.
        tileViews.Set(a.x, a.y, nullptr);
        tileViews.Set(b.x, b.y, nullptr);
        if (first) JumpTo(*first, b.x, b.y);
        if (second) JumpTo(*second, a.x, a.y);
    }
    UpdateLogicalDepth_Static_All();
}

void TileBoard::_HandleShuffleEvent() {
    const TileMap* board = Model();
    if (!board) return;
    // Adds missing views first, so that the loop below can find them by ID. The grid is then
    // emptied because the scrambles have left views on the wrong cells.
    SyncWithModel();
    tileViews.Clear();
    for (const std::vector<Tile>& column : board->ll_tiles) {
        for (const Tile& tile : column) {
            TileView* view = tile.b_empty() ? nullptr : d_tileViews.Find(tile.ID);
            if (view) JumpTo(*view, tile.x, tile.y);
        }
    }
    UpdateLogicalDepth_Static_All();
}
