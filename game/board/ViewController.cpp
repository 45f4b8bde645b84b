#include "game/board/ViewController.h"

#include "engine/data/Binder.h"
#include "game/board/TileViewController.h"
#include "game/core/GameController.h"
#include "game/ui/framework/GenericMenuViewControllerEnum.h"

REGISTER_COMPONENT(ViewController);

void ViewController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tileView_self);
    FIELD(trans_tileView_current);
    FIELD(trans_tileView_normal);
    FIELD(trans_shadow_current);
    FIELD(trans_shadow_normal);
    FIELD(color_shadow_sp);
}

void ViewController::OnCreate() {
    ResetAll();
    b_pendingStartAnimation = true;
}

void ViewController::OnEnable() {
    Listen(GameController::OnGameStart_New, &ViewController::_GameStart_New);
    Listen(GameController::OnGameStart_LoadFromProgress, &ViewController::_GameStart_Progress);
    Listen(GameController::OnStateChange, &ViewController::UpdateState);
    Listen(UIViews::OnBeginShowView, &ViewController::_onBeginShowView);
    Instance = this;
}

void ViewController::ResetAll() {
    if (tileView_self) tileView_self->DeActive();
}

// --- a game begins. If its screen is open already, as when one game follows another, it shows at once

template <class Build>
void ViewController::BeginGame(Build build) {
    if (!tileView_self) return;
    const bool isOpen = tileView_self->go_parent && tileView_self->go_parent->IsActiveSelf();
    b_pendingStartAnimation = true;
    ResetAll();
    build(*tileView_self);
    if (isOpen) RestartView();
}

void ViewController::_GameStart_New() {
    BeginGame([](TileViewController& board) { board.Init(GameController::Instance->m_mode == GameMode::Survival); });
}

void ViewController::_GameStart_Progress(const Progress& progress) {
    BeginGame([&progress](TileViewController& board) { board.InitFromProgress(progress); });
}

void ViewController::UpdateState(GameState /*from*/, GameState to) {
    if (to == GameState::Start && tileView_self) tileView_self->Leave();
}

void ViewController::_onBeginShowView(UIView view) {
    if (view == UIView::Game) RestartView();
}

void ViewController::RestartView() {
    const auto place = [](SceneObject* object, const SceneObject* where) {
        if (object && where) object->SetPosition(where->Position());
    };
    place(trans_tileView_current, trans_tileView_normal);
    place(trans_shadow_current, trans_shadow_normal);
    if (!tileView_self) return;
    tileView_self->UpdateShadowColor(color_shadow_sp);
    tileView_self->Active();
    if (std::exchange(b_pendingStartAnimation, false)) tileView_self->PlayStartAnimation(false);
    tileView_self->UpdateMapSize();
}
