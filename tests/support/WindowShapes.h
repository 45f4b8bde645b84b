#pragma once

#include "engine/draw/Screen.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/Widget.h"

#include <algorithm>

// Windows from a tall phone to two screens beside each other, in small sizes.
namespace WindowShapes {

inline constexpr Vec2 ALL[] = {{360, 840}, {360, 640}, {640, 360}, {840, 360}, {1280, 360}};

inline void Resize(Vec2 size) {
    Window::SetSize(int(size.x), int(size.y));
    Screen::SetSizeWithoutWindow(int(size.x), int(size.y));
    Layout::OnScreenResized();
}

// Whether any widget of the object is inside the window.
inline bool IsVisible(const SceneObject& object) {
    const Rect window{-Screen::Aspect(), -1, 2 * Screen::Aspect(), 2};
    return std::ranges::any_of(object.GetAllInChildren<Widget>(), [&](Widget* widget) {
        const auto corners = widget->WorldCorners();
        const auto [left, right] = std::ranges::minmax(corners, {}, &Vec3::x);
        const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vec3::y);
        return window.Overlaps({left.x, bottom.y, right.x - left.x, top.y - bottom.y});
    });
}

}  // namespace WindowShapes
