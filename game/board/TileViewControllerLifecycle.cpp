#include "engine/base/Enums.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/sound/AudioSet.h"

#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"
#include "game/ui/WidgetUtils.h"

// Building and showing the board for a game. Called by ViewController.

namespace {
constexpr const char* LEAVE_ANIMATION = "Leave";
}

// --- building

// Returns false and shows an empty board for unsupported sizes, which a damaged save could contain.
bool TileViewController::SetSize(const TileMap& tileMap) {
    const int side = tileMap.size_x;
    const bool isSquare = side == tileMap.size_y && static_cast<int>(tileMap.ll_tiles.size()) == side &&
                          std::ranges::all_of(tileMap.ll_tiles, [side](const std::vector<Tile>& column) {
                              return static_cast<int>(column.size()) == side;
                          });
    const bool canShow = isSquare && side >= 4 && side <= MAX_MATRIX && trans_tile(side - 1, side - 1);
    size_x = size_y = canShow ? side : 0;
    return Ensure(canShow, "board: a board of {} by {} can't be shown", tileMap.size_x, tileMap.size_y);
}

void TileViewController::Rebuild() {
    StopAllSequences();
    StopAllRoutines();
    RemoveAllTiles();
    InitStaticTiles();
}

void TileViewController::Init(bool _mp) {
    b_mp = _mp;
    SetSize(Session()->gc_tileMap.self_tileMap);
    Rebuild();
    UpdateLogicalDepth_Static_All();
    ResetGameOver();
}

// The session has restored a saved board and reports its tiles.
void TileViewController::InitFromProgress(const Progress&) {
    b_mp = false;
    const TileMap& map = Session()->gc_tileMap.self_tileMap;
    const bool canShow = SetSize(map);
    Rebuild();
    ResetGameOver();
    if (!canShow) return;
    for (const std::vector<Tile>& column : map.ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.b_empty()) continue;
            TileView* view = CreateTile(tile.x, tile.y, tile.level, tile.ID, tile.bID, tile.belong);
            if (view) obstacles.AddObstacle(*view);
        }
    }
    UpdateLogicalDepth_Static_All();
}

void TileViewController::InitFromPlayer() { InitFromPlayer(Session()->gc_tileMap.self_tileMap.ll_tiles); }

void TileViewController::InitFromPlayer(const std::vector<std::vector<Tile>>& tiles) {
    b_mp = Session()->IsMultiplayer();
    SetSize(Session()->gc_tileMap.self_tileMap);
    Rebuild();
    for (int x = 0; x < std::min(size_x, static_cast<int>(tiles.size())); ++x) {
        const std::vector<Tile>& column = tiles[static_cast<size_t>(x)];
        for (int y = 0; y < std::min(size_y, static_cast<int>(column.size())); ++y) {
            const Tile& tile = column[static_cast<size_t>(y)];
            if (!tile.b_empty()) CreateTile(x, y, tile.level, tile.ID, tile.bID, tile.belong);
        }
    }
    UpdateLogicalDepth_Static_All();
}

// Creates the empty cells and their tappable areas, for each game.
void TileViewController::InitStaticTiles() {
    ReturnAllToPool();
    d_tileViews.Clear();
    tileViews.Clear();
    RemoveCells();
    selection.ResetSelectors(size_x);
    const ResourceController* pictures = ResourceController::Instance;
    const Sprite* picture = pictures ? pictures->GetTileBaseSprite(ThemeController::GetTheme()) : nullptr;
    for (int x = 0; x < size_x; ++x) {
        for (int y = 0; y < size_y; ++y) CreateCell(x, y, picture);
    }
    UpdateMapSize();
}

// Creates an empty cell, its obstacle and its tappable area.
void TileViewController::CreateCell(int x, int y, const Sprite* picture) {
    constexpr int SELECTOR_FRONT = 8;  // above the tile of its cell, below those in front
    AddCell(x, y, picture);
    TileView* cell = tileViews_base.Get(x, y);
    if (!cell) return;
    const GameController* session = Session();
    const auto property =
        session && session->IsLevelMode() ? session->GetTileProperty(LevelConfigData::SIDE * x + y) : nullptr;
    if (property && property->type == TileProperty::TILE_TYPE::UNFILLED) obstacles.AddPond(*cell, property->level);

    selection.AddSelector(x, y, *trans_tile(x, y), BaseLogicalDepth(x, y) + SELECTOR_FRONT);
}

// --- the obstacles of a stage

// Input is blocked until all of them are visible.
Routine TileViewController::PlayLevelTileAnimation() {
    GameController& session = *Session();
    session.TileAnimationProcessing = true;
    obstacles.HideAll();
    OnStageOpening();
    co_await obstacles.Open();
    EndStageOpening();
}

void TileViewController::EndStageOpening() {
    obstacles.HideLevels();
    if (!Session()) return;
    Session()->TileAnimationProcessing = false;
    Session()->tileAnimationState = 1;
    OnStageOpened();
}

void TileViewController::ShowKnownStage() {
    if (anim) anim->Finish("Start", true);
    for (const TileViewsById::Entry& tile : d_tileViews) {
        if (tile.m_view) tile.m_view->DoCreate(true, /*immediate=*/true);
    }
    obstacles.ShowAll();
    StopRoutine("PlayLevelTileAnimation");
    StartRoutine(HighlightObstacles(), "PlayLevelTileAnimation");
}

Routine TileViewController::HighlightObstacles() {
    constexpr double ARRIVAL_SECONDS = 0.5;  // the board grows out of the card
    co_await Seconds{ARRIVAL_SECONDS};
    co_await obstacles.HighlightAll();
    EndStageOpening();
}

void TileViewController::DestroyLevelObjPool() {
    StopRoutine("PlayLevelTileAnimation");
    obstacles.Clear();
}

// --- showing

void TileViewController::SetShadow(int /*side*/) {
    const ResourceController* pictures = ResourceController::Instance;
    const Sprite* shadow = pictures ? pictures->GetMapShadow(ThemeController::GetTheme()) : nullptr;
    if (!shadow || !tex_shadow || b_hasMat) return;
    tex_shadow->SetSprite(shadow);
}

void TileViewController::Show(bool on) {
    Timelines::Kill(LEAVE_ANIMATION);
    b_isCleared = false;
    if (anim && on) anim->Reset(LEAVE_ANIMATION, false);  // stays invisible after fading out
    if (go_parent) go_parent->SetActive(on);
    if (go_shadow) go_shadow->SetActive(on);
}

// Replaces the callback of an earlier call; the fade continues from its current state.
void TileViewController::Leave(std::function<void()> onGone) {
    const bool isSeen = anim && go_parent && go_parent->IsActiveInHierarchy();
    Timelines::Kill(LEAVE_ANIMATION);
    const auto end = [this, next = std::move(onGone)] {
        DeActive();
        if (next) next();
    };
    if (!isSeen) return end();
    const float seconds = anim->Play(LEAVE_ANIMATION, true, false);
    Sequence().SetId(LEAVE_ANIMATION).SetTarget(this).AppendInterval(seconds).AppendCallback(end);
}

// From the back to the front. A second call has no effect.
void TileViewController::ClearTown(std::function<void()> onEmpty) {
    constexpr double TILE_INTERVAL = 0.03;  // seconds
    if (!go_parent || !go_parent->IsActiveInHierarchy()) return onEmpty();
    if (std::exchange(b_isCleared, true)) return;
    double last = 0;
    for (const TileViewsById::Entry& entry : d_tileViews) {
        const Ref<TileView> view = entry.m_view;
        if (!view) continue;
        Timelines::Kill(view.Get());  // it may still celebrate
        if (view->anim && view->anim->Contains("Upgraded")) view->anim->Finish("Upgraded", true);
        const double start = TILE_INTERVAL * (size_x + size_y - 2 - view->x - view->y);
        Sequence().SetId(LEAVE_ANIMATION).SetTarget(view.Get()).AppendInterval(start).AppendCallback([view] {
            if (view) view->DoCreate(false, false);
        });
        if (view->anim) last = std::max(last, start + static_cast<double>(view->anim->Duration("Destroy")));
    }
    Sequence().SetId(LEAVE_ANIMATION).SetTarget(this).AppendInterval(last).AppendCallback(std::move(onEmpty));
}

void TileViewController::RestartView() {
    if (ViewController::Instance) ViewController::Instance->RestartView();
}

// --- opening and closing effects

void TileViewController::PlayStartAnimation(bool _mp) {
    if (!anim) return;
    const float seconds = anim->Play("Start");
    if (_mp) {
        const float start = anim->Play("Start_MP");
        Sequence().SetTarget(this).AppendInterval(start + 0.3f).AppendCallback([this] {
            if (size_x != 5) return;
            AudioSet::playSFX("mp_5x5");
            PlayBlink5x5();
        });
    }
    KeepFullRate(seconds + 1);
}

// The cells that a 4 × 4 board doesn't have.
void TileViewController::PlayBlink5x5() {
    constexpr int LAST_INDEX = 4;
    for (int x = 0; x <= LAST_INDEX; ++x) {
        for (int y = 0; y <= LAST_INDEX; ++y) {
            if (x != LAST_INDEX && y != LAST_INDEX) continue;
            for (TileView* view : {tileViews_base.Get(x, y), tileViews.Get(x, y)}) {
                if (view && view->anim) view->anim->Play("Blink");
            }
        }
    }
}

// A stone is heard, because it lands between the player's own moves.
void TileViewController::OnPlaced(TileView& view) {
    obstacles.AddObstacle(view);
    if (GameUtils::GetTileType(view.i_lvl) == TileType::Stone) AudioSet::playSFX("appear_block");
}

void TileViewController::HandleDidNotMove(MoveDirection _dir) {
    if (!DebugSettings::Instance().b_shakeWhenWrong) return;
    constexpr EnumTable<MoveDirection, const char*> SHAKE_ANIMATIONS{"ShakeT", "ShakeB", "ShakeL", "ShakeR"};
    if (anim) anim->Play(SHAKE_ANIMATIONS[_dir]);
    AudioSet::playSFX("move_blocked");
    KeepFullRate(1);
}
