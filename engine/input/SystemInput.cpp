// Converts SDL events to calls of Input.

#include "engine/base/Clock.h"
#include "engine/input/Input.h"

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

Key Offset(Key first, int distance) { return static_cast<Key>(static_cast<int>(first) + distance); }

Key KeyByKeycode(SDL_Keycode code) {
    if (code >= SDLK_a && code <= SDLK_z) return Offset(Key::A, code - SDLK_a);
    if (code >= SDLK_0 && code <= SDLK_9) return Offset(Key::Digit0, code - SDLK_0);
    if (code >= SDLK_KP_1 && code <= SDLK_KP_9) return Offset(Key::Digit1, code - SDLK_KP_1);
    switch (code) {
        case SDLK_KP_0: return Key::Digit0;
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Escape;
        case SDLK_TAB: return Key::Tab;
        case SDLK_SPACE: return Key::Space;
        case SDLK_BACKSPACE: return Key::Backspace;
        case SDLK_DELETE: return Key::Delete;
        case SDLK_HOME: return Key::Home;
        case SDLK_END: return Key::End;
        case SDLK_PAGEUP: return Key::PageUp;
        case SDLK_PAGEDOWN: return Key::PageDown;
        case SDLK_UP: return Key::Up;
        case SDLK_DOWN: return Key::Down;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_PLUS:
        case SDLK_KP_PLUS: return Key::Plus;
        case SDLK_MINUS:
        case SDLK_KP_MINUS: return Key::Minus;
        case SDLK_EQUALS:
        case SDLK_KP_EQUALS: return Key::Equals;
        case SDLK_LSHIFT:
        case SDLK_RSHIFT: return Key::Shift;
        case SDLK_LCTRL:
        case SDLK_RCTRL: return Key::Control;
        case SDLK_LALT:
        case SDLK_RALT: return Key::Alt;
        default: return Key::None;
    }
}

// Uses the key's position if the keyboard layout has other characters there, or digits only with Shift.
Key KeyByScancode(SDL_Scancode place) {
    if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z) return Offset(Key::A, place - SDL_SCANCODE_A);
    if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_9) return Offset(Key::Digit1, place - SDL_SCANCODE_1);
    return place == SDL_SCANCODE_0 ? Key::Digit0 : Key::None;
}

// The number pad without NumLock, from 1 to 9.
constexpr std::array PAD_KEYS{Key::End,   Key::Down, Key::PageDown, Key::Left,  Key::None,
                              Key::Right, Key::Home, Key::Up,       Key::PageUp};

Key KeyOf(const SDL_Keysym& pressed) {
    if (!(pressed.mod & KMOD_NUM) && pressed.sym >= SDLK_KP_1 && pressed.sym <= SDLK_KP_9)
        return PAD_KEYS[static_cast<size_t>(pressed.sym - SDLK_KP_1)];
    const Key key = KeyByKeycode(pressed.sym);
    return key == Key::None ? KeyByScancode(pressed.scancode) : key;
}

bool IsPaste(const SDL_Keysym& pressed) {
    return (KeyOf(pressed) == Key::V && (pressed.mod & KMOD_CTRL) && !(pressed.mod & KMOD_SHIFT)) ||
           (pressed.sym == SDLK_INSERT && (pressed.mod & KMOD_SHIFT));
}

// Players mean another program by Ctrl+H or Alt+1. Developer pages use Ctrl+Shift.
bool IsForeignShortcut(const SDL_Keysym& pressed) {
    const Key key = KeyOf(pressed);
    const bool isOwn = (pressed.mod & KMOD_CTRL) && (pressed.mod & KMOD_SHIFT);
    return key >= Key::Digit0 && key <= Key::Z && (pressed.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI)) && !isOwn;
}

// As one line: a line break would press Enter.
void Paste() {
    char* copied = SDL_GetClipboardText();
    std::string text = copied ? copied : "";
    SDL_free(copied);
    std::ranges::replace_if(
        text, [](char letter) { return static_cast<unsigned char>(letter) < ' '; }, ' ');
    Input::Type(text);
}

void HandleKey(const SDL_KeyboardEvent& event) {
    const SDL_Keycode code = event.keysym.sym;
    const bool isDown = event.state == SDL_PRESSED;
    if (code == SDLK_RETURN || code == SDLK_KP_ENTER) {
        // While an input method is composing, it handles Enter itself.
        if (isDown && !event.repeat && Input::Composition().empty()) Input::Type("\n");
        return;
    }
    if (code == SDLK_BACKSPACE && isDown && Input::Composition().empty()) Input::Type("\b");
    if (event.repeat) return;
    if (isDown && Input::HasTextFocus() && IsPaste(event.keysym)) return Paste();
    if (isDown && IsForeignShortcut(event.keysym)) return;
    Input::Press(KeyOf(event.keysym), isDown);
}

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
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    // Outside text fields, an input method must not capture the game's keys.
    if (on)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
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
            return TurnWheel(event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -event.wheel.preciseY
                                                                             : event.wheel.preciseY);
        case SDL_KEYDOWN:
        case SDL_KEYUP: return HandleKey(event.key);
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) m_activation.SetFocused(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) m_activation.SetFocused(false);
            return;
        case SDL_TEXTINPUT: return Type(event.text.text);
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
        if (c >= '0' && c <= '9') return Offset(Key::Digit0, c - '0');
        if (c >= 'A' && c <= 'Z') return Offset(Key::A, c - 'A');
        if (c >= 'a' && c <= 'z') return Offset(Key::A, c - 'a');
    }
    return Key::None;
}
