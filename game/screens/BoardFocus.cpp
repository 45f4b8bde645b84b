#include "game/screens/BoardFocus.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/widgets/UiCamera.h"
#include "game/board/InputController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/ui/StartOffer.h"

REGISTER_COMPONENT(BoardFocus);

void BoardFocus::OnCreate() {
    Instance = this;
    Listen(InputController::OnInput, &BoardFocus::_OnInput);
}

bool BoardFocus::IsLesson() { return GameComponent::Instance && GameComponent::Instance->b_showTutorial; }

void BoardFocus::_OnInput() {
    constexpr float SWIPES_UNTIL_FOCUSED = 8;  // from 0 to 1
    f_focusLevel = std::min(f_focusLevel + 1 / SWIPES_UNTIL_FOCUSED, 1.0f);
    d_lastSwipe = Clock::GameTime();
    b_swipesByMouse = Input::IsHeld(MouseButton::Primary) || Input::WentUp(MouseButton::Primary);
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
    if (!UIController::Instance || !IsGamePlayed(UIController::Instance->currentViewEnum())) return true;
    return !session || session->m_state != GameState::Playing;
}

void BoardFocus::OnFrame() {
    // Most swipes follow after about a second, but players think longer before difficult ones. If the controls returned
    // after 2 or 3 seconds, they would come and go every ten seconds, in the corner of the player's eye. After 6
    // seconds it happens less than once in a minute, and a slow return can stop halfway without a visible turn.
    constexpr double THINKING_SECONDS = 6;
    constexpr float RETURN_SECONDS = 8;  // from 1 to 0
    const bool reaches = ReachesForControls();
    if (reaches || IsLesson() || MustSeeControls())
        f_focusLevel = 0;
    else if (Clock::GameTime() - d_lastSwipe > THINKING_SECONDS)
        f_focusLevel = std::max(f_focusLevel - Clock::FrameTime() / RETURN_SECONDS, 0.0f);
}
