#include "game/board/TileViewController.h"

#include "engine/data/Binder.h"
#include "game/board/InputController.h"
#include "game/model/themes/ThemeController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(TileViewController);

void TileViewController::Bind(Binder& binder) {
    TileBoard::Bind(binder);
    FIELD(b_hasMat);
    selection.Bind(binder);
    indicators.Bind(binder);

    FIELD(b_showLevel, {.readOnly = true});
    FIELD(l_activeAnimations, {.readOnly = true});
    binder.Method("ShowLevel", this, &TileViewController::ShowLevel);
    binder.Method("PlayBlink5x5", this, &TileViewController::PlayBlink5x5);
    binder.Method("d_debug", this, &TileViewController::d_debug);
    binder.Method("d_rotate", this, &TileViewController::d_rotate);
    binder.Method("d_init", this, &TileViewController::InitStaticTiles);
    binder.Method("d_rm", this, &TileViewController::RemoveAllTiles);
    binder.Method("d_d", this, &TileViewController::d_d);
}

// --- life cycle

void TileViewController::OnCreate() {
    if (go_parent) go_parent->SetActive(false);
    TileBoard::OnCreate();
    FillPools();
    indicators.OnCreate();
}

void TileViewController::OnEnable() {
    BoardView::OnEnable();
    Listen(InputController::OnAskForBoard, &TileViewController::HandleAskForBoard);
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
    Listen(GameController::OnAddIndicator_Pass, &TileViewController::_OnAddIndicator_Pass);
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

// 36 tiles and 18 merges at the same time
void TileViewController::FillPools() { TileBoard::FillPools(60, 40, 25, 25); }

void TileViewController::OnFrame() {
    TileBoard::OnFrame();
    selection.Update();
    indicators.UpdateIndicators();
}

// --- the displayed board

const TileMap* TileViewController::Model() const {
    const GameController* session = Session();
    return session ? &session->gc_tileMap.self_tileMap : nullptr;
}

const TileInstances* TileViewController::ModelTiles() const {
    const GameController* session = Session();
    return session ? &session->gc_tileMap.d_self_tileInstances : nullptr;
}

std::string TileViewController::Theme() const { return ThemeController::GetTheme(); }

std::string TileViewController::Owner() const {
    const GameController* session = Session();
    return session ? session->SelfID() : std::string();
}

Vec3 TileViewController::TilePosition(int x, int y) {
    const SceneObject* object = GetTileViewObject(x, y);
    return object ? object->Position() : Vec3{};
}

// --- busy

void TileViewController::KeepFullRate(float seconds) {
    TileBoard::KeepFullRate(seconds);
    const int id = i_activeID++;
    l_activeAnimations.push_back(id);
    Sequence().SetId(&m_sequences).SetTarget(this).AppendInterval(seconds).AppendCallback([this, id] {
        std::erase(l_activeAnimations, id);
    });
}

void TileViewController::StopAllSequences() {
    TileBoard::StopAllSequences();
    l_activeAnimations.clear();
    Timelines::Kill("tiles");  // animations of obstacles
}

// --- events of the session

void TileViewController::HandleMoveEvent(const MoveEvent& ev) {
    if (InputController::Instance) InputController::Instance->OpenTimer();  // the player isn't idle
    if (ev.b_rotate) return HandleRotateEvent(!ev.b_rotateClockwise);
    TileBoard::HandleMoveEvent(ev);
}

void TileViewController::HandleCreateEvent(const CreateEvent& _ev) {
    TileBoard::HandleCreateEvent(_ev);
    const GameController* session = Session();
    const bool isOpening = session && session->IsLevelMode() && session->tileAnimationState == 0;
    if (isOpening) StartRoutine(PlayLevelTileAnimation(), "PlayLevelTileAnimation");
}

// --- level numbers

void TileViewController::OnCreated(TileView& view) {
    if (view.go_level) view.go_level->SetActive(b_showLevel && !b_gameover);
    if (view.lbl_lvl_building && b_showLevel) view.lbl_lvl_building->SetText(fmt::format("{}", view.i_lvl));
}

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
    constexpr float DIM_ALPHA = 100 / 255.0f;
    for (const TileViewsById::Entry& entry : d_tileViews) {
        TileView* view = entry.m_view;
        if (!view) continue;
        if (view->go_level) view->go_level->SetActive(_b);
        if (_b && view->lbl_lvl_building) view->lbl_lvl_building->SetText(fmt::format("{}", view->i_lvl));
        for (const Ref<Widget>& widget : view->l_wids) {
            const bool isSign = std::ranges::find(view->l_wids_level, widget) != view->l_wids_level.end();
            if (widget && !isSign) widget->SetAlpha(_b ? DIM_ALPHA : 1);
        }
    }
    obstacles.HideLevels();
}

// --- for developers

void TileViewController::d_debug() {
    StopAllSequences();
    RemoveAllTiles();
    for (TileViewPool* pool : Pools()) pool->Clear();
    FillPools();
    InitPools();
}

void TileViewController::d_rotate() {
    constexpr float TURN_SECONDS = 0.15f;
    Sequence().SetTarget(this).AppendInterval(1).AppendCallback([this] {
        for (const TileViewsById::Entry& entry : d_tileViews) {
            if (entry.m_view) entry.m_view->DoClockwise(TURN_SECONDS, false);  // the mapping isn't changed
        }
    });
}

void TileViewController::d_d() {
    Sequence().SetTarget(this).AppendInterval(2).AppendCallback([this] { PlayBlink5x5(); });
}
