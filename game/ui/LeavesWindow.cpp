#include "game/ui/LeavesWindow.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Widget.h"

#include <limits>

REGISTER_COMPONENT(LeavesWindow);

float VisibleRadius(const SceneObject& object) {
    float radius = 0;
    for (const Widget* widget : object.GetAllInChildren<Widget>(true)) {
        for (const Vec3& corner : widget->WorldCorners())
            radius = std::max(radius, Vec2(object.PointToLocal(corner)).Length());
    }
    return radius;
}

Vec3 WayOutOfWindow(const SceneObject& object, float radius, Vec3 place, Vec3 direction) {
    const SceneObject* parent = object.Parent();
    const Vec2 from = parent ? parent->PointToWorld(place) : place;
    const Vec2 way = parent ? parent->VectorToWorld(direction) : direction;
    if (way == Vec2{}) return {};
    // How often the object has to move by "way" until it has passed the edge in front of it.
    const Vec3 scale = object.Scale();
    const float size = radius * std::max(std::abs(scale.x), std::abs(scale.y));
    const auto steps = [size](float edge, float at, float step) {
        if (step == 0) return std::numeric_limits<float>::infinity();
        return step > 0 ? (edge + size - at) / step : (-edge - size - at) / step;
    };
    const float aspect = Screen::Aspect();  // the window is two world units high
    return direction * std::max(0.0f, std::min(steps(aspect, from.x, way.x), steps(1, from.y, way.y)));
}

void LeavesWindow::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_start);
    FIELD(b_end);
}

void LeavesWindow::OnCreate() {
    m_flight = Object().Get<TweenPosition>();
    if (!m_flight) return;
    v3_from = m_flight->from;
    v3_to = m_flight->to;
    f_duration = m_flight->duration;
    for (UITweener* tweener : Object().GetAll<UITweener>()) {
        if (tweener->duration == f_duration) l_tweeners.push_back(tweener);
    }
    m_flight->onReset.Add(this, &LeavesWindow::Begin);
}

void LeavesWindow::Begin() {
    f_radius = VisibleRadius(Object());
    Fit();
}

void LeavesWindow::Fit() {
    if (!m_flight) return;
    const Vec3 way = v3_to - v3_from;
    m_flight->from = b_start ? v3_from + WayOutOfWindow(Object(), f_radius, v3_from, -way) : v3_from;
    m_flight->to = b_end ? v3_to + WayOutOfWindow(Object(), f_radius, v3_to, way) : v3_to;
    const float duration = f_duration * (m_flight->to - m_flight->from).Length() / way.Length();
    for (const Ref<UITweener>& tweener : l_tweeners) tweener->duration = duration;
}
