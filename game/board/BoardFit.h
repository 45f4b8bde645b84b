#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/Shown.h"

class WidgetRect;

// On a widget of the screens: the part of the window that a board may fill.
class BoardArea : public Component {
public:
    static inline Shown<BoardArea> Instance;
    void OnCreate() override { Instance = this; }
};

// Above everything that belongs to a board: makes it as large as its area allows, and moves it only as far as
// it would leave that area. Without an area the window is it.
class BoardFit : public Component {
public:
    // What is needed with tall buildings in the last row, own units; in wide windows perhaps another part.
    Rect m_board{-360, -220, 720, 500};
    Rect m_wide;

    void OnEnable() override { m_seen = {}; }
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    Rect FindArea() const;  // in the parent's units
    void Fit(const Rect& area);
    Rect m_seen;
};
