#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"

class WidgetRect;

// Added to a widget: marks the part of the window that a board may fill.
class BoardArea : public Component {
public:
    float f_lowered = 0;  // how much lower the board is, in own units: something above it needs room

    static inline VisibleInstance<BoardArea> Instance;
    void OnCreate() override { Instance = this; }
};

// Below a plate that is in the lower right corner of wide windows: while it is visible, the board makes room for it.
class BesideBoard : public Component {
public:
    static inline VisibleInstance<BesideBoard> Instance;
    void OnCreate() override { Instance = this; }
};

// Scales everything that belongs to a board to its area, and moves it only if it would leave the area. Without an area
// it uses the window.
class BoardFit : public Component {
public:
    // The required space in own units, including tall buildings in the last row. Wide windows may use another part.
    Rect m_boardArea{-360, -220, 720, 500};
    Rect m_wideBoardArea;
    bool b_isCentred = false;  // centres this part, instead of keeping (0, 0) in the middle of the screen if possible
    float f_tallMiddle = 0;    // where a centred part has its middle in tall windows, if there is room

    void OnEnable() override { m_lastArea = {}; }
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    Rect FindArea() const;  // in the parent's units
    Rect ToParent(Vec3 low, Vec3 high) const;
    float FindShift() const;  // in the parent's units
    void Fit(const Rect& area);
    // Beside a plate, the board is smaller than its area allows.
    const WidgetRect* FindPlate() const;
    float FindClearShare(const WidgetRect& plate) const;
    void ApplyShare();

    Rect m_lastArea;
    float f_lastShift = 0;
    Vec2 v2_fullPosition;
    float f_fullScale = 1, f_share = 1;
};
