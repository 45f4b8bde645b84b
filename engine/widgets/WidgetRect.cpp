#include "engine/widgets/WidgetRect.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LayoutList.h"

#include <bit>

namespace {

enum Side : size_t { LEFT, RIGHT, BOTTOM, TOP };

struct Hash {
    uint64_t i_value = 0x9E3779B97F4A7C15;
    void Add(uint32_t part) { i_value = (i_value ^ part) * 0x100000001B3; }
    void Add(float part) { Add(std::bit_cast<uint32_t>(part)); }
    void Add(const Rect& rect) {
        Add(rect.x);
        Add(rect.y);
        Add(rect.width);
        Add(rect.height);
    }
};

// Rects that are laid out only when enabled or after a change of the screen size.
void UpdateAfterResize() {
    LayoutList<WidgetRect>::ForEach([](WidgetRect& rect) {
        if (rect.GetAnchorUpdate() == AnchorUpdate::WhenEnabled) rect.UpdateAnchors();
    });
}

[[maybe_unused]] const bool b_isLaidOut = [] {
    Layout::OnRects.Add(LayoutList<WidgetRect>::UpdateAll);
    Layout::OnScreenResized.Add(UpdateAfterResize);
    return true;
}();

}  // namespace

void RectAnchor::Bind(Binder& binder) {
    binder.Field("target", m_target);
    binder.Field("fraction", f_fraction);
    binder.Field("offset", f_offset);
}

WidgetRect::~WidgetRect() { DisableLayout(); }

std::array<Vec3, 4> WidgetRect::WorldCorners() const {
    const Rect area = Area();
    const SceneObject& object = RectObject();
    return {object.PointToWorld({area.x, area.y}), object.PointToWorld({area.x, area.Top()}),
            object.PointToWorld({area.Right(), area.Top()}), object.PointToWorld({area.Right(), area.y})};
}

Rect WidgetRect::AreaInParent() const {
    const Rect area = Area();
    const Vec3 place = RectObject().LocalPosition(), scale = RectObject().LocalScale();
    return {place.x + area.x * scale.x, place.y + area.y * scale.y, area.width * scale.x, area.height * scale.y};
}

Vec2 WidgetRect::ShiftToCover(const Rect& content, const Rect& area, Vec2 pivot) {
    const auto shift = [](float low, float length, float areaLow, float areaLength, float side) {
        if (length <= areaLength) return areaLow + (areaLength - length) * side - low;
        if (low > areaLow) return areaLow - low;
        return std::max(areaLow + areaLength - low - length, 0.0f);
    };
    return {shift(content.x, content.width, area.x, area.width, pivot.x),
            shift(content.y, content.height, area.y, area.height, pivot.y)};
}

// --- anchors

bool WidgetRect::IsAnchored() const {
    return m_left.m_target || m_right.m_target || m_bottom.m_target || m_top.m_target;
}

void WidgetRect::SetAnchors(RectAnchor left, RectAnchor right, RectAnchor bottom, RectAnchor top) {
    if (m_left == left && m_right == right && m_bottom == bottom && m_top == top) return;
    m_left = left;
    m_right = right;
    m_bottom = bottom;
    m_top = top;
    MarkAnchorsChanged();
    EnableLayout();
}

void WidgetRect::AnchorTo(SceneObject& target, float left, float right, float bottom, float top) {
    SetAnchors({&target, 0, left}, {&target, 1, right}, {&target, 0, bottom}, {&target, 1, top});
}

void WidgetRect::MoveBy(Vec3 shift) {
    SceneObject& object = RectObject();
    object.SetLocalPosition(object.LocalPosition() + shift);
    for (RectAnchor* anchor : {&m_left, &m_right}) {
        if (anchor->m_target) anchor->f_offset += shift.x;
    }
    for (RectAnchor* anchor : {&m_bottom, &m_top}) {
        if (anchor->m_target) anchor->f_offset += shift.y;
    }
}

void WidgetRect::MarkAnchorsChanged() {
    i_anchorHash = 0;
    l_targets = {};
}

WidgetRect* WidgetRect::TargetRect(size_t side) {
    if (WidgetRect* known = l_targets[side].Get()) return known;
    const RectAnchor* anchors[] = {&m_left, &m_right, &m_bottom, &m_top};
    SceneObject* target = anchors[side]->m_target.Get();
    WidgetRect* found = target ? target->Get<WidgetRect>() : nullptr;
    l_targets[side] = found == this ? nullptr : found;
    return l_targets[side].Get();
}

void WidgetRect::FindEdges(size_t side, float& low, float& high, bool horizontal) {
    const RectAnchor* anchors[] = {&m_left, &m_right, &m_bottom, &m_top};
    const SceneObject& target = *anchors[side]->m_target;
    const SceneObject* parent = RectObject().Parent();
    WidgetRect* rect = TargetRect(side);
    // An object without a rect counts as a point.
    std::array<Vec3, 4> corners;
    corners.fill(target.Position());
    if (rect) corners = rect->WorldCorners();
    const Vec3 first = parent ? parent->PointToLocal(corners[0]) : corners[0];
    const Vec3 last = parent ? parent->PointToLocal(corners[2]) : corners[2];
    low = horizontal ? first.x : first.y;
    high = horizontal ? last.x : last.y;
}

void WidgetRect::UpdateAnchors() {
    if (!IsAnchored()) return;  // a panel without anchors always covers the screen
    Rect area = AreaInParent();
    const auto place = [this](const RectAnchor& anchor, size_t side) {
        if (!anchor.m_target) return 0.0f;
        float low = 0, high = 0;
        FindEdges(side, low, high, side <= RIGHT);
        return Maths::LerpUnclamped(low, high, anchor.f_fraction) + anchor.f_offset;
    };
    const auto arrange = [](bool hasLow, bool hasHigh, float low, float high, float& begin, float& length) {
        if (hasLow && hasHigh) length = std::max(high - low, 0.0f);
        if (hasLow)
            begin = low;
        else if (hasHigh)
            begin = high - length;
    };
    arrange(!!m_left.m_target, !!m_right.m_target, place(m_left, LEFT), place(m_right, RIGHT), area.x, area.width);
    arrange(!!m_bottom.m_target, !!m_top.m_target, place(m_bottom, BOTTOM), place(m_top, TOP), area.y, area.height);
    SetAreaInParent(area);
}

// --- layout

void WidgetRect::EnableLayout() {
    i_anchorHash = 0;
    const Component& component = RectComponent();
    if (IsAnchored() && component.IsActiveAndEnabled()) LayoutList<WidgetRect>::Add(*this);
}

void WidgetRect::DisableLayout() { LayoutList<WidgetRect>::Remove(*this); }

uint64_t WidgetRect::AnchorHash() {
    Hash mix;
    const SceneObject* parent = RectObject().Parent();
    mix.Add(parent ? parent->TransformVersion() : 0);
    const RectAnchor* anchors[] = {&m_left, &m_right, &m_bottom, &m_top};
    for (size_t side = LEFT; side <= TOP; ++side) {
        const SceneObject* target = anchors[side]->m_target.Get();
        if (!target) continue;
        WidgetRect* rect = TargetRect(side);
        if (rect) {
            rect->UpdateLayout();  // update the target first
            mix.Add(rect->Area());
        }
        mix.Add(target->TransformVersion());
        mix.Add(anchors[side]->f_offset);
        mix.Add(anchors[side]->f_fraction);
    }
    return mix.i_value | 1;
}

void WidgetRect::UpdateLayout() {
    if (i_layoutPass == Layout::RunCount() || i_layoutIndex < 0) return;
    i_layoutPass = Layout::RunCount();  // set first, in case two rects are anchored to each other
    if (m_update == AnchorUpdate::Never || (m_update == AnchorUpdate::WhenEnabled && i_anchorHash)) return;
    const uint64_t now = AnchorHash();
    if (now == i_anchorHash) return;
    i_anchorHash = now;
    UpdateAnchors();
}

void WidgetRect::BindAnchors(Binder& binder) {
    binder.Field("leftAnchor", m_left);
    binder.Field("rightAnchor", m_right);
    binder.Field("bottomAnchor", m_bottom);
    binder.Field("topAnchor", m_top);
    binder.Field("anchorUpdate", m_update);
}
