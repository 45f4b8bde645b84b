#include "engine/widgets/Panel.h"

#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LayoutList.h"

REGISTER_COMPONENT(Panel);

namespace {

[[maybe_unused]] const bool b_arePanelsLaidOut = (Layout::OnPanels.Add(LayoutList<Panel>::UpdateAll), true);

Rect Around(Vec2 centre, Vec2 size) { return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y}; }

// Converts an axis-aligned area from one object's units to another's.
Rect ConvertArea(const Rect& area, const SceneObject& from, const SceneObject& to) {
    const Vec2 a = to.PointToLocal(from.PointToWorld({area.x, area.y}));
    const Vec2 b = to.PointToLocal(from.PointToWorld({area.Right(), area.Top()}));
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

}  // namespace

void Panel::Bind(Binder& binder) {
    Component::Bind(binder);
    int depth = Depth(), order = SortingOrder();
    FIELD(depth);
    binder.Field("sortingOrder", order);
    SetDepth(depth);
    SetSortingOrder(order);
    binder.Field("alpha", f_alpha);
    binder.Field("clips", b_clips);
    binder.Field("clipCentre", v2_clipCentre);
    binder.Field("clipSize", v2_clipSize);
    binder.Field("clipOffset", v2_clipOffset);
    binder.Field("softness", v2_softness);
    BindAnchors(binder);
}

void Panel::OnEnable() {
    m_state.Attach(Object());
    LayoutList<Panel>::Add(*this);
    EnableLayout();
    b_isChanged = true;
    UpdateLayout();  // apply the new alpha before drawing
}

void Panel::OnDisable() {
    DisableLayout();
    LayoutList<Panel>::Remove(*this);
    m_state.Detach();
}

void Panel::OnFieldsChanged() {
    b_isChanged = true;
    MarkAnchorsChanged();
    if (IsActiveAndEnabled()) EnableLayout();
}

void Panel::SetAlpha(float alpha) {
    if (f_alpha == alpha) return;
    f_alpha = alpha;
    b_isChanged = true;
}

void Panel::SetClips(bool clips) {
    if (b_clips == clips) return;
    b_clips = clips;
    b_isChanged = true;
}

void Panel::SetClipRegion(Vec2 centre, Vec2 size) {
    if (v2_clipCentre == centre && v2_clipSize == size) return;
    v2_clipCentre = centre;
    v2_clipSize = size;
    b_isChanged = true;
}

void Panel::SetClipOffset(Vec2 offset) {
    if (v2_clipOffset == offset) return;
    v2_clipOffset = offset;
    b_isChanged = true;
}

void Panel::SetSoftness(Vec2 softness) {
    if (v2_softness == softness) return;
    v2_softness = softness;
    b_isChanged = true;
}

void Panel::SetClipTexture(TexturePtr texture) {
    if (m_clipTexture == texture) return;
    m_clipTexture = std::move(texture);
    b_isChanged = true;
}

// --- area

Rect Panel::Area() const {
    if (b_clips || v2_clipSize != Vec2{}) return Around(v2_clipCentre + v2_clipOffset, v2_clipSize);
    Rect screen{-Screen::Aspect(), -1, 2 * Screen::Aspect(), 2};
    for (const Camera* camera : Camera::All()) {
        if (!camera->Sees(Object().Layer())) continue;
        screen = camera->VisibleArea();
        break;
    }
    const Vec2 low = Object().PointToLocal({screen.x, screen.y});
    const Vec2 high = Object().PointToLocal({screen.Right(), screen.Top()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Moves the area instead of the object, because the content may be scrolled.
void Panel::SetAreaInParent(const Rect& areaInParent) {
    const Vec3 position = Object().LocalPosition(), scale = Object().LocalScale();
    if (scale.x == 0 || scale.y == 0) return;
    const Vec2 middle = areaInParent.Centre() - Vec2(position);
    const Vec2 centre = Vec2{middle.x / scale.x, middle.y / scale.y} - v2_clipOffset;
    const Vec2 size{areaInParent.width / scale.x, areaInParent.height / scale.y};
    if (v2_clipCentre == centre && v2_clipSize == size) return;
    SetClipRegion(centre, size);
    OnAreaPlaced();
}

Vec4 Panel::FinalClipRegion() const {
    const Rect area = Area();
    return {area.Centre().x, area.Centre().y, area.width, area.height};
}

bool Panel::Shows(Vec3 position) const {
    const Panel* above = Above();
    if (b_clips && !Area().Contains(Object().PointToLocal(position))) return false;
    return !above || above->Shows(position);
}

Panel* Panel::Of(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        Panel* panel = above->Get<Panel>();
        if (panel && panel->m_state.IsAttached()) return panel;
    }
    return nullptr;
}

Panel* Panel::Above() const {
    const SceneObject* parent = Object().Parent();
    return parent ? Of(*parent) : nullptr;
}

bool Panel::HasClippingParent() const {
    for (const Panel* above = Above(); above; above = above->Above()) {
        if (above->b_clips) return true;
    }
    return false;
}

float Panel::FinalAlpha() const {
    const Panel* above = Above();
    return f_alpha * (above ? above->FinalAlpha() : 1);
}

// --- layout

void Panel::UpdateLayout() {
    if (i_lastRun == Layout::RunCount() && !b_isChanged) return;
    i_lastRun = Layout::RunCount();
    const uint32_t version = Object().TransformVersion();
    if (i_transformVersion != version || i_treeVersion != PanelState::TreeVersion()) {
        m_above = Above();
        i_treeVersion = PanelState::TreeVersion();
        b_isChanged = true;
    }
    i_transformVersion = version;
    Panel* above = m_above.Get();
    if (above) above->UpdateLayout();  // update the panels above first
    if (above && i_aboveVersion != above->i_version) b_isChanged = true;
    if (!b_isChanged) return;
    b_isChanged = false;
    ++i_version;
    i_aboveVersion = above ? above->i_version : 0;
    m_state.SetAlpha(f_alpha * (above ? above->m_state.Alpha() : 1));
    ApplyClip(above);
}

void Panel::ApplyClip(const Panel* above) {
    const bool isCutAbove = above && above->m_state.Clips();
    if (!b_clips && !isCutAbove) return m_state.RemoveClip();
    Rect area = Area();
    Vec2 softness = v2_softness;
    if (isCutAbove) {
        const ClipArea& outer = above->m_state.Clip();
        const Rect own = area, outside = ConvertArea(Around(outer.v2_centre, outer.v2_size), above->Object(), Object());
        area = b_clips ? own.Intersection(outside) : outside;
        // On each axis, use the softness of the panel with the tighter edges.
        const bool isNarrower = outside.x > own.x && outside.Right() < own.Right();
        const bool isLower = outside.y > own.y && outside.Top() < own.Top();
        const float scale = outer.v2_size.y > 0 ? outside.height / outer.v2_size.y : 0;
        if (!b_clips || isNarrower) softness.x = outer.v2_softness.x * scale;
        if (!b_clips || isLower) softness.y = outer.v2_softness.y * scale;
    }
    m_state.SetClip({.v2_centre = area.Centre(),
                     .v2_size = {area.width, area.height},
                     .v2_softness = softness,
                     .m_texture = b_clips ? m_clipTexture : nullptr});
}
