#pragma once

#include "engine/base/Maths.h"

#include <string>
#include <string_view>
#include <vector>

union SDL_Event;

// State of all input devices in the current frame. Positions are in pixels of the picture, with the origin at the
// bottom left.
//
// Events are queued until the frame begins. After a press, further events of the same button, key or finger wait for
// the next frame. So a tap between two frames isn't lost: down in one frame, up in the next.
//
// A press that gives the focus to the window may only have meant the window. So it is reported to widgets, with a mark,
// but neither as a finger nor as a mouse button: it can press a button, but nothing else follows it.

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int i_index = 0;     // index among the current fingers
    int i_fingerId = 0;  // stays the same from Began to Ended
    TouchPhase m_phase = TouchPhase::Began;
    Vec2 v2_position;
    bool b_activatesWindow = false;  // this press gave the focus to the window; only in Input::Pointers()
    bool IsDown() const { return m_phase < TouchPhase::Ended; }
};

// Keys of the number pad count as the normal ones. Enter isn't a key: it arrives as typed text.
enum class Key {
    None,
    Escape,
    Tab,
    Space,
    Backspace,
    Delete,
    Home,
    End,
    PageUp,
    PageDown,
    Up,
    Down,
    Left,
    Right,
    Plus,
    Minus,
    Equals,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Shift,
    Control,
    Alt,
    COUNT
};

enum class MouseButton { Primary, Secondary, Middle, COUNT };

class Input {
public:
    static constexpr int MOUSE_ID = -1;

    // --- fingers, in the order in which they touched the screen
    static const std::vector<Touch>& Touches();
    // All fingers and, with MOUSE_ID, the mouse's primary button, without duplicates. Used by the widgets.
    static const std::vector<Touch>& Pointers();

    // --- mouse
    static Vec2 MousePosition();
    static bool WentDown(MouseButton button);
    static bool IsHeld(MouseButton button);
    static bool WentUp(MouseButton button);
    static Vec2 Wheel();  // notches in this frame; positive: up and right. Trackpads report fractions

    // Whether the first finger also acts as the mouse (default). The mouse never acts as a finger.
    static void SetMouseFromTouch(bool on);

    // --- keys, without key repeat
    static bool WentDown(Key key);
    static bool IsHeld(Key key);
    static bool WentUp(Key key);

    // --- text typed in this frame. Enter, also on the number pad, is a single line feed. Backspace arrives as a
    // backspace character (with key repeat) in addition to its key.
    static const std::string& TypedText();
    // Unfinished text of an input method.
    static const std::string& Composition();
    // While a text field has the focus, letters, digits and punctuation aren't reported as keys.
    static void SetTextFocus(bool on);
    static bool HasTextFocus() { return b_hasTextFocus; }
    // Where the text cursor is in the picture. Input methods show their list of characters below it.
    static void SetTextCursor(const Rect& cursor);
    // Whether the keys of this frame belong to a text field, because it had the focus when they were pressed. That
    // includes the key that ends the input.
    static bool IsTyping() { return b_isTyping; }

    // --- events, from the system and from the driver
    static void Handle(const SDL_Event& event);
    static void HandleTouch(int fingerId, TouchPhase phase, Vec2 position, bool activatesWindow = false);
    static void MoveMouse(Vec2 position);
    static void Press(MouseButton button, bool down, bool activatesWindow = false);
    static void TurnWheel(Vec2 notches);
    static void Press(Key key, bool down);
    static void Type(std::string_view text);
    static void Compose(std::string_view text);
    // Called when the window loses the focus: releases all buttons and keys and cancels all fingers.
    static void ReleaseAll();

    // System events use the window's units with the origin at the top left, the game uses pixels of the picture.
    static void SetSizes(Vec2 window, Vec2 picture);
    static Vec2 FromWindow(Vec2 point);

    // Processes the queued events. Only called by the frame loop.
    static void BeginFrame();
    static bool HasPending();  // events wait for the next frame
    static void Reset();       // for tests

    // "Left", "A", "7", "Escape"; None if unknown.
    static Key KeyByName(std::string_view name);

private:
    static inline bool b_hasTextFocus = false;
    static inline bool b_isTyping = false;
};
