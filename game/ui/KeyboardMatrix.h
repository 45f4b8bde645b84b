#pragma once

#include <vector>

#include "engine/base/Tracked.h"
#include "engine/scene/Component.h"

class GenericMenuViewBtn;
class PictureWidget;

// The list's order for the arrow keys of one button. 0: nowhere; 1 and -1: the next or previous active button; any
// other number: that many entries further, if that button is active.
class KeyboardMatrix {
public:
    using Buttons = std::vector<Ref<GenericMenuViewBtn>>;
    using Entries = std::vector<KeyboardMatrix>;  // one for each button

    int i_up = 0, i_down = 0, i_left = 0, i_right = 0;
    int i_priority = 0;  // the button with the highest priority is selected first

    static KeyboardMatrix Horizontal() { return Both().SetUp(0).SetDown(0); }
    static KeyboardMatrix Vertical() { return Both().SetLeft(0).SetRight(0); }
    static KeyboardMatrix Both() { return Empty().SetLeft(-1).SetUp(-1).SetRight(1).SetDown(1); }
    static KeyboardMatrix Empty() { return {}; }

    KeyboardMatrix& SetUp(int move) { return i_up = move, *this; }
    KeyboardMatrix& SetDown(int move) { return i_down = move, *this; }
    KeyboardMatrix& SetLeft(int move) { return i_left = move, *this; }
    KeyboardMatrix& SetRight(int move) { return i_right = move, *this; }
    KeyboardMatrix& SetPriority(int priority) { return i_priority = priority, *this; }

    static int Validate(int current, const Buttons& buttons,
                        const Entries& entries);                     // -1: inactive
    static int Any(const Buttons& buttons, const Entries& entries);  // -1: none
    static int Up(int current, const Buttons& buttons, const Entries& entries);
    static int Down(int current, const Buttons& buttons, const Entries& entries);
    static int Left(int current, const Buttons& buttons, const Entries& entries);
    static int Right(int current, const Buttons& buttons, const Entries& entries);
};

// Arrow key navigation for a menu:
//
//   m_keys.Clear();                                          // when it opens
//   m_keys.Add(btn_play, KeyboardMatrix().SetPriority(1));
//   m_keys.Add(btn_share);
//   m_keys.Update();                                         // each frame while it is on top
//   if (isConfirmed) m_keys.Press();
//
// The arrow keys select the nearest button in their direction, wherever the window's shape has put it. An entry such as
// KeyboardMatrix::Horizontal() prefers the next button in the list, and leads there if there is none in the direction.
// The selected button is slightly brighter, and has a frame while the keys are in use (FocusFrame.h).
class KeyboardMenu {
public:
    int i_selected = -1;
    float f_gamma = 1.1f;  // brightness of the selected button

    void Clear();
    void Refill(const KeyboardMatrix::Buttons& buttons, const KeyboardMatrix& entry = {}, int selected = -1);
    void Add(GenericMenuViewBtn* button, const KeyboardMatrix& entry = {});
    void Update();  // moves and highlights the selection
    GenericMenuViewBtn* Selected() const;
    // The button that the arrow keys select first, even if disabled; nullptr: no buttons.
    GenericMenuViewBtn* MainButton() const;
    void Press();                                 // the selected button's action
    void PressMain();                             // as Press; without a selection, that of the main button
    static bool IsInUse() { return b_usesKeys; }  // the last input was a key, not a touch

private:
    void Highlight(int index, bool on) const;

    KeyboardMatrix::Buttons l_buttons;
    KeyboardMatrix::Entries l_entries;
    std::vector<std::vector<Ref<PictureWidget>>> l_sprites;  // per button
    int i_highlighted = -1;
    static inline bool b_usesKeys = false;
};

// Quits the program on Escape (the back key of phones).
class QuitOnEscapeOrBack : public Component {
public:
    void OnFrame() override;
};
