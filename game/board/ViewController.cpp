/*
 * Builds and shows the player's board as the session starts, changes and ends a game. The start
 * events go through BeginGame, which clears the previous game, builds the new board and shows it
 * at once if the old one was in sight; otherwise the opening of the game's screen shows it.
 * b_pendingStartAnimation links the two ways, so that the opening animation runs once. ResetAll
 * clears everything immediately, while Leave hands the release of the small boards to the player's
 * board as a callback.
 */
#include "game/board/ViewController.h"

#include "engine/data/Binder.h"
#include "game/board/TileViewController.h"
#include "game/board/TileViewController_Ghost.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/model/themes/ThemeController.h"
#include "game/session/GameController.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

REGISTER_COMPONENT(ViewController);

void ViewController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tileView_self);
    FIELD(l_tileView_ghost);
    binder.Method("d_swap", this, &ViewController::d_swap);
    FIELD(trans_tileView_current);
    FIELD(trans_tileView_normal);
    FIELD(trans_tileView_mp);
    FIELD(trans_shadow_current);
    FIELD(trans_shadow_normal);
    FIELD(trans_shadow_mp);
    FIELD(color_shadow_sp);
}

void ViewController::OnCreate() {
    ResetAll();
    // Set after the reset, so that the first RestartView plays the opening animation.
    b_pendingStartAnimation = true;
}

// In a match the player's board keeps its country, even after an exchange of boards, so that all players see the same.
const std::string* ViewController::ThemeOfMatch() {
    const GameController* session = GameController::Instance;
    // Null outside survival or without an own player. The result points into the player's state,
    // so it must not be kept longer than that state exists.
    const PlayerState* self =
        session && session->m_mode == GameMode::Survival ? session->gc_multiplayer->selfPlayer() : nullptr;
    return self ? &self->s_theme : nullptr;
}

void ViewController::OnEnable() {
    ThemeController::a_themeOfMatch = &ViewController::ThemeOfMatch;
    Listen(GameController::OnGameStart_New, &ViewController::_GameStart_New);
    Listen(GameController::OnGameStart_LoadFromProgress, &ViewController::_GameStart_Progress);
    Listen(GameController::OnGameStart_Rejoin, &ViewController::_GameStart_Rejoin);
    Listen(GameController::OnGameStart_RestartSurv, &ViewController::_GameStart_RestartSurv);
    Listen(GameController::OnStateChange, &ViewController::UpdateState);
    Listen(GC::GC_Multiplayer::OnFinish, &ViewController::_onFinish);
    Listen(GC::GC_Skill::OnUseSkill, &ViewController::_onUseSkill);
    Listen(GC::GC_Skill::OnReceiveSkill, &ViewController::_onReceiveSkill);
    Listen(UIViews::OnBeginShowView, &ViewController::_onBeginShowView);
    Listen(UIViews::OnFinishedShowView, &ViewController::_onFinishedShowView);
    Instance = this;
}

void ViewController::ResetAll() {
    OnLeave();
    if (tileView_self) tileView_self->DeActive();
    // A pending exchange would otherwise still run on boards that are being cleared.
    Timelines::Kill(&m_swap);
    ClearGhostEntries();
}

void ViewController::Leave() {
    OnLeave();
    Timelines::Kill(&m_swap);
    // The small boards are released in the callback, not right away as in ResetAll, so that they
    // can stay while the large one leaves.
    if (tileView_self) tileView_self->Leave([this] { ClearGhostEntries(); });
}

// --- start of a game. If the board is shown immediately, the game's screen must not start the animation again.

void ViewController::BeginGame(const std::function<void(TileViewController&)>& build, bool goesOn) {
    if (!tileView_self) return;
    // This and b_isCleared below are read before ResetAll, which deactivates the board; afterwards
    // they would no longer describe the previous game.
    const bool isInSight = tileView_self->go_parent && tileView_self->go_parent->IsActiveSelf();
    b_pendingStartAnimation = !goesOn && !tileView_self->b_isCleared;
    ResetAll();
    build(*tileView_self);
    // b_mp is read only after build, which sets up the board for the new game. If the board wasn't
    // in sight, nothing is shown yet and _onBeginShowView does it later.
    if (isInSight && tileView_self->b_mp)
        ShowMatch();
    else if (isInSight)
        RestartView();
}

void ViewController::_GameStart_New() {
    BeginGame([](TileViewController& board) { board.Init(GameController::Instance->m_mode == GameMode::Survival); });
    ShowOwnSkillObjects();
}

void ViewController::_GameStart_Progress(const Progress& progress) {
    // Capturing by reference is enough, because BeginGame calls the function before it returns and
    // doesn't store it.
    BeginGame([&progress](TileViewController& board) { board.InitFromProgress(progress); });
}

void ViewController::UpdateState(GameState /*from*/, GameState to) {
    // The end of a match hides only the shadow; the board itself leaves when the state returns to
    // Start.
    if (to == GameState::GameOver && tileView_self && tileView_self->b_mp) tileView_self->go_shadow->SetActive(false);
    if (to == GameState::Start) Leave();
}

void ViewController::_onBeginShowView(UIView view) {
    if (view == UIView::Game) RestartView();
    if (view == UIView::Game_mp) ShowMatch();
}

void ViewController::Place(SceneObject* object, const SceneObject* where) {
    // If either object is missing, nothing moves.
    if (object && where) object->SetPosition(where->Position());
}

void ViewController::RestartView() {
    Place(trans_tileView_current, trans_tileView_normal);
    Place(trans_shadow_current, trans_shadow_normal);
    if (!tileView_self) return;
    tileView_self->UpdateShadowColor(color_shadow_sp);
    tileView_self->Active();
    // Reading the flag also clears it. If BeginGame has already shown the board, the call for the
    // opening screen finds false and doesn't play the animation again.
    if (std::exchange(b_pendingStartAnimation, false)) tileView_self->PlayStartAnimation(false);
    tileView_self->UpdateMapSize();
}
