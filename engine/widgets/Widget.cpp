#include "engine/widgets/Widget.h"

#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"

#include <unordered_map>

REGISTER_COMPONENT(Widget);

namespace {

// The enabled widgets that fade their children, by object.
std::unordered_map<const SceneObject*, const Widget*>& Faders() {
    static auto* faders = new std::unordered_map<const SceneObject*, const Widget*>();
    return *faders;
}

}  // namespace

void Widget::Bind(Binder& binder) {
    Drawable::Bind(binder);
    binder.Field("width", i_width);
    binder.Field("height", i_height);
    binder.Field("pivot", v2_pivot);
    binder.Field("aspectRule", m_aspectRule);
    binder.Field("aspectRatio", f_aspectRatio);
    binder.Field("fadesChildren", b_fadesChildren);
    BindAnchors(binder);
}

void Widget::OnFieldsChanged() {
    Drawable::OnFieldsChanged();
    i_width = std::max(i_width, 0);
    i_height = std::max(i_height, 0);
    MarkAnchorsChanged();
    OnSizeChanged();
    if (IsActiveAndEnabled()) EnableLayout();
}

void Widget::OnEnable() {
    Drawable::OnEnable();
    EnableLayout();
    f_filledAlpha = -1;
    if (b_fadesChildren) Faders()[&Object()] = this;
}

void Widget::OnDisable() {
    DisableLayout();
    if (b_fadesChildren) {
        Faders().erase(&Object());
        MarkChildrenChanged(Object());
    }
    Drawable::OnDisable();
}

// --- size

void Widget::SetSize(int width, int height) {
    width = std::max(width, 0);
    height = std::max(height, 0);
    if (m_aspectRule == AspectRule::ByWidth) height = Maths::RoundToInt(static_cast<float>(width) / f_aspectRatio);
    if (m_aspectRule == AspectRule::ByHeight) width = Maths::RoundToInt(static_cast<float>(height) * f_aspectRatio);
    if (i_width == width && i_height == height) return;
    i_width = width;
    i_height = height;
    MarkChanged();
    OnSizeChanged();
}

void Widget::SetAspectRule(AspectRule rule) {
    if (m_aspectRule == rule) return;
    m_aspectRule = rule;
    if (i_width > 0 && i_height > 0) f_aspectRatio = static_cast<float>(i_width) / static_cast<float>(i_height);
}

void Widget::SetPivot(Vec2 pivot) {
    if (v2_pivot == pivot) return;
    const Rect area = AreaInParent();
    v2_pivot = pivot;
    SetAreaInParent(area);
    MarkChanged();
}

Rect Widget::Area() const {
    const Vec2 size{static_cast<float>(i_width), static_cast<float>(i_height)};
    return {-v2_pivot.x * size.x, -v2_pivot.y * size.y, size.x, size.y};
}

void Widget::SetAreaInParent(const Rect& areaInParent) {
    const Vec3 scale = Object().LocalScale();
    const auto length = [](float inParent, float by) { return Maths::RoundToInt(by != 0 ? inParent / by : 0); };
    SetSize(length(areaInParent.width, scale.x), length(areaInParent.height, scale.y));
    Object().SetLocalPosition({areaInParent.x + v2_pivot.x * areaInParent.width,
                               areaInParent.y + v2_pivot.y * areaInParent.height, Object().LocalPosition().z});
}

// --- alpha

void Widget::SetFadesChildren(bool fades) {
    if (b_fadesChildren == fades) return;
    b_fadesChildren = fades;
    if (fades && IsActiveAndEnabled()) Faders()[&Object()] = this;
    if (!fades) Faders().erase(&Object());
    MarkChildrenChanged(Object());
}

float Widget::ExtraAlpha() const {
    const auto& faders = Faders();
    if (faders.empty()) return 1;
    float alpha = 1;
    for (const SceneObject* above = Object().Parent(); above; above = above->Parent()) {
        const auto found = faders.find(above);
        if (found != faders.end()) alpha *= found->second->Alpha();
    }
    return alpha;
}

void Widget::MarkChildrenChanged(const SceneObject& object) {
    for (const SceneObject* child : object.Children()) {
        for (const auto& component : child->Components()) {
            if (auto* widget = dynamic_cast<Widget*>(component.get())) widget->MarkChanged();
        }
        MarkChildrenChanged(*child);
    }
}

void Widget::OnFill(Geometry&) {
    if (!b_fadesChildren || f_filledAlpha == Alpha()) return;
    f_filledAlpha = Alpha();
    MarkChildrenChanged(Object());
}

// --- bounds of many widgets

namespace {

struct BoundingBox {
    Vec2 v2_low{1e30f, 1e30f}, v2_high{-1e30f, -1e30f};
    void Add(Vec2 point) {
        v2_low = {std::min(v2_low.x, point.x), std::min(v2_low.y, point.y)};
        v2_high = {std::max(v2_high.x, point.x), std::max(v2_high.y, point.y)};
    }
};

void AddBelow(const SceneObject& object, const SceneObject& seenFrom, bool inactiveToo, BoundingBox& box) {
    for (const auto& component : object.Components()) {
        const auto* widget = dynamic_cast<const Widget*>(component.get());
        if (!widget || widget->IsDestroyed() || (!inactiveToo && !widget->IsEnabled())) continue;
        for (const Vec3& corner : widget->WorldCorners()) box.Add(seenFrom.PointToLocal(corner));
    }
    for (const SceneObject* child : object.Children()) {
        const bool counts = !child->IsDestroyed() && (inactiveToo || child->IsActiveSelf());
        if (counts) AddBelow(*child, seenFrom, inactiveToo, box);
    }
}

}  // namespace

Rect Widgets::BoundsBelow(const SceneObject& object, const SceneObject* seenFrom, bool inactiveToo) {
    BoundingBox box;
    AddBelow(object, seenFrom ? *seenFrom : object, inactiveToo, box);
    if (box.v2_high.x < box.v2_low.x) return {};
    return {box.v2_low.x, box.v2_low.y, box.v2_high.x - box.v2_low.x, box.v2_high.y - box.v2_low.y};
}

float Widgets::PixelsPerUnit(const SceneObject& object) {
    float pixels = static_cast<float>(Screen::Height()) / 2;  // pixels per world unit
    for (const Camera* camera : Camera::All()) {
        if (!camera->Sees(object.Layer())) continue;
        pixels = camera->TargetSize().y / 2 / std::max(camera->f_halfHeight, 1e-6f);
        break;
    }
    return object.WorldMatrix().v3_y.Length() * pixels;
}
