// Keyboard control during a game.

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "game/board/InputController.h"
#include "game/board/TileViewController.h"
#include "game/screens/DebugTestUIPowerBtn.h"
#include "game/screens/GameComponent.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/root/UIController.h"
#include "game/ui/StartOffer.h"

namespace {

bool IsShown(const Ref<GenericMenuViewBtn>& button) { return button && button->Object().IsActiveInHierarchy(); }

// Returns false when there is nothing to press.
bool Press(const Ref<GenericMenuViewBtn>& button) {
    if (!IsShown(button) || !button->a_callback) return false;
    button->PressByKey();
    return true;
}

}  // namespace

void GameComponent::OnLateFrame() {
    UIController* director = UIController::Instance;
    if (!isShowing() || !director) return;
    const bool isOnTop = IsGamePlayed(director->currentViewEnum());
    if (isOnTop && director->CanClick()) HandleToolKeys();
    HandleTabKey(isOnTop);
}

void GameComponent::OnBack() {
    if (IsInStage()) return UIController::Instance->Game_Home();
    if (b_swapping && DeselectSwapCell()) return;
    Press(btn_confirm_cancel);
}

// Starts with the cell selected last.
bool GameComponent::DeselectSwapCell() {
    InputController* input = InputController::Instance;
    TileViewController* board = Board();
    if (!input || !board) return false;
    constexpr Cell NONE = InputController::NO_CELL;
    if (input->v2_selectedCell_2 != NONE) {
        input->v2_selectedCell_2 = board->selection.v2_selected_2 = NONE;
        board->selection.b_showingSelection_2 = true;
    } else if (input->v2_selectedCell_1 != NONE) {
        input->v2_selectedCell_1 = board->selection.v2_selected_1 = NONE;
        board->selection.b_showingSelection_2 = false;
    } else {
        return false;
    }
    _SwapConfirm(0, 0);
    return true;
}

void GameComponent::OnEnter() {
    const InputController* input = InputController::Instance;
    if (b_swapping && input && input->v2_selectedCell_2 == InputController::NO_CELL) {
        if (Board()) Board()->selection.b_showingSelection_2 = true;
        return;
    }
    if (Press(btn_confirm)) return;
    const UfoController* saucer = UfoController::Instance;
    if (saucer && saucer->IsFlying() && btn_ufo && btn_ufo->a_callback) btn_ufo->a_callback();
}

std::optional<size_t> GameComponent::PressedToolKey() {
    constexpr std::array KEYS = {Key::Digit1, Key::Digit2, Key::Digit3, Key::Digit4};
    for (size_t i = 0; i < KEYS.size(); ++i) {
        if (Input::WentDown(KEYS[i])) return i;
    }
    return {};
}

// Declines an offer beside the board first, as a tap on these buttons does.
void GameComponent::HandleToolKeys() {
    const std::optional<size_t> pressed = PressedToolKey();
    const bool opensShop = Input::WentDown(Key::Plus) || Input::WentDown(Key::Equals);
    if (!pressed && !opensShop) return;
    UIController& screens = *UIController::Instance;
    if (IsStartOffer(screens.currentViewEnum())) screens.FindScreen(screens.currentViewEnum())->OnBack();

    const DebugTestUIPowerBtn* tool = pressed ? Tools()[*pressed] : nullptr;
    if (tool && tool->CanPress() && go_power && go_power->IsActiveInHierarchy()) Press(tool->btn);
    if (opensShop && Ensure(btn_coins, "btn_coins is null")) Press(btn_coins);
}

// Shows the levels while the key is held. Another screen may be open when it is released.
void GameComponent::HandleTabKey(bool isOnTop) {
    const bool isHeld = isOnTop && Input::IsHeld(Key::Tab);
    if (std::exchange(b_isTabHeld, isHeld) != isHeld && Board()) Board()->ShowLevel(isHeld || isShowLevel);
}
