#include "game/ui/WhenWide.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(WhenWide);

namespace {

// A scrolled list was moved by its clip offset.
Vec2 ScrolledBy(const SceneObject& object) {
    const auto* panel = object.Get<Panel>();
    return panel && panel->Clips() ? panel->ClipOffset() * Vec2(object.LocalScale()) : Vec2{};
}

}  // namespace

void WhenWide::Anchors::Bind(Binder& binder) {
    binder.Field("leftAnchor", m_left);
    binder.Field("rightAnchor", m_right);
    binder.Field("bottomAnchor", m_bottom);
    binder.Field("topAnchor", m_top);
}

void WhenWide::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("position", v2_position);
    binder.Field("scale", f_scale);
    binder.Field("width", f_width);
    binder.Field("height", f_height);
    binder.Field("anchors", m_anchors);
    binder.Field("mostInLine", i_mostInLine);
    binder.Field("cellWidth", f_cellWidth);
    binder.Field("cellHeight", f_cellHeight);
}

bool WhenWide::IsWide() { return Screen::Aspect() > 1; }

// Hidden screens are updated too once they have been shown, so that they open with the right layout.
void WhenWide::OnCreate() {
    Layout::OnScreenResized.Add(this, &WhenWide::Follow);
    Follow();
}

void WhenWide::Follow() {
    if (b_isApplied == IsWide()) return;
    b_isApplied = !b_isApplied;
    Exchange();
}

Vec2 WhenWide::TakeSize(Vec2 before) {
    const Vec2 taken{f_width.value_or(before.x), f_height.value_or(before.y)};
    if (f_width) f_width = before.x;
    if (f_height) f_height = before.y;
    return taken;
}

void WhenWide::Exchange() {
    SceneObject& object = Object();
    // Its anchors may not cover this axis otherwise.
    if (m_anchors && !v2_position) v2_position = Vec2(object.LocalPosition());
    if (v2_position) {
        const Vec2 scrolled = ScrolledBy(object);
        const Vec3 place = object.LocalPosition();
        object.SetLocalPosition({v2_position->x - scrolled.x, v2_position->y - scrolled.y, place.z});
        v2_position = Vec2(place) + scrolled;
    }
    if (f_scale) {
        const float scale = object.LocalScale().x;
        object.SetLocalScale(*f_scale);
        f_scale = scale;
    }
    if (auto* widget = object.Get<Widget>()) {
        const Vec2 size = TakeSize({static_cast<float>(widget->Width()), static_cast<float>(widget->Height())});
        widget->SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    }
    if (auto* panel = object.Get<Panel>(); panel && panel->Clips()) {
        panel->SetClipRegion(panel->ClipCentre(), TakeSize(panel->ClipSize()));
    }
    if (auto* rect = object.Get<WidgetRect>(); rect && m_anchors) {
        const Anchors before{rect->LeftAnchor(), rect->RightAnchor(), rect->BottomAnchor(), rect->TopAnchor()};
        rect->SetAnchors(m_anchors->m_left, m_anchors->m_right, m_anchors->m_bottom, m_anchors->m_top);
        m_anchors = before;
    }
    if (auto* grid = object.Get<Grid>()) {
        if (i_mostInLine) std::swap(*i_mostInLine, grid->i_mostInLine);
        if (f_cellWidth) std::swap(*f_cellWidth, grid->f_cellWidth);
        if (f_cellHeight) std::swap(*f_cellHeight, grid->f_cellHeight);
        grid->MarkForReposition();
    }
    if (auto* table = object.Get<Table>(); table && i_mostInLine) {
        std::swap(*i_mostInLine, table->i_columns);
        table->MarkForReposition();
    }
}
