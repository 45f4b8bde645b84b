#include "engine/input/Input.h"

#include "engine/input/InputAbove.h"

#include <bitset>
#include <deque>

namespace {

struct InputEvent {
    enum class Kind { Finger, MouseMove, MouseButton, Wheel, Key, Text, Composition, ReleaseAll };
    Kind m_kind;
    int i_code = 0;  // finger id, button or key
    bool b_isDown = false;
    bool b_activatesWindow = false;
    TouchPhase m_phase = TouchPhase::Began;
    Vec2 v2_position = {};  // of the wheel: its notches
    std::string s_text = {};
};

template <class Name>
struct Buttons {
    static constexpr size_t COUNT = static_cast<size_t>(Name::COUNT);
    std::bitset<COUNT> m_held, m_wentDown, m_wentUp;

    bool HasChanged(size_t i) const { return m_wentDown[i] || m_wentUp[i]; }
    void Set(size_t i, bool down) {
        if (m_held[i] == down) return;  // key repeat, or the press wasn't received
        m_held[i] = down;
        (down ? m_wentDown : m_wentUp)[i] = true;
    }
    void ReleaseAll() {
        m_wentUp |= m_held;
        m_held.reset();
    }
    void BeginFrame() {
        m_wentDown.reset();
        m_wentUp.reset();
    }
};

constexpr int NO_FINGER = -1;

// Input captured by the panels above the game, until it is released.
struct CapturedInput {
    std::vector<int> l_pointerIds;
    std::bitset<Buttons<MouseButton>::COUNT> m_mouse;
    std::bitset<Buttons<Key>::COUNT> m_keys;

    bool HasPointer(int id) const { return std::ranges::find(l_pointerIds, id) != l_pointerIds.end(); }
    template <class Name>
    static void Update(std::bitset<Buttons<Name>::COUNT>& captured, const Buttons<Name>& now, bool captures) {
        captured &= (now.m_held | now.m_wentUp) & ~now.m_wentDown;
        if (captures) captured |= now.m_wentDown;
    }
};

struct State {
    std::deque<InputEvent> l_waiting;
    CapturedInput m_captured;

    std::vector<Touch> l_touches;
    std::vector<Touch> l_seenTouches;  // without captured ones
    std::vector<Touch> l_pointers;
    Touch m_mouseTouch{.i_fingerId = Input::MOUSE_ID, .m_phase = TouchPhase::Ended, .v2_position = {}};
    bool b_hasMouseTouch = false;

    Vec2 v2_mouse;
    Vec2 v2_wheel;
    Buttons<MouseButton> m_mouse;
    std::bitset<Buttons<MouseButton>::COUNT> m_activating;  // buttons whose last press gave the focus to the window
    bool b_isMouseFromTouch = true;
    int i_mouseFinger = NO_FINGER;  // the finger that acts as the mouse

    Buttons<Key> m_keys;
    std::string s_typed, s_composition;
};

State m_state;

constexpr auto PRIMARY_BUTTON = static_cast<size_t>(MouseButton::Primary);

// Keys that produce text, which aren't reported as keys while a text field has the focus. With Control and Shift, they
// are shortcuts.
bool ProducesText(Key key) {
    const bool isShortcut = m_state.m_keys.m_held[static_cast<size_t>(Key::Control)] &&
                            m_state.m_keys.m_held[static_cast<size_t>(Key::Shift)];
    return !isShortcut && (key == Key::Space || (key >= Key::Plus && key <= Key::Z));
}

Touch* FindTouch(int fingerId) {
    for (Touch& touch : m_state.l_touches) {
        if (touch.i_fingerId == fingerId) return &touch;
    }
    return nullptr;
}

// Events that follow a press of the same input must wait for the next frame, otherwise the press would be missed.
bool MustWait(const InputEvent& event) {
    const auto code = static_cast<size_t>(event.i_code);
    switch (event.m_kind) {
        case InputEvent::Kind::Finger: {
            const Touch* touch = FindTouch(event.i_code);
            return touch && (touch->m_phase == TouchPhase::Began || !touch->IsDown());
        }
        case InputEvent::Kind::MouseMove: return m_state.m_mouse.m_wentDown.any();
        case InputEvent::Kind::MouseButton: return m_state.m_mouse.HasChanged(code);
        case InputEvent::Kind::Key: return m_state.m_keys.HasChanged(code);
        // Enter is always the only text of its frame.
        case InputEvent::Kind::Text:
            return m_state.s_typed == "\n" || (event.s_text == "\n" && !m_state.s_typed.empty());
        case InputEvent::Kind::ReleaseAll:
            return m_state.m_keys.m_wentDown.any() || m_state.m_mouse.m_wentDown.any() ||
                   std::any_of(m_state.l_touches.begin(), m_state.l_touches.end(),
                               [](const Touch& touch) { return touch.m_phase == TouchPhase::Began; });
        default: return false;
    }
}

void EmulateMouse(const Touch& touch) {
    const bool isFirst = m_state.i_mouseFinger == NO_FINGER && m_state.l_touches.size() == 1;
    if (touch.m_phase == TouchPhase::Began && isFirst && m_state.b_isMouseFromTouch) {
        m_state.i_mouseFinger = touch.i_fingerId;
    }
    if (touch.i_fingerId != m_state.i_mouseFinger) return;
    m_state.v2_mouse = touch.v2_position;
    m_state.m_mouse.Set(PRIMARY_BUTTON, touch.IsDown());
    m_state.m_activating[PRIMARY_BUTTON] = touch.b_activatesWindow;
    if (!touch.IsDown()) m_state.i_mouseFinger = NO_FINGER;
}

void HandleFinger(const InputEvent& event) {
    Touch* touch = FindTouch(event.i_code);
    if (!touch) {
        if (event.m_phase != TouchPhase::Began) return;
        touch = &m_state.l_touches.emplace_back();
        touch->i_fingerId = event.i_code;
        touch->b_activatesWindow = event.b_activatesWindow;
    }
    touch->m_phase = event.m_phase;
    touch->v2_position = event.v2_position;
    EmulateMouse(*touch);
}

void HandleMouseMove(Vec2 position) {
    if (m_state.v2_mouse == position) return;
    m_state.v2_mouse = position;
    Touch& touch = m_state.m_mouseTouch;
    touch.v2_position = position;
    if (touch.m_phase == TouchPhase::Stationary) touch.m_phase = TouchPhase::Moved;
}

void HandleMouseButton(size_t button, bool down, bool activatesWindow) {
    m_state.m_mouse.Set(button, down);
    if (down) m_state.m_activating[button] = activatesWindow;
    if (button != PRIMARY_BUTTON) return;
    Touch& touch = m_state.m_mouseTouch;
    if (down) {
        touch.m_phase = TouchPhase::Began;
        touch.v2_position = m_state.v2_mouse;
        touch.b_activatesWindow = activatesWindow;
        m_state.b_hasMouseTouch = true;
    } else if (m_state.b_hasMouseTouch) {
        touch.m_phase = TouchPhase::Ended;
    }
}

void HandleReleaseAll() {
    m_state.m_keys.ReleaseAll();
    m_state.m_mouse.ReleaseAll();
    m_state.i_mouseFinger = NO_FINGER;
    m_state.s_composition.clear();
    for (Touch& touch : m_state.l_touches) {
        if (touch.IsDown()) touch.m_phase = TouchPhase::Cancelled;
    }
    if (m_state.m_mouseTouch.IsDown()) m_state.m_mouseTouch.m_phase = TouchPhase::Cancelled;
}

void HandleEvent(InputEvent& event) {
    const auto code = static_cast<size_t>(event.i_code);
    switch (event.m_kind) {
        case InputEvent::Kind::Finger: return HandleFinger(event);
        case InputEvent::Kind::MouseMove: return HandleMouseMove(event.v2_position);
        case InputEvent::Kind::MouseButton: return HandleMouseButton(code, event.b_isDown, event.b_activatesWindow);
        case InputEvent::Kind::Wheel: m_state.v2_wheel += event.v2_position; return;
        case InputEvent::Kind::Key:
            if (event.b_isDown && Input::HasTextFocus() && ProducesText(static_cast<Key>(event.i_code))) return;
            return m_state.m_keys.Set(code, event.b_isDown);
        case InputEvent::Kind::Text: m_state.s_typed += event.s_text; return;
        case InputEvent::Kind::Composition: m_state.s_composition = std::move(event.s_text); return;
        case InputEvent::Kind::ReleaseAll: return HandleReleaseAll();
    }
}

void AgeTouches() {
    std::erase_if(m_state.l_touches, [](const Touch& touch) { return !touch.IsDown(); });
    for (Touch& touch : m_state.l_touches) touch.m_phase = TouchPhase::Stationary;
    if (m_state.m_mouseTouch.IsDown()) {
        m_state.m_mouseTouch.m_phase = TouchPhase::Stationary;
    } else {
        m_state.b_hasMouseTouch = false;
    }
}

void Add(std::vector<Touch>& list, const Touch& touch) {
    list.push_back(touch);
    list.back().i_index = static_cast<int>(list.size()) - 1;
}

void UpdatePointers() {
    m_state.l_seenTouches.clear();
    m_state.l_pointers.clear();
    for (const Touch& touch : m_state.l_touches) {
        if (m_state.m_captured.HasPointer(touch.i_fingerId)) continue;
        Add(m_state.l_pointers, touch);
        if (!touch.b_activatesWindow) Add(m_state.l_seenTouches, touch);
    }
    const bool isMouseCaptured = m_state.m_captured.HasPointer(Input::MOUSE_ID);
    if (m_state.b_hasMouseTouch && !isMouseCaptured) Add(m_state.l_pointers, m_state.m_mouseTouch);
}

void ApplyCapture() {
    CapturedInput before = std::exchange(m_state.m_captured, {});  // the panels see all input
    UpdatePointers();
    const InputAbove::Captured captured = InputAbove::ask();
    std::vector<int> pointers;
    for (const Touch& pointer : m_state.l_pointers) {
        const bool isNew = pointer.m_phase == TouchPhase::Began;
        if (isNew ? captured.b_pointers : before.HasPointer(pointer.i_fingerId)) pointers.push_back(pointer.i_fingerId);
    }
    before.l_pointerIds = std::move(pointers);
    CapturedInput::Update<MouseButton>(before.m_mouse, m_state.m_mouse, captured.b_pointers);
    CapturedInput::Update<Key>(before.m_keys, m_state.m_keys, captured.b_keys);
    if (captured.b_pointers) m_state.v2_wheel = {};
    if (captured.b_keys) {
        m_state.s_typed.clear();
        m_state.s_composition.clear();
    }
    m_state.m_captured = std::move(before);
}

bool Has(const std::bitset<Buttons<MouseButton>::COUNT>& set, MouseButton button) {
    const auto i = static_cast<size_t>(button);
    return set[i] && !m_state.m_captured.m_mouse[i] && !m_state.m_activating[i];
}

bool Has(const std::bitset<Buttons<Key>::COUNT>& set, Key key) {
    const auto i = static_cast<size_t>(key);
    return set[i] && !m_state.m_captured.m_keys[i];
}

}  // namespace

const std::vector<Touch>& Input::Touches() { return m_state.l_seenTouches; }
const std::vector<Touch>& Input::Pointers() { return m_state.l_pointers; }

Vec2 Input::MousePosition() { return m_state.v2_mouse; }
bool Input::WentDown(MouseButton button) { return Has(m_state.m_mouse.m_wentDown, button); }
bool Input::IsHeld(MouseButton button) { return Has(m_state.m_mouse.m_held, button); }
bool Input::WentUp(MouseButton button) { return Has(m_state.m_mouse.m_wentUp, button); }
Vec2 Input::Wheel() { return m_state.v2_wheel; }

void Input::SetMouseFromTouch(bool on) {
    m_state.b_isMouseFromTouch = on;
    if (on || m_state.i_mouseFinger == NO_FINGER) return;
    m_state.i_mouseFinger = NO_FINGER;
    m_state.m_mouse.m_held[PRIMARY_BUTTON] = false;  // revoke its press
    m_state.m_mouse.m_wentDown[PRIMARY_BUTTON] = false;
}
bool Input::WentDown(Key key) { return Has(m_state.m_keys.m_wentDown, key); }
bool Input::IsHeld(Key key) { return Has(m_state.m_keys.m_held, key); }
bool Input::WentUp(Key key) { return Has(m_state.m_keys.m_wentUp, key); }
const std::string& Input::TypedText() { return m_state.s_typed; }
const std::string& Input::Composition() { return m_state.s_composition; }

void Input::HandleTouch(int fingerId, TouchPhase phase, Vec2 position, bool activatesWindow) {
    m_state.l_waiting.push_back({.m_kind = InputEvent::Kind::Finger,
                                 .i_code = fingerId,
                                 .b_activatesWindow = activatesWindow,
                                 .m_phase = phase,
                                 .v2_position = position});
}
void Input::MoveMouse(Vec2 position) {
    m_state.l_waiting.push_back({.m_kind = InputEvent::Kind::MouseMove, .v2_position = position});
}
void Input::Press(MouseButton button, bool down, bool activatesWindow) {
    m_state.l_waiting.push_back({.m_kind = InputEvent::Kind::MouseButton,
                                 .i_code = static_cast<int>(button),
                                 .b_isDown = down,
                                 .b_activatesWindow = activatesWindow});
}
void Input::TurnWheel(Vec2 notches) {
    m_state.l_waiting.push_back({.m_kind = InputEvent::Kind::Wheel, .v2_position = notches});
}
void Input::Press(Key key, bool down) {
    if (key == Key::None) return;
    m_state.l_waiting.push_back({.m_kind = InputEvent::Kind::Key, .i_code = static_cast<int>(key), .b_isDown = down});
}
void Input::Type(std::string_view text) {
    // Split at line breaks, because Enter must arrive as a single line feed.
    while (!text.empty()) {
        const size_t lineBreak = text.find('\n');
        const size_t length = lineBreak == 0 ? 1 : std::min(lineBreak, text.size());
        m_state.l_waiting.push_back({.m_kind = InputEvent::Kind::Text, .s_text = std::string(text.substr(0, length))});
        text.remove_prefix(length);
    }
}
void Input::Compose(std::string_view text) {
    m_state.l_waiting.push_back({.m_kind = InputEvent::Kind::Composition, .s_text = std::string(text)});
}
void Input::ReleaseAll() { m_state.l_waiting.push_back({.m_kind = InputEvent::Kind::ReleaseAll}); }

void Input::BeginFrame() {
    b_isTyping = b_hasTextFocus;
    m_state.m_mouse.BeginFrame();
    m_state.m_keys.BeginFrame();
    m_state.v2_wheel = {};
    m_state.s_typed.clear();
    AgeTouches();
    while (!m_state.l_waiting.empty() && !MustWait(m_state.l_waiting.front())) {
        HandleEvent(m_state.l_waiting.front());
        m_state.l_waiting.pop_front();
    }
    if (InputAbove::ask) ApplyCapture();
    UpdatePointers();
}

bool Input::HasPending() { return !m_state.l_waiting.empty(); }
void Input::Reset() {
    m_state = State{};
    SetTextFocus(false);
}
