#include "game/board/TileViewController.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/board/InputController.h"
#include "game/core/GameController.h"
#include "game/data/GameUtils.h"
#include "game/data/tuning/DebugSettings.h"
#include "game/data/tuning/GameSettings.h"
#include "game/shell/ResourceController.h"
#include "game/themes/model/ThemeController.h"

REGISTER_COMPONENT(TileViewController);

void TileViewController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(i_startingDepth);
    binder.Field("cells", go_cells);
    FIELD(go_parent);
    FIELD(go_shadow);
    FIELD(tex_shadow);
    FIELD(anim);
    FIELD(pool_buildings);
    FIELD(pool_stones);
    FIELD(pool_diamonds);
    FIELD(pool_bombs);
    FIELD(template_tile_base);
    selection.Bind(binder);
    lights.Bind(binder);

    FIELD(b_showLevel, {.readOnly = true});
    FIELD(l_activeAnimations, {.readOnly = true});
    binder.Method("ShowLevel", this, &TileViewController::ShowLevel);
    binder.Method("PlayBlink5x5", this, &TileViewController::PlayBlink5x5);
    binder.Method("LogIDs", this, &TileViewController::LogIDs);
    binder.Method("d_debug", this, &TileViewController::d_debug);
    binder.Method("d_rotate", this, &TileViewController::d_rotate);
    binder.Method("d_init", this, &TileViewController::InitStaticTiles);
    binder.Method("d_rm", this, &TileViewController::RemoveAllTiles);
    binder.Method("d_d", this, &TileViewController::d_d);
}

// --- life

void TileViewController::OnCreate() {
    if (go_parent) go_parent->SetActive(false);
    if (go_cells) {
        for (SceneObject* anchor : go_cells->Children()) trans_tiles.push_back(anchor);
    }
    lights.OnCreate();
    FillPools();
}

void TileViewController::OnEnable() {
    BoardView::OnEnable();
    Listen(GameController::OnMove, &TileViewController::HandleMoveEvent);
    Listen(GameController::OnRemove, &TileViewController::HandleRemoveEvent);
    Listen(GameController::OnUpgrade, &TileViewController::HandleUpgradeEvent);
    Listen(GameController::OnSwap, &TileViewController::HandleSwapEvent);
    Listen(GameController::OnCreate, &TileViewController::HandleCreateEvent);
    Listen(GameController::OnShuffle, &TileViewController::HandleShuffleEvent);
    Listen(GameController::OnShuffleInOrder, &TileViewController::HandleShuffleInOrderEvent);
    GameController::OnOpenSelection.Add(&selection, &BoardSelection::OpenSelection);
    InputController::OnCellSelected.Add(&selection, &BoardSelection::Selected);
    InputController::OnCellSelected_Movement.Add(&selection, &BoardSelection::Selected_Movement);
    Listen(GameController::OnDidNotMove, &TileViewController::HandleDidNotMove);
    Listen(GameController::OnGameOver, &TileViewController::HideLevels);
    if (GameController* session = Session()) session->gc_tileMap.SetHost(this);
}

void TileViewController::OnDisable() {
    GameController::OnOpenSelection.Remove(&selection);
    InputController::OnCellSelected.Remove(&selection);
    InputController::OnCellSelected_Movement.Remove(&selection);
    GameController* session = Session();
    if (session && session->gc_tileMap.m_host == this) session->gc_tileMap.SetHost(nullptr);
}

void TileViewController::OnFirstFrame() { InitPools(); }

void TileViewController::FillPools() {
    constexpr int BUILDINGS = 60, STONES = 40, DIAMONDS = 25, BOMBS = 25;  // 36 tiles and 18 merges at once
    pool_buildings.Fill(BUILDINGS);
    pool_stones.Fill(STONES);
    pool_diamonds.Fill(DIAMONDS);
    pool_bombs.Fill(BOMBS);
}

void TileViewController::InitPools() {
    for (TileViewPool* pool : {&pool_buildings, &pool_bombs, &pool_diamonds, &pool_stones}) pool->Init();
}

void TileViewController::OnFrame() {
    lights.Update(d_tileViews, b_gameover);
    selection.Update();
    UpdateMovCleanupSchedule();
}

// --- cells

// Six anchors a row where boards of side 6 are played, else five.
SceneObject* TileViewController::trans_tile(int x, int y) const {
    const int row = static_cast<int>(trans_tiles.size()) == MAX_MATRIX * MAX_MATRIX ? MAX_MATRIX : MAX_MATRIX - 1;
    const int index = x + row * y;
    const bool isThere = x >= 0 && y >= 0 && x < row && index < static_cast<int>(trans_tiles.size());
    return isThere ? trans_tiles[static_cast<size_t>(index)].Get() : nullptr;
}

SceneObject* TileViewController::GetTileViewObject(int x, int y) const {
    const TileView* view = tileViews_base.Get(x, y);
    return view ? &view->Object() : nullptr;
}

Vec3 TileViewController::TilePosition(int x, int y) {
    const SceneObject* object = GetTileViewObject(x, y);
    return object ? object->Position() : Vec3{};
}

std::string TileViewController::LogIDs() const {
    std::string text;
    for (int y = size_y - 1; y >= 0; --y) {
        for (int x = 0; x < size_x; ++x) {
            const TileView* view = tileViews.Get(x, y);
            text += view ? fmt::format("{}_{}", view->ID, view->i_lvl) : "n";
            text += x == size_x - 1 ? '\n' : ',';
        }
    }
    return text;
}

// --- books

void TileViewController::Put(TileView& view, int x, int y) {
    view.x = x;
    view.y = y;
    tileViews.Set(x, y, &view);
}

void TileViewController::LeaveCell(TileView& view) {
    if (tileViews.Get(view.x, view.y) == &view) tileViews.Set(view.x, view.y, nullptr);
}

void TileViewController::GiveUp(TileView& view) {
    view.b_inUse = false;
    view.f_lastUsed = static_cast<float>(Clock::GameTime());
}

void TileViewController::ReturnAfter(TileView& view, float seconds) {
    GiveUp(view);
    Sequence().SetId("tiles").SetTarget(this).AppendInterval(seconds).AppendCallback(
        [this, leaving = Ref(&view), uses = view.i_uses] {
            if (leaving && leaving->i_uses == uses && !leaving->b_inUse) ReturnTileToPool(*leaving);
        });
}

void TileViewController::JumpTo(TileView& view, int x, int y) {
    view.StopSliding();
    if (const SceneObject* anchor = trans_tile(x, y)) view.Object().SetPosition(anchor->Position());
    Put(view, x, y);
}

// What an undo or a shuffle could not match is put right here: the rules' board holds.
void TileViewController::MatchRules() {
    const GameController* session = Session();
    if (!session) return;
    const TileMap& board = session->gc_tileMap.self_tileMap;
    const TileInstances& tiles = session->gc_tileMap.d_self_tileInstances;
    std::vector<TileView*> strangers;
    for (const TileViewsById::Entry& entry : d_tileViews) {
        if (entry.m_view && !tiles.Contains(entry.s_id)) strangers.push_back(entry.m_view);
    }
    for (TileView* view : strangers) {
        LeaveCell(*view);
        d_tileViews.Remove(view->ID);
        ReturnTileToPool(*view);
    }
    for (const std::vector<Tile>& column : board.ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.b_empty() || d_tileViews.Find(tile.ID)) continue;
            Log::Warning("board: tile '{}' had no view", tile.ID);
            CreateTile(tile.x, tile.y, tile.level, tile.ID, tile.bID, tile.belong);
        }
    }
}

// --- busy

int TileViewController::BeginActivity() {
    Clock::SetTargetFrameRate(DebugSettings::Instance().i_fps_active);
    l_activeAnimations.push_back(i_activeID);
    return i_activeID++;
}

void TileViewController::EndActivity(int id) { std::erase(l_activeAnimations, id); }

void TileViewController::StayBusy(float seconds) {
    const int id = BeginActivity();
    Sequence().SetId("tiles").SetTarget(this).AppendInterval(seconds).AppendCallback([this, id] { EndActivity(id); });
}

void TileViewController::StopAllSequences() {
    l_activeAnimations.clear();
    Timelines::Kill("tiles");
    for (MovCleanUp& countdown : l_mov_cleanup_pool) countdown._timer = 0;
    for (MovCleanUp& countdown : l_mov_cleanup_anim) countdown._timer = 0;
    for (MoveSlot& slot : _l_mov) slot.Clear();
}

// --- pools

TileView* TileViewController::GetTileFromPool(int level) {
    const TileType type = GameUtils::GetTileType(level);
    if (type == TileType::Empty) return nullptr;
    TileViewPool& pool = type == TileType::Building  ? pool_buildings
                         : type == TileType::Stone   ? pool_stones
                         : type == TileType::Diamond ? pool_diamonds
                                                     : pool_bombs;
    TileView* taken = pool.Get();
    if (!taken) return nullptr;
    TileView& view = *taken;
    view.s_theme = ThemeController::GetTheme();
    view.Init();
    if (type == TileType::Stone) view.SetStoneLevel(level);
    const int levels = GameSettings::Instance().i_levels;
    if (type == TileType::Building && level > levels) view.SetAdditional(level - levels);

    const auto dress = [this](const Ref<SpriteRenderer>& part, const Sprite* picture) {
        if (!part) return;
        part->SetSprite(picture);
        part->SetSharedMaterial(b_mp ? mat_mp : mat_sp);
    };
    if (const ResourceController* pictures = ResourceController::Instance) {
        const int shown = std::min(level, levels);  // above the top level only stars are added
        const Sprite* cell = pictures->GetTileSprite(view.s_theme, shown);
        dress(view.spr_tile, cell);
        if (type == TileType::Building) {
            const Sprite* building = pictures->GetBuildingSprite(view.s_theme, shown);
            dress(view.spr_tile_white, cell);
            dress(view.spr_building, building);
            dress(view.spr_building_white, building);
            dress(view.spr_light, pictures->GetBuildingLightSprite(view.s_theme, shown));
        }
    }
    view.view_controller = this;
    return &view;
}

void TileViewController::ReturnTileToPool(TileView& view) {
    switch (GameUtils::GetTileType(view.i_lvl)) {
        case TileType::Building: return pool_buildings.Return(view);
        case TileType::Stone: return pool_stones.Return(view);
        case TileType::Diamond: return pool_diamonds.Return(view);
        case TileType::Bomb: return pool_bombs.Return(view);
        case TileType::Empty: return;
    }
}

void TileViewController::ReturnUnusedToPool() {
    for (TileViewPool* pool : {&pool_buildings, &pool_bombs, &pool_stones, &pool_diamonds}) pool->ReturnUnusedToPool();
}

void TileViewController::ReturnAllToPool() {
    for (TileViewPool* pool : {&pool_buildings, &pool_bombs, &pool_stones, &pool_diamonds}) pool->ReturnAllToPool();
}

void TileViewController::RemoveAllTiles() {
    tileViews.Clear();
    d_tileViews.Clear();
    ReturnAllToPool();
}

TileView* TileViewController::CreateTile(int x, int y, int level, const std::string& ID, int bID, int belong) {
    SceneObject* anchor = trans_tile(x, y);
    TileView* view = anchor ? GetTileFromPool(level) : nullptr;
    if (!Ensure(view, "board: no view for tile '{}' of level {} at {},{}", ID, level, x, y)) return nullptr;

    view->belong = belong;
    view->bID = bID;
    view->ID = ID;
    view->i_lvl = level;
    if (const GameController* session = Session()) view->uID = session->SelfID();
    SceneObject& object = view->Object();
    object.SetParent(anchor, false);
    object.SetLocalPosition({});
    object.SetLocalRotation({});
    object.SetLocalScale(1);

    lights.Begin(*view);

    Put(*view, x, y);
    d_tileViews.Set(ID, *view);
    if (view->go_level) view->go_level->SetActive(b_showLevel && !b_gameover);
    if (view->lbl_lvl_building && b_showLevel) view->lbl_lvl_building->SetText(fmt::format("{}", level));
    view->UpdateSprite();
    return view;
}

// --- levels as numbers

bool TileViewController::ShowsLevels() const {
    const GameController* session = Session();
    const bool isToolWaiting = session && session->gc_power.b_openedSelection;
    return b_showLevel && !isToolWaiting && !(session && session->m_state == GameState::GameOver);
}

void TileViewController::ShowLevel(bool _b) {
    b_showLevel = _b;
    _SetLabelActive(_b && !b_gameover);
}

void TileViewController::_SetLabelActive(bool _b) {
    constexpr float DIM = 100 / 255.0f;
    for (const TileViewsById::Entry& entry : d_tileViews) {
        TileView* view = entry.m_view;
        if (!view) continue;
        if (view->go_level) view->go_level->SetActive(_b);
        if (_b && view->lbl_lvl_building) view->lbl_lvl_building->SetText(fmt::format("{}", view->i_lvl));
        for (const Ref<Widget>& widget : view->l_wids) {
            const bool isSign = std::ranges::find(view->l_wids_level, widget) != view->l_wids_level.end();
            if (widget && !isSign) widget->SetAlpha(_b ? DIM : 1);
        }
    }
    obstacles.HideLevels();
}

// --- for developers

void TileViewController::d_debug() {
    StopAllSequences();
    RemoveAllTiles();
    for (TileViewPool* pool : {&pool_buildings, &pool_stones, &pool_diamonds, &pool_bombs}) pool->Clear();
    FillPools();
    InitPools();
}

void TileViewController::d_rotate() {
    constexpr float QUICK = 0.15f;
    Sequence().SetTarget(this).AppendInterval(1).AppendCallback([this] {
        for (const TileViewsById::Entry& entry : d_tileViews) {
            if (entry.m_view) entry.m_view->DoClockwise(QUICK, false);  // the grid stays as it is
        }
    });
}

void TileViewController::d_d() {
    Sequence().SetTarget(this).AppendInterval(2).AppendCallback([this] { PlayBlink5x5(); });
}
