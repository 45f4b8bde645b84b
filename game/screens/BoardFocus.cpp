#include "game/screens/BoardFocus.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/widgets/UiCamera.h"
#include "game/board/InputController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/HintManager.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(BoardFocus);

void BoardFocus::OnCreate() {
    Instance = this;
    Listen(InputController::OnInput, &BoardFocus::_OnInput);
}

bool BoardFocus::IsOnBoard() const {
    constexpr int ENOUGH = 3;
    return i_swipes >= ENOUGH || (GameComponent::Instance && GameComponent::Instance->b_showTutorial);
}

void BoardFocus::_OnInput() {
    i_swipes = HasPaused() ? 1 : i_swipes + 1;
    d_lastSwipe = Clock::GameTime();
    b_swipesByMouse = Input::IsHeld(MouseButton::Primary) || Input::WentUp(MouseButton::Primary);
}

bool BoardFocus::HasPaused() const {
    constexpr double SECONDS = 2.5;
    return Clock::GameTime() - d_lastSwipe > SECONDS;
}

// A mouse that swipes moves all the time, so it must reach a control.
bool BoardFocus::ReachesForControls() {
    const Vec2 before = std::exchange(v2_mouse, Input::MousePosition());
    const auto& pointers = Input::Pointers();
    if (std::ranges::any_of(pointers, [](const Touch& one) { return UiCamera::HitsAnything(one.v2_position); }))
        return true;
    return before != v2_mouse && pointers.empty() && (!b_swipesByMouse || UiCamera::HitsAnything(v2_mouse));
}

bool BoardFocus::MustSeeControls() {
    const GameController* session = GameController::Instance;
    const GameComponent* game = GameComponent::Instance;
    if (game && game->IsConfirmingTool()) return true;
    return !session || session->m_state != GameState::Playing || session->gc_power.b_openedSelection ||
           HintManager::HasHint();
}

void BoardFocus::OnFrame() {
    const bool reaches = ReachesForControls();
    if (reaches || HasPaused() || MustSeeControls()) i_swipes = 0;
}
