// Converts SDL events to calls of Input.

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/input/SystemKeyboard.h"

#include <SDL.h>

namespace {

Vec2 v2_window{1, 1}, v2_picture{1, 1};

// When a press gives the focus to the window, the window manager reports both within a moment, usually the focus first.
class Activation {
public:
    void SetFocused(bool focused) {
        if (focused && m_state != State::Unfocused) return;  // the window has just opened, or the press was first
        m_state = focused ? State::JustFocused : State::Unfocused;
        i_focusedFrame = Clock::FrameCount();
    }
    // Returns whether this press gives the focus to the window. Call it once per press.
    bool TakePress() {
        constexpr int MAX_FRAMES = 3;  // players who return by the keyboard need longer until their first press
        const State before = std::exchange(m_state, State::Used);
        return before == State::Unfocused ||
               (before == State::JustFocused && Clock::FrameCount() - i_focusedFrame <= MAX_FRAMES);
    }

private:
    enum class State { Unfocused, JustFocused, Used };
    State m_state = State::Used;  // without a window manager, there is no focus
    int i_focusedFrame = 0;
};
Activation m_activation;

Vec2 ToPicture(int x, int y) { return Input::FromWindow({static_cast<float>(x), static_cast<float>(y)}); }

void HandleButton(const SDL_MouseButtonEvent& event) {
    if (event.which == SDL_TOUCH_MOUSEID) return;  // simulated from a finger, which is reported separately
    Input::MoveMouse(ToPicture(event.x, event.y));
    const bool isDown = event.state == SDL_PRESSED, activates = isDown && m_activation.TakePress();
    if (event.button == SDL_BUTTON_LEFT) Input::Press(MouseButton::Primary, isDown, activates);
    if (event.button == SDL_BUTTON_RIGHT) Input::Press(MouseButton::Secondary, isDown, activates);
    if (event.button == SDL_BUTTON_MIDDLE) Input::Press(MouseButton::Middle, isDown, activates);
}

void HandleFinger(const SDL_TouchFingerEvent& event, TouchPhase phase) {
    if (event.touchId == SDL_MOUSE_TOUCHID) return;  // simulated from the mouse
    const Vec2 position{event.x * v2_picture.x, (1 - event.y) * v2_picture.y};
    const bool activates = phase == TouchPhase::Began && m_activation.TakePress();
    Input::HandleTouch(static_cast<int>(event.fingerId & 0x7FFFFFFF), phase, position, activates);
}

}  // namespace

void Input::SetSizes(Vec2 window, Vec2 picture) {
    if (window.x <= 0 || window.y <= 0) return;  // minimised
    v2_window = window;
    v2_picture = picture;
}

Vec2 Input::FromWindow(Vec2 point) {
    return {point.x * v2_picture.x / v2_window.x, (v2_window.y - point.y) * v2_picture.y / v2_window.y};
}

void Input::SetTextFocus(bool on) {
    b_hasTextFocus = on;
    SystemKeyboard::SetTextInput(on);
}

void Input::SetTextCursor(const Rect& cursor) {
    const float x = v2_window.x / v2_picture.x, y = v2_window.y / v2_picture.y;
    const SDL_Rect place{Maths::RoundToInt(cursor.x * x), Maths::RoundToInt(v2_window.y - cursor.Top() * y),
                         std::max(Maths::RoundToInt(cursor.width * x), 1), Maths::RoundToInt(cursor.height * y)};
    static SDL_Rect reported{};
    if (SDL_RectEquals(&place, &reported)) return;  // each report is a message to the input method
    reported = place;
    SDL_SetTextInputRect(&place);
}

void Input::Handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_FINGERDOWN: return HandleFinger(event.tfinger, TouchPhase::Began);
        case SDL_FINGERMOTION: return HandleFinger(event.tfinger, TouchPhase::Moved);
        case SDL_FINGERUP: return HandleFinger(event.tfinger, TouchPhase::Ended);
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: return HandleButton(event.button);
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) return;
            return MoveMouse(ToPicture(event.motion.x, event.motion.y));
        case SDL_MOUSEWHEEL:
            return TurnWheel(Vec2{event.wheel.preciseX, event.wheel.preciseY} *
                             (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f));
        case SDL_KEYDOWN:
        case SDL_KEYUP: return SystemKeyboard::Handle(event.key);
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) m_activation.SetFocused(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) m_activation.SetFocused(false);
            return;
        case SDL_TEXTINPUT:
            if (SystemKeyboard::IsTextInput()) Type(event.text.text);
            return;
        case SDL_TEXTEDITING: return Compose(event.edit.text);
        default: return;
    }
}

Key Input::KeyByName(std::string_view name) {
    // clang-format off
    static const std::unordered_map<std::string_view, Key> NAMES = {
        {"Escape", Key::Escape}, {"Back", Key::Escape}, {"Tab", Key::Tab}, {"Space", Key::Space},
        {"Backspace", Key::Backspace}, {"Delete", Key::Delete}, {"Home", Key::Home}, {"End", Key::End},
        {"PageUp", Key::PageUp}, {"PageDown", Key::PageDown}, {"Up", Key::Up}, {"Down", Key::Down},
        {"Left", Key::Left}, {"Right", Key::Right}, {"+", Key::Plus}, {"-", Key::Minus},
        {"=", Key::Equals}, {"Shift", Key::Shift}, {"Control", Key::Control}, {"Alt", Key::Alt}};
    // clang-format on
    if (const auto found = NAMES.find(name); found != NAMES.end()) return found->second;
    if (name.size() == 1) {
        const char c = name.front();
        const auto after = [c](Key first, char start) { return static_cast<Key>(static_cast<int>(first) + c - start); };
        if (c >= '0' && c <= '9') return after(Key::Digit0, '0');
        if (c >= 'A' && c <= 'Z') return after(Key::A, 'A');
        if (c >= 'a' && c <= 'z') return after(Key::A, 'a');
    }
    return Key::None;
}
