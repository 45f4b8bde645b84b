/*
 * Decides in each frame between the active and the inactive frame rate. NeedsFullRate looks for a
 * reason to run fast; if it finds none, UpdateIdle lowers the rate and counts the rest until the
 * game is saved. One frame at full rate ends the rest and starts the count anew.
 */
#include "game/app/FrameRateController.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/screens/economy/UfoController.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController_Base.h"

#include <malloc.h>

REGISTER_COMPONENT(FrameRateController);

namespace {

constexpr double START_SECONDS = 10;  // full frame rate after the start

bool IsInGame(const UIViews* screens) {
    // Without screens to ask, the game counts as in view, so the other checks decide.
    if (!screens || !screens->viewController) return true;
    const GenericMenuViewStacks& views = screens->viewController->l_menuStack();
    return !views.empty() && views.front()->view == "Game";
}

void SetRate(int framesPerSecond) {
    if (Clock::TargetFrameRate() != framesPerSecond) Clock::SetTargetFrameRate(framesPerSecond);
}

}  // namespace

void FrameRateController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(uiController);
    FIELD(viewController);
    FIELD(ufoController);
    FIELD(idleSaveInterval);
}

// Reads only flags, because it runs in every frame.
bool FrameRateController::NeedsFullRate() const {
    if (Clock::RealTime() < START_SECONDS || !IsInGame(uiController)) return true;

    const GameController* session = GameController::Instance;
    const bool awaitsSwipe = session && session->m_state == GameState::Playing && session->AllowInput();
    // A null session makes awaitsSwipe false and returns here, which is why the tutorial check may
    // use the pointer.
    if (!awaitsSwipe || session->IsTutorialRunning()) return true;

    const InputController* input = InputController::Instance;
    const bool isPressed =
        !Input::Touches().empty() || Input::IsHeld(MouseButton::Primary) || Input::IsHeld(MouseButton::Secondary);
    // Buffered input still has to be played out, even when no finger is down any more.
    if (isPressed || (input && !input->l_buffers.empty())) return true;

    const EnvironmentController_Base* backdrop = EnvironmentController_Base::Instance;
    const bool isViewMoving =
        uiController && uiController->viewController && uiController->viewController->IsTweening();
    const bool isBoardMoving = viewController && !viewController->l_activeAnimations.empty();
    const bool isSaucerMoving = ufoController && ufoController->twn && ufoController->twn->IsEnabled();
    return isViewMoving || isBoardMoving || isSaucerMoving ||
           (backdrop && backdrop->HasAnyFrameNonCappingActiveParticles());
}

#ifdef BUILD_DEVELOPMENT
namespace {

void ReleaseUnusedMemory() {
    constexpr int INTERVAL_FRAMES = 30;
    const GameController* session = GameController::Instance;
    if (!session || session->m_state != GameState::Playing || Clock::FrameCount() % INTERVAL_FRAMES != 0) return;
    Renderer::ReleaseUnused();
    malloc_trim(0);
}

}  // namespace
#endif

void FrameRateController::OnFrame() {
#ifdef BUILD_DEVELOPMENT
    if (d_frequentGCroutine) ReleaseUnusedMemory();
#endif
    if (!NeedsFullRate()) return UpdateIdle();
    SetRate(DebugSettings::Instance().i_fps_active);
    // A rest must be unbroken: with an interval of 5, movement after 4 seconds means waiting the
    // full 5 again.
    idleSaveTimer = 0;
    idleSaved = false;
}

void FrameRateController::UpdateIdle() {
    SetRate(DebugSettings::Instance().i_fps_inactive);
    idleSaveTimer += Clock::FrameTime();
    // Once saved, the rest stays saved until a frame at full rate clears the flag, so a long pause
    // doesn't save every 5 seconds.
    if (idleSaved || idleSaveTimer < idleSaveInterval) return;
    idleSaveTimer = 0;
    // Instance needs no check, because NeedsFullRate returns true without a session and this code
    // is then not reached.
    GameController::Instance->SaveIfPending();
    idleSaved = true;
}
