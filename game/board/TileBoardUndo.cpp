#include "game/board/TileBoard.h"

#include "game/rules/EventStack.h"

#include <ranges>

// Plays an undone operation backwards. The board of the rules is already restored, so the mapping is updated
// immediately; tiles slide when the newest one has shrunk (0.21 s).

// Old saves and other players don't provide the previous levels, so they are read from the restored board.
int TileBoard::RestoredLevel(const std::string& id, int guess) const {
    const TileMap* board = Model();
    const TileInstances* tiles = ModelTiles();
    const Cell* cell = board && tiles ? tiles->Find(id) : nullptr;
    return cell ? board->GetTile(cell->x, cell->y).level : guess;
}

void TileBoard::HandleReverseEvent(const EventStack& _stack) {
    if (_stack.cre) UndoCreates(_stack.cre->l_creates);
    const bool hasMove = _stack.mov && _stack.mov->b_inited;
    if (hasMove && _stack.mov->b_rotate) return HandleRotateEvent(_stack.mov->b_rotateClockwise);
    if (hasMove) UndoMove(*_stack.mov);
    if (_stack.rmv) UndoRemoves(*_stack.rmv);
    if (_stack.upg) UndoUpgrades(*_stack.upg);
    if (_stack.shf) UndoShuffle(*_stack.shf);
    if (_stack.swp) UndoSwaps(*_stack.swp);
    SyncWithModel();

    if (hasMove) _lastLogicalDepthMove = *_stack.mov;
    KeepFullRate(f_spawnTime + f_movTime);
    Sequence()
        .SetId(&m_sequences)
        .SetTarget(this)
        .AppendInterval(f_spawnTime)
        .AppendCallback([this, hasMove] {
            if (hasMove) UpdateLogicalDepth_Moving_All(_lastLogicalDepthMove);
        })
        .AppendInterval(f_movTime)
        .AppendCallback([this] { UpdateLogicalDepth_Static_All(); });
}

void TileBoard::UndoCreates(const std::vector<CreateEventInfo>& creates) {
    for (const CreateEventInfo& info : std::views::reverse(creates)) {
        TileView* view = d_tileViews.Find(info.ID);
        if (!view) {
            Log::Error("board: the undone tile '{}' has no view", info.ID);
            continue;
        }
        LeaveCell(*view);
        d_tileViews.Remove(info.ID);
        ReturnAfter(*view, view->DoCreate(false, false));
    }
}

void TileBoard::UndoMove(const MoveEvent& mov) {
    UndoCreates(mov.l_creates);
    for (const MoveEventInfo& info : std::views::reverse(mov.l_moves)) {
        TileView* view = d_tileViews.Find(info.ID);
        if (!view) {
            Log::Warning("board: the moved tile '{}' has no view", info.ID);
            continue;
        }
        OnMoveUndone(*view);
        if (info.b_merged) {
            UndoMerge(mov, info, *view);
            continue;
        }
        LeaveCell(*view);
        AssignCell(*view, info.fromX, info.fromY);
        MoveBackLater(*view, info, false);
    }
}

// The merged tile shrinks while the two original ones reappear, and one of them slides back.
void TileBoard::UndoMerge(const MoveEvent& mov, const MoveEventInfo& info, TileView& merged) {
    LeaveCell(merged);
    d_tileViews.Remove(info.ID);
    ReturnAfter(merged, merged.DoMerged(false));

    const int guess = info.b_Freeze ? info.toLevel : info.toLevel - 1;
    const int fromLevel = info.fromLevel != 0 ? info.fromLevel : RestoredLevel(info.ID, guess);
    const int lastLevel = info.lastLevel != 0 ? info.lastLevel : RestoredLevel(info.toID, guess);
    TileView* mover = CreateTile(info.fromX, info.fromY, fromLevel, info.ID, -1, -1);
    TileView* standing = CreateTile(info.toX, info.toY, lastLevel, info.toID, -1, -1);
    if (!mover || !standing) return;
    const SceneObject* meeting = trans_tile(info.toX, info.toY);
    mover->Object().SetPosition(meeting->Position());
    for (TileView* view : {mover, standing}) {
        view->Object().SetActive(false);
        UpdateLogicalDepth_Moving(mov, *view, true);
    }
    OnMergeUndone(*standing);
    ShowLater(*standing);
    ShowLater(*mover);
    MoveBackLater(*mover, info, false);
}

void TileBoard::ShowLater(TileView& hidden) {
    Sequence()
        .SetId(&m_sequences)
        .SetTarget(this)
        .AppendInterval(f_spawnTime)
        .AppendCallback([view = Ref(&hidden), uses = hidden.i_uses] {
            if (view && view->i_uses == uses && view->b_inUse) view->Object().SetActive(true);
        });
}

// Its cell is already assigned. Does nothing if the tile has moved on meanwhile.
void TileBoard::MoveBackLater(TileView& away, const MoveEventInfo& info, bool isSwap) {
    const Cell home{away.x, away.y};
    const Cell now = home == Cell{info.fromX, info.fromY} ? Cell{info.toX, info.toY} : Cell{info.fromX, info.fromY};
    Sequence()
        .SetId(&m_sequences)
        .SetTarget(this)
        .AppendInterval(f_spawnTime)
        .AppendCallback([this, view = Ref(&away), uses = away.i_uses, home, now, isSwap] {
            if (!view || view->i_uses != uses || !view->b_inUse || Cell{view->x, view->y} != home) return;
            SceneObject *to = trans_tile(home.x, home.y), *from = trans_tile(now.x, now.y);
            if (isSwap)
                view->DoSwap(to, from, f_swpTime, false);  // played backwards, from its end
            else
                view->DoMove(to, from, f_movTime, false);
        });
}

void TileBoard::UndoRemoves(const RemoveEvent& event) {
    for (const RemoveEventInfo& info : std::views::reverse(event.l_removes)) {
        TileView* view = CreateTile(info.x, info.y, info.level, info.ID, -1, -1);
        if (!view) continue;
        view->UpdateLogicalDepth(BaseLogicalDepth(info.x, info.y));
        view->DoCreate(true, false);
    }
}

void TileBoard::UndoUpgrades(const UpgradeEvent& event) {
    for (const UpgradeEventInfo& info : std::views::reverse(event.l_upgrades)) {
        TileView* risen = d_tileViews.Find(info.ID);
        if (!risen) {
            Log::Warning("board: the upgraded tile '{}' has no view", info.ID);
            continue;
        }
        const int level = info.fromLevel != 0 ? info.fromLevel : RestoredLevel(info.ID, info.toLevel - 1);
        TileView* view = CreateTile(info.x, info.y, level, info.ID, -1, -1);
        ReturnTileToPool(*risen);
        if (!view) continue;
        view->UpdateLogicalDepth(BaseLogicalDepth(info.x, info.y) + 1);
        view->DoMerged(true);
    }
}

void TileBoard::UndoShuffle(const ShuffleEvent& event) {
    for (const MoveEventInfo& info : std::views::reverse(event.l_moves)) {
        TileView *first = d_tileViews.Find(info.ID), *second = d_tileViews.Find(info.toID);
        tileViews.Set(info.fromX, info.fromY, nullptr);
        tileViews.Set(info.toX, info.toY, nullptr);
        if (first) JumpTo(*first, info.fromX, info.fromY);
        if (second) JumpTo(*second, info.toX, info.toY);
    }
    UpdateLogicalDepth_Static_All();
}

void TileBoard::UndoSwaps(const SwapEvent& event) {
    for (const MoveEventInfo& info : std::views::reverse(event.l_swaps)) {
        TileView *a = d_tileViews.Find(info.ID), *b = d_tileViews.Find(info.toID);
        if (!a || !b) {
            Log::Warning("board: no views for the undone swap of '{}' and '{}'", info.ID, info.toID);
            continue;
        }
        SwapPlaces(*a, *b, info, true);
        MoveBackLater(*a, info, true);
        MoveBackLater(*b, info, true);
    }
}
