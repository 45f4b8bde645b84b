#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/sound/AudioSet.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "game/core/GameController.h"
#include "game/data/GameUtils.h"
#include "game/data/tuning/DebugSettings.h"
#include "game/data/tuning/GameSettings.h"
#include "game/multiplayer/net/GC_Multiplayer.h"
#include "game/records/Chars.h"
#include "game/shell/Callback.h"

// A swipe: what slides, what meets, what appears.

namespace {

constexpr std::array<const char*, 4> _moveSFX{"move0", "move1", "move2", "move3"};
constexpr std::array<const char*, 4> _mergeSFX{"merge0", "merge1", "merge2", "merge3"};
constexpr float REST_SECONDS = 1;  // from the merges until the board counts as resting
constexpr Vec3 OUT_OF_SIGHT{10000, 10000, 10000};

const char* AnyOf(const std::array<const char*, 4>& sounds) {
    return sounds[static_cast<size_t>(Random::Effects().Int(0, 4))];
}

bool Holds(const std::vector<TileView*>& views, const TileView* view) {
    return std::ranges::find(views, view) != views.end();
}

bool PaysGems(int level) {
    const GameSettings& settings = GameSettings::Instance();
    const auto index = static_cast<size_t>(std::min(settings.i_levels, level));
    return level > 0 && index < settings.l_coins.size() && settings.l_coins[index] > 0;
}

}  // namespace

TileViewController::MoveSlot::MoveSlot() {
    constexpr size_t ROOM = 40;  // a full board
    lvlingInfos.reserve(ROOM);
    for (auto* views : {&removingViews, &removingViewsBySkill, &destroyingViews, &destroyingViewsBySkill,
                        &newViews_merged, &newViews_created, &newViews_createdBySkill, &newViews_created_immediate}) {
        views->reserve(ROOM);
    }
}

void TileViewController::MoveSlot::Clear() {
    b_isWaiting = b_new = false;
    lvlingInfos.clear();
    for (auto* views : {&removingViews, &removingViewsBySkill, &destroyingViews, &destroyingViewsBySkill,
                        &newViews_merged, &newViews_created, &newViews_createdBySkill, &newViews_created_immediate}) {
        views->clear();
    }
}

// --- at once

void TileViewController::HandleMoveEvent(const MoveEvent& ev) {
    if (InputController::Instance) InputController::Instance->OpenTimer();  // the player is awake
    if (ev.b_rotate) return HandleRotateEvent(!ev.b_rotateClockwise);
    UpdateLogicalDepth_Moving_All(ev);
    int index = 0;
    MoveSlot& slot = TakeSlot(index);
    slot.b_new = ev.b_new;
    TickBombs();
    AudioSet::playSFX(AnyOf(_moveSFX));

    for (const MoveEventInfo& info : ev.l_moves) {
        if (MoveView(ev, info, slot)) continue;
        // Only matches can get here: the board that the others see is taken over as it is.
        Log::Warning("HandleMoveEvent-->>ID not found: {} or {},LogIDs:{},frameCount:{}", info.ID, info.toID, LogIDs(),
                     Clock::FrameCount());
        return InitFromPlayer();
    }
    AddNewTiles(ev, slot);
    TakeRemovedTiles(ev, slot);
    slot.lvlingInfos.assign(ev.l_levels.begin(), ev.l_levels.end());

    const int activeID = BeginActivity();
    slot.b_isWaiting = true;
    __handle_mov_1_schedule(f_movTime, index);
    __handle_mov_2_schedule(f_movTime + REST_SECONDS, activeID);
}

TileViewController::MoveSlot& TileViewController::TakeSlot(int& index) {
    index = _pool_index;
    _pool_index = (_pool_index + 1) % static_cast<int>(_l_mov.size());
    MoveSlot& slot = _l_mov[static_cast<size_t>(index)];
    if (slot.b_isWaiting) {  // five moves within one slide: the oldest ends now
        for (MovCleanUp& countdown : l_mov_cleanup_pool) {
            if (countdown._timer > 0 && countdown._i == index) countdown._timer = 0;
        }
        __handle_mov_1(index);
    }
    slot.Clear();
    return slot;
}

void TileViewController::TickBombs() {
    for (int x = 0; x < size_x; ++x) {
        for (int y = 0; y < size_y; ++y) {
            const TileView* view = tileViews.Get(x, y);
            if (view && view->i_lvl == Tile::LEVEL_BOMB) OnBombReduce(&view->Object());
        }
    }
}

// False: the board does not match the rules any more.
bool TileViewController::MoveView(const MoveEvent& ev, const MoveEventInfo& info, MoveSlot& slot) {
    TileView* mover = d_tileViews.Find(info.ID);
    if (!mover) return !b_mp;
    if (!info.b_merged) return Slide(info, *mover), true;
    TileView* standing = d_tileViews.Find(info.toID);
    if (!standing) return !b_mp;
    Merge(ev, info, *mover, *standing, slot);
    return true;
}

void TileViewController::Slide(const MoveEventInfo& info, TileView& view) {
    view.DoMove(trans_tile(info.fromX, info.fromY), trans_tile(info.toX, info.toY), f_movTime, true);
    LeaveCell(view);
    Put(view, info.toX, info.toY);
}

void TileViewController::Merge(const MoveEvent& ev, const MoveEventInfo& info, TileView& mover, TileView& standing,
                               MoveSlot& slot) {
    LeaveCell(mover);
    mover.x = info.toX;
    mover.y = info.toY;
    LeaveCell(standing);
    d_tileViews.Remove(info.ID);
    d_tileViews.Remove(info.toID);

    if (IsOverLevel(info.toLevel)) {
        slot.destroyingViewsBySkill.push_back(&standing);
    } else {
        slot.destroyingViews.push_back(&standing);
        obstacles.BreakIce(standing, true);
        // The merged tile keeps the mover's id; it waits out of sight until the two have met.
        if (TileView* merged = CreateTile(info.toX, info.toY, info.toLevel, info.ID, -1, -1)) {
            const Tile& tile = GameController::Instance->gc_tileMap.self_tileMap.GetTile(info.toX, info.toY);
            if (tile.Freeze()) obstacles.AttachIce(*merged, tile.tileProperty->count, false);
            merged->Object().SetPosition(OUT_OF_SIGHT);
            merged->Object().SetLocalScale(1);
            UpdateLogicalDepth_Moving(ev, *merged, true);
            slot.newViews_merged.push_back(merged);
        }
    }
    mover.DoMove(trans_tile(info.fromX, info.fromY), trans_tile(info.toX, info.toY), f_movTime, true);
    GiveUp(mover);
    GiveUp(standing);
    slot.destroyingViews.push_back(&mover);
}

// In a match high merges become stones for the others, but for one character.
bool TileViewController::IsOverLevel(int level) const {
    const GameController* session = GameController::Instance;
    if (!session || session->m_mode != GameMode::Survival) return false;
    if (level < DebugSettings::Instance().i_surv_building2stone_lvl) return false;
    const PlayerState* self = session->gc_multiplayer->selfPlayer();
    if (!self || self->s_cID != Chars::ysolde) return true;
    AudioSet::playSFX("mp_overlevel6");
    return false;
}

void TileViewController::AddNewTiles(const MoveEvent& ev, MoveSlot& slot) {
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

void TileViewController::TakeRemovedTiles(const MoveEvent& ev, MoveSlot& slot) {
    const GameController* session = GameController::Instance;
    const bool isSurvival = session && session->m_mode == GameMode::Survival;
    for (const RemoveEventInfo& info : ev.l_removes) {
        if (isSurvival && info.level >= DebugSettings::Instance().i_surv_building2stone_lvl) continue;
        TileView* view = d_tileViews.Find(info.ID);
        if (!view || Holds(slot.destroyingViews, view) || Holds(slot.destroyingViewsBySkill, view)) continue;
        d_tileViews.Remove(info.ID);
        LeaveCell(*view);
        GiveUp(*view);
        (info.type == RemoveType::Skill ? slot.removingViewsBySkill : slot.removingViews).push_back(view);
    }
}

// --- the countdowns

namespace {

template <class Countdowns>
void Schedule(Countdowns& countdowns, float delay, int number) {
    const auto free = std::ranges::find_if(countdowns, [](const auto& countdown) { return countdown._timer <= 0; });
    if (free != countdowns.end())
        *free = {number, delay};
    else
        countdowns.push_back({number, delay});
}

}  // namespace

void TileViewController::__handle_mov_1_schedule(float delay, int slot) { Schedule(l_mov_cleanup_pool, delay, slot); }
void TileViewController::__handle_mov_2_schedule(float delay, int activeID) {
    Schedule(l_mov_cleanup_anim, delay, activeID);
}

void TileViewController::UpdateMovCleanupSchedule() {
    // By index: a listener of the first stage may begin the next game or move.
    for (size_t i = 0; i < l_mov_cleanup_pool.size(); ++i) {
        if (l_mov_cleanup_pool[i].HasEnded()) __handle_mov_1(l_mov_cleanup_pool[i]._i);
    }
    for (size_t i = 0; i < l_mov_cleanup_anim.size(); ++i) {
        if (l_mov_cleanup_anim[i].HasEnded()) __handle_mov_2(l_mov_cleanup_anim[i]._i);
    }
}

// In this frame. Nine frames of a sixtieth are 0.15 seconds, but for rounding.
bool TileViewController::MovCleanUp::HasEnded() {
    constexpr float ROUNDING = 1e-4f;
    if (_timer <= 0) return false;
    _timer -= Clock::FrameTime();
    if (_timer > ROUNDING) return false;
    _timer = 0;
    return true;
}

// --- 0.15 seconds later: the tiles have met

void TileViewController::__handle_mov_1(int index) {
    MoveSlot& slot = _l_mov[static_cast<size_t>(index)];
    slot.b_isWaiting = false;
    UpdateLogicalDepth_Static_All();
    for (TileView* view : slot.destroyingViews) {
        if (!view->b_inUse) ReturnTileToPool(*view);
    }
    const bool stoneReduced = ShowLeaving(slot);
    ShowMerged(slot, stoneReduced);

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

// True when a stone lost strength.
bool TileViewController::ShowLeaving(MoveSlot& slot) {
    bool stoneReduced = false;
    for (TileView* view : slot.removingViews) {
        if (GameUtils::GetTileType(view->i_lvl) == TileType::Stone) {
            stoneReduced = true;
            OnStoneReduce(trans_tile(view->x, view->y), -view->i_lvl);
        }
        if (!view->b_inUse) ReturnAfter(*view, view->DoCreate(false, false));
    }
    for (TileView* view : slot.removingViewsBySkill) {
        if (!view->b_inUse) ReturnAfter(*view, view->DoDestroyBySkill());
    }
    for (TileView* view : slot.destroyingViewsBySkill) {
        Tarvik::Utils::Callback(OnTileRemovedForSkill, &view->Object());
        if (!view->b_inUse) ReturnAfter(*view, view->DoDestroyBySkill());
    }
    for (const LevelEventInfo& info : slot.lvlingInfos) {
        TileView* view = d_tileViews.Find(info.ID);
        if (!view) continue;
        view->UpdateStoneLevel(info.toLevel);
        if (GameUtils::GetTileType(info.level) != TileType::Stone || info.toLevel <= info.level) continue;
        stoneReduced = true;
        OnStoneReduce(&view->Object(), info.toLevel - info.level);
    }
    return stoneReduced;
}

void TileViewController::ShowMerged(MoveSlot& slot, bool stoneReduced) {
    if (slot.newViews_merged.empty()) return;
    bool paysGems = false, hasDiamond = false;
    // By index, as a listener may clear the list: a merge can end the game.
    for (size_t i = 0; i < slot.newViews_merged.size(); ++i) {
        TileView& view = *slot.newViews_merged[i];
        paysGems = paysGems || PaysGems(view.i_lvl);
        hasDiamond = hasDiamond || view.i_lvl == Tile::LEVEL_DIAMOND;
        if (d_tileViews.Find(view.ID) == &view) {  // else the next move or a tool has taken it already
            view.Object().SetActive(true);
            view.Object().SetLocalPosition({});
            view.DoMerged(true);
        }
        OnMerge(&view.Object(), view.i_lvl, stoneReduced);
    }
    OnAnyMerge(paysGems);
    if (slot.b_new) AudioSet::playSFX("new");
    AudioSet::playSFX(hasDiamond ? "mp_diamond" : AnyOf(_mergeSFX));
}

// --- a second later: the board rests

void TileViewController::__handle_mov_2(int activeID) { EndActivity(activeID); }

// --- a quarter turn

void TileViewController::HandleRotateEvent(bool _AC) {
    tileViews.Clear();
    for (const TileViewsById::Entry& entry : d_tileViews) {
        TileView* view = entry.m_view;
        if (!view) continue;
        view->DoClockwise(f_rotTime, _AC);
        Put(*view, view->x, view->y);
    }
}
