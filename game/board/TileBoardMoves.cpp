#include "game/board/TileBoard.h"

#include "engine/base/Clock.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/player/GameUtils.h"
#include "game/records/Chars.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

// The animation of a swipe: sliding, merging and new tiles.

namespace {

constexpr float REST_SECONDS = 1;  // seconds after the merges until the board counts as resting
constexpr Vec3 OUT_OF_SIGHT{10000, 10000, 10000};

}  // namespace

TileBoard::MoveSlot::MoveSlot() {
    constexpr size_t VIEW_CAPACITY = 40;  // enough for a full board
    lvlingInfos.reserve(VIEW_CAPACITY);
    for (auto* views : {&removingViews, &removingViewsBySkill, &destroyingViews, &destroyingViewsBySkill}) {
        views->reserve(VIEW_CAPACITY);
    }
    for (auto* views : {&newViews_merged, &newViews_created, &newViews_createdBySkill, &newViews_created_immediate}) {
        views->reserve(VIEW_CAPACITY);
    }
}

void TileBoard::MoveSlot::Clear() {
    f_secondsLeft = 0;
    b_new = false;
    lvlingInfos.clear();
    for (auto* views : {&removingViews, &removingViewsBySkill, &destroyingViews, &destroyingViewsBySkill}) {
        views->clear();
    }
    for (auto* views : {&newViews_merged, &newViews_created, &newViews_createdBySkill, &newViews_created_immediate}) {
        views->clear();
    }
}

// --- immediately

void TileBoard::HandleMoveEvent(const MoveEvent& ev) {
    if (b_swapping) return;
    UpdateLogicalDepth_Moving_All(ev);
    MoveSlot& slot = TakeSlot();
    slot.b_new = ev.b_new;
    OnMoveBegins();

    for (const MoveEventInfo& info : ev.l_moves) {
        if (MoveView(ev, info, slot)) continue;
        // Happens only in matches: rebuild the board as the rules have it.
        Log::Warning("board: a move names '{}' or '{}', which has no view; frame {}\n{}", info.ID, info.toID,
                     Clock::FrameCount(), LogIDs());
        return InitFromPlayer();
    }
    AddNewTiles(ev, slot);
    ReleaseRemovedTiles(ev, slot);
    slot.lvlingInfos.assign(ev.l_levels.begin(), ev.l_levels.end());
    for (const LevelEventInfo& info : ev.l_levels) {  // shown when the tiles have met
        if (TileView* view = d_tileViews.Find(info.ID)) view->i_lvl = info.toLevel;
    }
    slot.f_secondsLeft = f_movTime;
    KeepFullRate(f_movTime + REST_SECONDS);
}

TileBoard::MoveSlot& TileBoard::TakeSlot() {
    MoveSlot& slot = _l_mov[_pool_index];
    _pool_index = (_pool_index + 1) % _l_mov.size();
    if (slot.f_secondsLeft > 0) Settle(slot);  // all slots are in use: finish the oldest move now
    slot.Clear();
    return slot;
}

// Returns false if the views no longer match the rules.
bool TileBoard::MoveView(const MoveEvent& ev, const MoveEventInfo& info, MoveSlot& slot) {
    TileView* mover = d_tileViews.Find(info.ID);
    if (!mover) return !RebuildsOnMismatch();
    if (!info.b_merged) return Slide(info, *mover), true;
    TileView* standing = d_tileViews.Find(info.toID);
    if (!standing) return !RebuildsOnMismatch();
    Merge(ev, info, *mover, *standing, slot);
    return true;
}

void TileBoard::Slide(const MoveEventInfo& info, TileView& view) {
    view.DoMove(trans_tile(info.fromX, info.fromY), trans_tile(info.toX, info.toY), f_movTime, true);
    LeaveCell(view);
    AssignCell(view, info.toX, info.toY);
}

void TileBoard::Merge(const MoveEvent& ev, const MoveEventInfo& info, TileView& mover, TileView& standing,
                      MoveSlot& slot) {
    LeaveCell(mover);
    mover.x = info.toX;
    mover.y = info.toY;
    LeaveCell(standing);
    d_tileViews.Remove(info.ID);
    d_tileViews.Remove(info.toID);

    if (IsConsumed(info.toLevel)) {
        slot.destroyingViewsBySkill.push_back(standing);
        OnMergeBegins(standing, info.toLevel, nullptr);
    } else {
        slot.destroyingViews.push_back(standing);
        // The merged tile keeps the id of the moving one. Its new view stays hidden until both have met.
        TileView* merged = CreateTile(info.toX, info.toY, info.toLevel, info.ID, -1, -1);
        OnMergeBegins(standing, info.toLevel, merged);
        if (merged) {
            merged->Object().SetPosition(OUT_OF_SIGHT);
            merged->Object().SetLocalScale(1);
            UpdateLogicalDepth_Moving(ev, *merged, true);
            slot.newViews_merged.push_back(merged);
        }
    }
    mover.DoMove(trans_tile(info.fromX, info.fromY), trans_tile(info.toX, info.toY), f_movTime, true);
    Release(mover);
    Release(standing);
    slot.destroyingViews.push_back(mover);
}

// In a match one level becomes stones for the other players, except for one character.
bool TileBoard::IsConsumed(int level) const {
    const GameController* session = Session();
    if (!session || session->m_mode != GameMode::Survival) return false;
    if (level != DebugSettings::Instance().i_surv_building2stone_lvl) return false;
    const PlayerState* player = session->gc_multiplayer->GetPlayerByID(Owner());
    return !player || player->s_cID != Chars::ysolde;
}

void TileBoard::AddNewTiles(const MoveEvent& ev, MoveSlot& slot) {
    for (const CreateEventInfo& info : ev.l_creates) {
        TileView* view = CreateTile(info.x, info.y, info.level, info.ID, info.bID, info.belong);
        if (!view) continue;
        view->Object().SetActive(false);
        view->UpdateLogicalDepth(BaseLogicalDepth(ev.direction, info.x, info.y) + 1);
        (info.type == CreateType::Skill  ? slot.newViews_createdBySkill
         : info.type == CreateType::Pass ? slot.newViews_created_immediate
                                         : slot.newViews_created)
            .push_back(view);
    }
}

void TileBoard::ReleaseRemovedTiles(const MoveEvent& ev, MoveSlot& slot) {
    const GameController* session = Session();
    const bool isSurvival = session && session->m_mode == GameMode::Survival;
    for (const RemoveEventInfo& info : ev.l_removes) {
        if (isSurvival && info.type == RemoveType::Consume) continue;  // shown by its merge
        TileView* view = d_tileViews.Find(info.ID);
        if (!view) continue;
        d_tileViews.Remove(info.ID);
        LeaveCell(*view);
        Release(*view);
        (info.type == RemoveType::Skill ? slot.removingViewsBySkill : slot.removingViews).push_back(*view);
    }
}

// --- after 0.15 seconds, when the tiles have met

// Oldest first. The tolerance makes nine frames of 1/60 s count as 0.15 s.
void TileBoard::UpdateMoves() {
    constexpr float TOLERANCE_SECONDS = 1e-4f;
    const size_t oldest = _pool_index;
    for (size_t i = 0; i < _l_mov.size(); ++i) {
        MoveSlot& slot = _l_mov[(oldest + i) % _l_mov.size()];
        if (slot.f_secondsLeft <= 0) continue;
        slot.f_secondsLeft -= Clock::FrameTime();
        if (slot.f_secondsLeft <= TOLERANCE_SECONDS) Settle(slot);
    }
}

void TileBoard::Settle(MoveSlot& slot) {
    slot.f_secondsLeft = 0;
    UpdateLogicalDepth_Static_All();
    for (const ReleasedView& tile : slot.destroyingViews) {
        if (tile.IsFree()) ReturnTileToPool(*tile.m_view);
    }
    const bool stoneReduced = ShowRemoved(slot);
    ShowMerged(slot);
    OnMoveSettled(slot, stoneReduced);

    const auto appear = [this](const std::vector<TileView*>& views, auto play) {
        for (TileView* view : views) {
            if (d_tileViews.Find(view->ID) != view) continue;
            view->Object().SetActive(true);
            play(*view);
        }
    };
    appear(slot.newViews_created, [](TileView& view) { view.DoCreate(true, false); });
    appear(slot.newViews_created_immediate, [](TileView& view) { view.DoCreate(true, true); });
    appear(slot.newViews_createdBySkill, [](TileView& view) { view.DoCreateBySkill(); });
}

// Returns true if a stone lost strength.
bool TileBoard::ShowRemoved(MoveSlot& slot) {
    bool stoneReduced = false;
    for (const ReleasedView& tile : slot.removingViews) {
        if (!tile.IsFree()) continue;
        TileView& view = *tile.m_view;
        if (GameUtils::GetTileType(view.i_lvl) == TileType::Stone) {
            stoneReduced = true;
            OnStoneReduced(trans_tile(view.x, view.y), -view.i_lvl);
        }
        ReturnAfter(view, view.DoCreate(false, false));
    }
    for (const ReleasedView& tile : slot.removingViewsBySkill) {
        if (tile.IsFree()) ReturnAfter(*tile.m_view, tile.m_view->DoDestroyBySkill());
    }
    for (const ReleasedView& tile : slot.destroyingViewsBySkill) {
        if (!tile.IsFree()) continue;
        OnRemovedBySkill(*tile.m_view);
        ReturnAfter(*tile.m_view, tile.m_view->DoDestroyBySkill());
    }
    for (const LevelEventInfo& info : slot.lvlingInfos) {
        TileView* view = d_tileViews.Find(info.ID);
        if (!view) continue;
        view->UpdateStoneLevel(info.toLevel);
        if (GameUtils::GetTileType(info.level) != TileType::Stone || info.toLevel <= info.level) continue;
        stoneReduced = true;
        OnStoneReduced(&view->Object(), info.toLevel - info.level);
    }
    return stoneReduced;
}

void TileBoard::ShowMerged(MoveSlot& slot) {
    for (TileView* view : slot.newViews_merged) {
        if (d_tileViews.Find(view->ID) != view) continue;  // already used by the next move or a tool
        view->Object().SetActive(true);
        view->Object().SetLocalPosition({});
        view->DoMerged(true);
    }
}

// --- a quarter turn

void TileBoard::HandleRotateEvent(bool _AC) {
    tileViews.Clear();
    for (const TileViewsById::Entry& entry : d_tileViews) {
        TileView* view = entry.m_view;
        if (!view) continue;
        view->DoClockwise(f_rotTime, _AC);
        AssignCell(*view, view->x, view->y);
    }
}
