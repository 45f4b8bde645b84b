#include "game/board/InputController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/UiCamera.h"
#include "game/match/GC_AI.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/Utils.h"
#include "game/rules/tuning/DebugOptions.h"
#include "game/session/GameController.h"
#include "game/session/StageTutorialFinger.h"
#include "game/session/milestones/KeshGameAchievementController.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/StartOffer.h"

REGISTER_COMPONENT(InputController);

namespace {

struct Arrow {
    Key m_key;
    MoveDirection m_direction;
};
constexpr std::array<Arrow, 4> ARROWS{{{Key::Up, MoveDirection::UP},
                                       {Key::Down, MoveDirection::DOWN},
                                       {Key::Left, MoveDirection::LEFT},
                                       {Key::Right, MoveDirection::RIGHT}}};
const std::string MOUSE_ID = "-1";

const Arrow* PressedArrow() {
    const auto arrow = std::ranges::find_if(ARROWS, [](const Arrow& one) { return Input::WentDown(one.m_key); });
    return arrow == ARROWS.end() ? nullptr : &*arrow;
}

// A touch that hasn't left the button where it began may still press it.
bool IsOnSameButton(Vec2 start, Vec2 position) {
    const Collider* hit = UiCamera::ColliderAt(start);
    return hit && hit->Object().Get<TouchListener>() && hit == UiCamera::ColliderAt(position);
}

float Now() { return static_cast<float>(Clock::GameTime()); }

MoveDirection BestMove() {
    const TileMap& board = GameController::Instance->gc_tileMap.self_tileMap;
    return GC::GC_AI::GetNextBestMove(board, 0, 2, nullptr);
}

}  // namespace

void InputController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(uiController);
    FIELD(b_selectingCell, {.readOnly = true});
    FIELD(b_selectingTwoCells, {.readOnly = true});
    FIELD(d_autoInput_ai, {.readOnly = true});
    FIELD(d_autoInput_random, {.readOnly = true});
    binder.Method("SelectedCell", this, &InputController::SelectedCell);
}

void InputController::OnCreate() {
    Instance = this;
    Input::SetMouseFromTouch(false);  // otherwise a touch would count twice
    l_buffers.reserve(16);
    l_frameBuffers.reserve(16);
}

void InputController::OnDestroy() { Instance.Forget(this); }

void InputController::OnFrame() {
    if (d_disableDetection) return Log::Error("couldn't move because d_disableDetection is true");
    UpdateIdleTimer();
    const bool isBusy = IsStageBusy();
    if (!isBusy && IsOnTop()) ReadTargetKeys();
    if (isBusy || !IsOpen()) return l_buffers.clear();
    l_frameBuffers.clear();
    ReadMouse();
    ReadTouches();
    std::erase_if(l_buffers, [this](const InputBuffer& buffer) {
        return std::ranges::find(l_frameBuffers, buffer.ID) == l_frameBuffers.end();
    });
    ReadKeys();
    PlayStressTest();
}

bool InputController::IsStageBusy() const {
    const GameController* session = GameController::Instance;
    return session && session->IsLevelMode() && (session->TileAnimationProcessing || session->IsLevelSuccess());
}

// A game is running, and nothing covers the board.
bool InputController::IsOpen() const {
    const GameController* session = GameController::Instance;
    if (!session || session->m_state != GameState::Playing || !session->AllowInput()) return false;
    const bool hasScreens = uiController && uiController->viewController;
    return !hasScreens || (uiController->CanClick() && IsOnTop());
}

bool InputController::IsOnTop() const {
    if (!uiController || !uiController->viewController) return true;
    const UIView view = uiController->currentViewEnum();
    return IsGamePlayed(view) || view == UIView::Game_mp;
}

// --- touch

void InputController::ReadMouse() {
    const Vec2 position = Input::MousePosition();
    if (Input::IsHeld(MouseButton::Primary)) {
        const bool isTracked = Input::WentDown(MouseButton::Primary) ? CanBeginAt(position) : Find(MOUSE_ID) != nullptr;
        if (isTracked) {
            l_frameBuffers.push_back(MOUSE_ID);
            Track(MOUSE_ID, position);
        }
    }
    if (Input::WentUp(MouseButton::Primary)) Release(MOUSE_ID, position);
}

void InputController::ReadTouches() {
    for (const Touch& touch : Input::Touches()) {
        const std::string ID = std::to_string(touch.i_fingerId);
        if (!touch.IsDown()) {
            Release(ID, touch.v2_position);
            continue;
        }
        const bool isTracked = touch.m_phase == TouchPhase::Began ? CanBeginAt(touch.v2_position) : Find(ID) != nullptr;
        if (!isTracked) continue;
        l_frameBuffers.push_back(ID);
        Track(ID, touch.v2_position);
    }
}

bool InputController::CanBeginAt(Vec2 pixel) const { return !UiCamera::HitsAnything(pixel) || IsOnOffer(pixel); }

// An offer beside the board doesn't prevent playing, not even where it is.
bool InputController::IsOnOffer(Vec2 pixel) const {
    if (!uiController || !IsStartOffer(uiController->currentViewEnum())) return false;
    const Collider* hit = UiCamera::ColliderAt(pixel);
    const auto* screen = hit ? hit->Object().GetInParents<GenericMenuViewComponent>() : nullptr;
    return screen && screen->menuViewComponentType == uiController->currentView();
}

InputController::InputBuffer* InputController::Find(std::string_view ID) {
    const auto buffer = std::ranges::find(l_buffers, ID, &InputBuffer::ID);
    return buffer == l_buffers.end() ? nullptr : &*buffer;
}

void InputController::Track(const std::string& ID, Vec2 position) {
    InputBuffer* buffer = Find(ID);
    if (!buffer) {
        l_buffers.push_back({ID, position, position, Now(), Now()});
        OnAnyInput();
        buffer = Find(ID);
        if (!buffer) return;
    }
    buffer->f_currentTime = Now();
    buffer->v2_last = position;
    TrySwipe(*buffer, position);
}

// A fast swipe may cover its last part between two frames.
void InputController::Release(std::string_view ID, Vec2 position) {
    if (const InputBuffer* buffer = Find(ID)) TrySwipe(*buffer, position);
}

// Removes the touch when it has become a swipe, so that further movement is ignored.
bool InputController::TrySwipe(const InputBuffer& buffer, Vec2 position) {
    const Vec2 start = buffer.v2_start, way = position - start;
    const float x = Tarvik::Utils::Pixel2CM(way.x), y = Tarvik::Utils::Pixel2CM(way.y);
    const float least = PlayerData::Instance().f_sen;
    if (x * x + y * y < least * least) return false;

    if (!CanStartSwipe(start) || IsOnSameButton(start, position) || way.x == 0 || way.y == 0) return false;

    const MoveDirection direction = way.x > 0 ? (way.y > 0 ? MoveDirection::RIGHT : MoveDirection::DOWN)
                                              : (way.y > 0 ? MoveDirection::UP : MoveDirection::LEFT);
    std::erase_if(l_buffers, [ID = buffer.ID](const InputBuffer& one) { return one.ID == ID; });
    OnInput({Now(), direction});
    return true;
}

bool InputController::CanStartSwipe(Vec2 start) const {
    if (OnAskForBoard(start) || IsOnOffer(start)) return true;
    const float edge = GetBlockDistance();
    const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
    return start.x >= edge && start.y >= edge && width - start.x >= edge && height - start.y >= edge;
}

float InputController::GetBlockDistance() {
    constexpr float MAX_DISTANCE = 100, FULL_SIDE = 1080;
    return MAX_DISTANCE * std::min(1.0f, static_cast<float>(std::min(Screen::Width(), Screen::Height())) / FULL_SIDE);
}

bool InputController::Swipe(MoveDirection direction) {
    if (d_disableDetection || IsStageBusy() || !IsOpen()) return false;
    OnAnyInput();
    OnInput({Now(), direction});
    return true;
}

void InputController::ReadKeys() {
    const Arrow* arrow = PressedArrow();
    if (!arrow) return;
    OnInput({Now(), arrow->m_direction});
    OnAnyInput();
}

// --- selecting cells

void InputController::ReadTargetKeys() const {
    if (!b_selectingCell && !b_selectingTwoCells) return;
    if (const Arrow* arrow = PressedArrow()) OnCellSelected_Movement(arrow->m_direction);
}

void InputController::SelectTwoCells(bool b) {
    v2_selectedCell_1 = v2_selectedCell_2 = NO_CELL;
    b_selectingTwoCells = b;
}

// A second tap deselects a cell; a third cell starts a new selection.
void InputController::SelectedCell(int x, int y) {
    const Cell cell{x, y};
    if (b_selectingTwoCells) {
        if (cell == v2_selectedCell_1)
            v2_selectedCell_1 = NO_CELL;
        else if (cell == v2_selectedCell_2)
            v2_selectedCell_2 = NO_CELL;
        else if (v2_selectedCell_1 == NO_CELL)
            v2_selectedCell_1 = cell;
        else if (v2_selectedCell_2 == NO_CELL)
            v2_selectedCell_2 = cell;
        else
            v2_selectedCell_1 = cell, v2_selectedCell_2 = NO_CELL;
    }
    OnCellSelected(x, y);
}

void InputController::SelectCellByKey(int x, int y, int i) {
    (i == 1 ? v2_selectedCell_1 : v2_selectedCell_2) = {x, y};
    OnCellSelected(x, y);
}

// --- idle player

void InputController::UpdateIdleTimer() {
    if (!themeModeTiming) return;
    themeModeTimer += Clock::FrameTime();
    if (themeModeTimer <= noActivityLimitTime) return;
    OnIdle(true);
    themeModeTiming = false;
}

void InputController::OpenTimer() {
    if (!KeshGameAchievementController::Instance) return;
    themeModeTimer = 0;
    themeModeTiming = true;
    OnIdle(false);
    const GameController* session = GameController::Instance;
    if (session && session->m_state == GameState::Playing) session->StateTutorialGuide->Reset();
}

// --- automatic play

// One frame early, because the session handles input in the next frame.
void InputController::PlayStressTest() const {
    if (!DebugOptions::b_stressTest) return;
    if (GameController::Instance->gc_tileMap.f_timer <= Clock::FrameTime()) OnInput({Now(), BestMove()});
}

void InputController::OnLateFrame() {
    if (!d_autoInput_ai && !d_autoInput_random) return;
    if (f_timer > f_totalTimer && GameController::Instance) {
        Random& random = Random::Effects();
        OnInput({Now(), d_autoInput_random ? static_cast<MoveDirection>(random.Int(0, 4)) : BestMove()});
        f_timer = 0;
        f_totalTimer = random.Float(0.2f, 0.7f);
    }
    f_timer += Clock::FrameTime();
}
