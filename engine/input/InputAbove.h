#pragma once

// Developer panels are above the game: they receive the input first and can capture it. A captured finger, button or
// key stays captured until it is released.
namespace InputAbove {

struct Captured {
    bool b_pointers = false;  // fingers and mouse buttons pressed in this frame, and the wheel
    bool b_keys = false;      // keys pressed in this frame, and typed text
};

// Called once per frame, after all events were processed. Null: there are no panels.
inline Captured (*ask)() = nullptr;

}  // namespace InputAbove
