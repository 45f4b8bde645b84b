#include "game/ui/LayoutAdapters.h"

#include "engine/data/Binder.h"
#include "engine/widgets/UiCamera.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(ReverseScale);
REGISTER_COMPONENT(FitHeight);
REGISTER_COMPONENT(ColumnAtEdge);
REGISTER_COMPONENT(ClearOfColumn);
REGISTER_COMPONENT(WidgetDepthOffset);
REGISTER_COMPONENT(PanelOffset);
REGISTER_COMPONENT(DisableGridItemIfNonOverlap);
REGISTER_COMPONENT(DisableCameraIfNotFirstCamera);
REGISTER_COMPONENT(PhoneXHeightAdapter);
REGISTER_COMPONENT(SearchButtonOffset);
REGISTER_COMPONENT(UIRectTool);

// --- ReverseScale

void ReverseScale::updateScale() {
    if (!scaleWithResolution) scaleWithResolution = Object().GetInParents<ScaleWithResolution>();
    if (scaleWithResolution) Object().SetLocalScale(scaleWithResolution->reverseScale());
}

void ReverseScale::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(scaleWithResolution);
    binder.Method("updateScale", this, &ReverseScale::updateScale);
}

// --- FitHeight

void FitHeight::Fit() {
    constexpr float MAX_WIDE_SCALE = 1.25f;
    const Panel* screen = Panel::Of(Object());
    if (!screen) return;
    const Rect area = screen->Area();
    const bool isWide = WhenWide::IsWide(Object());
    float scale = std::min(isWide ? MAX_WIDE_SCALE : 1, area.height / f_height);
    if (isWide && f_wideWidth > 0) scale = std::min(scale, area.width / f_wideWidth);
    if (plate) {
        const Vec2 around{32, isWide ? 200.0f : 130.0f};  // space for the counters above
        const Vec2 needed = Vec2{static_cast<float>(plate->Width()), static_cast<float>(plate->Height())} + around;
        scale = std::min({isWide ? MAX_WIDE_SCALE : 1, area.width / needed.x, area.height / needed.y});
        if (plate->Object().Parent() == &Object()) scale = std::min(scale, ScaleBelowCounters(area));
    }
    Object().SetLocalScale(scale);
}

float FitHeight::ScaleBelowCounters(const Rect& area) const {
    constexpr float COUNTERS_HEIGHT = 92;
    const float edge = plate->Object().LocalPosition().y + plate->Area().Top();
    const float above = -Object().Parent()->PointToLocal({}).y;  // distance to the centre of the screen
    return (area.height / 2 - COUNTERS_HEIGHT - above) / edge;
}

void FitHeight::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("height", f_height);
    binder.Field("wideWidth", f_wideWidth);
    FIELD(plate);
}

// --- ColumnAtEdge

void ColumnAtEdge::UpdateLayout() {
    constexpr float MAX_EXTRA_WIDTH = 800;
    const FitHeight* fit = Object().GetInParents<FitHeight>();
    const Panel* screen = Panel::Of(Object());
    auto* place = Object().Get<WhenWide>();
    if (!fit || !screen || !place) return;
    const float left = screen->Area().width / fit->Object().LocalScale().x - fit->f_wideWidth;
    place->MoveBy({std::clamp(left, 0.0f, MAX_EXTRA_WIDTH) / 2, 0});
}

// --- ClearOfColumn

void ClearOfColumn::UpdateLayout() {
    auto* place = Object().Get<WhenWide>();
    if (!place || !place->m_wide.v2_position || !column) return;
    const float usual = place->m_wide.v2_position->x;
    const float farthest = Object().Parent()->PointToLocal(column->PointToWorld(Vec2{-f_distance, 0})).x;
    const float inwards = std::max(std::abs(usual) - farthest, 0.0f);
    place->MoveBy({usual > 0 ? -inwards : inwards, 0});
}

void ClearOfColumn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(column);
    binder.Field("distance", f_distance);
}

// --- WidgetDepthOffset

void WidgetDepthOffset::OnFrame() {
    if (b_inited) return;
    const SceneObject* parent = Object().Parent();
    if (!widget && parent) widget = parent->GetInParents<Widget>();
    Widget* own = Object().Get<Widget>();
    if (!widget || !own) return;
    own->SetDepth(widget->Depth() + depthOffset);
    b_inited = true;
}

void WidgetDepthOffset::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(widget);
    FIELD(depthOffset);
}

// --- PanelOffset

void PanelOffset::OnCreate() {
    if (!panel) panel = Object().Get<Panel>();
}

void PanelOffset::OnFrame() {
    if (panel && targetPanel) panel->SetDepth(targetPanel->Depth() + i_offset);
}

void PanelOffset::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(targetPanel);
    FIELD(panel);
    FIELD(i_offset);
}

// --- DisableGridItemIfNonOverlap

void DisableGridItemIfNonOverlap::OnFrame() {
    if (!panel || !grid) return;
    if (Object().ChildCount() == i_children && panel->ClipOffset() == v2_lastClipOffset) return;
    i_children = Object().ChildCount();
    v2_lastClipOffset = panel->ClipOffset();
    UpdateCellVisibility();
}

// An item that only touches the edge is not visible.
void DisableGridItemIfNonOverlap::UpdateCellVisibility() const {
    const Vec4 region = panel->FinalClipRegion();  // centre and size
    const float reachX = (region.z + grid->f_cellWidth) / 2, reachY = (region.w + grid->f_cellHeight) / 2;
    for (SceneObject* child : Object().Children()) {
        const Vec3 place = panel->Object().PointToLocal(child->Position());
        child->SetActive(std::abs(place.x - region.x) < reachX && std::abs(place.y - region.y) < reachY);
    }
}

void DisableGridItemIfNonOverlap::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(panel);
    FIELD(grid);
}

// --- others

void DisableCameraIfNotFirstCamera::OnCreate() {
    const UiCamera* first = UiCamera::Current();
    Camera* own = Object().Get<Camera>();
    if (own && first && &first->Object() != &Object()) own->SetEnabled(false);
}

void SearchButtonOffset::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    binder.Method("searchUIButtonOffset", this, &SearchButtonOffset::searchUIButtonOffset);
    binder.Method("updateUIOffset", this, &SearchButtonOffset::updateUIOffset);
}

void UIRectTool::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("_FindAll", this, &UIRectTool::FindAll_);
}
