#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/WidgetRect.h"

#include <optional>

// Overrides position, size or grid settings of its object in windows wider than high. Values that aren't given don't
// change. So one layout serves all window shapes:
//
//   "Grid": {"cellWidth": 166}, "WhenWide": {"anchors": {"rightAnchor": {"target": "Root"}}, "mostInLine": 1}
//
// "square" contains other values for nearly square windows. Each of them needs a value for wide windows, too.
//
// It owns these values: whatever else has changed them is lost when the window changes its shape. To move the object
// in another way as well, use MoveBy, or move a child. Hidden objects are arranged as well, from the moment they are
// loaded.
class WhenWide : public Component {
public:
    // Anchors for the four sides of the widget on the same object.
    struct Anchors {
        RectAnchor m_left, m_right, m_bottom, m_top;
        void Bind(Binder& binder);
    };
    struct Values {
        std::optional<Vec2> v2_position;
        std::optional<float> f_scale;
        std::optional<float> f_width, f_height;  // of the widget, or of the panel's clip area
        std::optional<Anchors> m_anchors;
        std::optional<int> i_maxPerLine;  // of the grid, or the number of columns of the table
        std::optional<float> f_cellWidth, f_cellHeight;
        void Override(const Values& other);  // takes over the values that the other one has
        void Bind(Binder& binder);
    };
    Values m_wide;
    std::optional<Values> m_square;

    // Whether this object uses its wide arrangement.
    static bool IsWide(const SceneObject& object);
    static bool IsNearlySquare();  // the window

    // Moves it away from its position in wide windows.
    void MoveBy(Vec2 shift);

    void OnFieldsChanged() override { Begin(); }
    void OnCreate() override { Begin(); }  // added by code
    void Bind(Binder& binder) override;

private:
    void Begin();
    void UpdateLayout();
    bool UpdateShape();            // returns false if nothing has changed
    Values CurrentValues() const;  // those for the window's shape
    Values Read() const;           // the object's current values, as far as they are overridden
    void Apply(const Values& values);
    void Place(Vec2 position);

    Values m_tall;
    Vec2 v2_shift;
    bool b_isApplied = false;  // m_wide
    bool b_isSquare = false;   // m_square is applied
    bool b_hasBegun = false;
};

// Marks an object whose children surround a board. They use their wide arrangement in nearly square windows, too:
// between controls above and below it, the board would be small. Disabled, it excludes an object below another one.
class AroundBoard : public Component {
public:
    void OnCreate() override { Fit(); }
    void OnFrame() override { Fit(); }

private:
    void Fit() const;
};
