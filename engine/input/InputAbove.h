#pragma once

// Panels for developers lie above the game: they see the player's hands first, and the game doesn't get what
// they take. A finger, button or key that was taken when it went down stays theirs until it is let go.
namespace InputAbove {

struct Taken {
    bool b_hands = false;  // those that came down in this frame, and the wheel
    bool b_keys = false;   // the same, and typed text
};

// Asked once a frame, when all has come in; Input then tells everything. None: the game is alone.
inline Taken (*ask)() = nullptr;

}  // namespace InputAbove
