#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/WidgetRect.h"

#include <optional>

// Gives its object another place, size or order in windows wider than high; what isn't named stays. So one
// layout serves all windows:
//
//   "Grid": {"cellWidth": 166}, "WhenWide": {"anchors": {"rightAnchor": {"target": "Root"}}, "mostInLine": 1}
class WhenWide : public Component {
public:
    // The four sides of the widget on the same object, in place of its own.
    struct Anchors {
        RectAnchor m_left, m_right, m_bottom, m_top;
        void Bind(Binder& binder);
    };
    std::optional<Vec2> v2_position;
    std::optional<float> f_scale;
    std::optional<float> f_width, f_height;  // of the widget, or of what a panel shows
    std::optional<Anchors> m_anchors;
    std::optional<int> i_mostInLine;  // of the grid, or columns of the table
    std::optional<float> f_cellWidth, f_cellHeight;

    static bool IsWide();

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Follow();
    void Exchange();  // the values held here for those of the object
    Vec2 TakeSize(Vec2 before);
    bool b_isApplied = false;
};
