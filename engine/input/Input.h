#pragma once

#include "engine/base/Maths.h"

#include <string>
#include <string_view>
#include <vector>

union SDL_Event;

// What the player's hands do, as it stands in this frame. Positions are in pixels of the picture,
// origin at the bottom left, y upwards.
//
// Events wait in a queue until the frame begins. What follows the press of a button, key or finger
// waits for the next frame, so a tap between two frames is still seen: down in one, up in the next.

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int i_index = 0;     // place among the fingers that are down
    int i_fingerId = 0;  // the same from began to ended
    TouchPhase m_phase = TouchPhase::Began;
    Vec2 v2_position;
    bool IsDown() const { return m_phase < TouchPhase::Ended; }
};

// Both blocks of the keyboard count alike. Enter is no key: it arrives as typed text.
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

    // --- fingers, in the order in which they came down
    static const std::vector<Touch>& Touches();
    // Fingers and, with MOUSE_ID, the mouse's primary button: each hand once. Widgets listen here.
    static const std::vector<Touch>& Pointers();

    // --- mouse
    static Vec2 MousePosition();
    static bool WentDown(MouseButton button);
    static bool IsHeld(MouseButton button);
    static bool WentUp(MouseButton button);
    static float Wheel();  // notches of this frame, upwards

    // The first finger is also the mouse, until somebody switches it off. Never the other way round.
    static void SetMouseFromTouch(bool on);

    // --- keys; without repeat
    static bool WentDown(Key key);
    static bool IsHeld(Key key);
    static bool WentUp(Key key);

    // --- typed text of this frame. Enter, from the number pad too, is exactly "\n"; Backspace comes
    // as "\b" with repeat, beside its key.
    static const std::string& TypedText();
    // What an input method is about to write; not yet text.
    static const std::string& Composition();
    // While a text field has the focus, letters, digits and signs are no keys.
    static void SetTextFocus(bool on);
    static bool HasTextFocus() { return b_hasTextFocus; }

    // --- hands, real ones and the driver's
    static void Handle(const SDL_Event& event);
    static void Finger(int fingerId, TouchPhase phase, Vec2 position);
    static void MoveMouse(Vec2 position);
    static void Press(MouseButton button, bool down);
    static void TurnWheel(float notches);
    static void Press(Key key, bool down);
    static void Type(std::string_view text);
    static void Compose(std::string_view text);
    // The window lost the focus: nothing stays held, and fingers are cancelled.
    static void ReleaseAll();

    // Events of the system count in the window's units from the top left, the game in the picture's.
    static void SetSizes(Vec2 window, Vec2 picture);
    static Vec2 FromWindow(Vec2 point);

    // Takes what has come in. Called by the frame alone.
    static void BeginFrame();
    static bool HasWaiting();  // events wait for the next frame
    static void Reset();       // for tests

    // "Left", "A", "7", "Escape"; None when unknown.
    static Key KeyByName(std::string_view name);

private:
    static inline bool b_hasTextFocus = false;
};
