#include "game/ui/WhenWide.h"

#include "engine/data/Binder.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(WhenWide);
REGISTER_COMPONENT(AroundBoard);

namespace {

constexpr float MIN_WIDE_ASPECT = 1.2f, MIN_SQUARE_ASPECT = 0.8f;  // width divided by height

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

void WhenWide::Values::Override(const Values& other) {
    const auto take = [](auto& own, const auto& value) {
        if (value) own = value;
    };
    take(v2_position, other.v2_position);
    take(f_scale, other.f_scale);
    take(f_width, other.f_width);
    take(f_height, other.f_height);
    take(m_anchors, other.m_anchors);
    take(i_maxPerLine, other.i_maxPerLine);
    take(f_cellWidth, other.f_cellWidth);
    take(f_cellHeight, other.f_cellHeight);
}

void WhenWide::Values::Bind(Binder& binder) {
    binder.Field("position", v2_position);
    binder.Field("scale", f_scale);
    binder.Field("width", f_width);
    binder.Field("height", f_height);
    binder.Field("anchors", m_anchors);
    binder.Field("mostInLine", i_maxPerLine);
    binder.Field("cellWidth", f_cellWidth);
    binder.Field("cellHeight", f_cellHeight);
}

void WhenWide::Bind(Binder& binder) {
    Component::Bind(binder);
    m_wide.Bind(binder);
    binder.Field("square", m_square);
    // For copies of objects that use their wide arrangement.
    binder.Field("tall", m_tall, {.readOnly = true});
    binder.Field("isApplied", b_isApplied, {.readOnly = true});
    binder.Field("isSquare", b_isSquare, {.readOnly = true});
}

bool WhenWide::IsNearlySquare() { return Screen::Aspect() > MIN_SQUARE_ASPECT && Screen::Aspect() <= MIN_WIDE_ASPECT; }

bool WhenWide::IsWide(const SceneObject& object) {
    const auto* around = object.GetInParents<AroundBoard>();
    return Screen::Aspect() > (around && around->IsEnabled() ? MIN_SQUARE_ASPECT : MIN_WIDE_ASPECT);
}

void WhenWide::Begin() {
    if (std::exchange(b_hasBegun, true)) return;
    const bool isCopyOfChanged = b_isApplied || b_isSquare;
    if (!isCopyOfChanged) m_tall = Read();
    // Anchors may determine only one axis; on the other one, the position stays.
    if (m_wide.m_anchors && !m_wide.v2_position) m_wide.v2_position = m_tall.v2_position;
    Layout::OnScreenResized.Add(this, &WhenWide::UpdateLayout);
    if (UpdateShape() || isCopyOfChanged) Apply(CurrentValues());
}

void WhenWide::UpdateLayout() {
    if (UpdateShape()) Apply(CurrentValues());
}

bool WhenWide::UpdateShape() {
    const bool wasWide = std::exchange(b_isApplied, IsWide(Object())),
               wasSquare = std::exchange(b_isSquare, m_square && IsNearlySquare());
    return b_isApplied != wasWide || b_isSquare != wasSquare;
}

WhenWide::Values WhenWide::CurrentValues() const {
    Values values = b_isApplied ? m_wide : m_tall;
    if (b_isSquare) values.Override(*m_square);
    return values;
}

void WhenWide::MoveBy(Vec2 shift) {
    if (v2_shift == shift) return;
    v2_shift = shift;
    if (b_isApplied && m_wide.v2_position) Place(*CurrentValues().v2_position + v2_shift);
}

WhenWide::Values WhenWide::Read() const {
    const SceneObject& object = Object();
    Values values;
    const auto read = [](auto& to, const auto& needed, auto value) {
        if (needed) to = value;
    };
    if (m_wide.v2_position || m_wide.m_anchors) values.v2_position = Vec2(object.LocalPosition()) + ScrolledBy(object);
    read(values.f_scale, m_wide.f_scale, object.LocalScale().x);
    Vec2 size;
    if (const auto* panel = object.Get<Panel>(); panel && panel->Clips()) size = panel->ClipSize();
    if (const auto* widget = object.Get<Widget>())
        size = {static_cast<float>(widget->Width()), static_cast<float>(widget->Height())};
    read(values.f_width, m_wide.f_width, size.x);
    read(values.f_height, m_wide.f_height, size.y);
    if (const auto* rect = object.Get<WidgetRect>())
        read(values.m_anchors, m_wide.m_anchors,
             Anchors{rect->LeftAnchor(), rect->RightAnchor(), rect->BottomAnchor(), rect->TopAnchor()});
    if (const auto* grid = object.Get<Grid>()) {
        read(values.i_maxPerLine, m_wide.i_maxPerLine, grid->i_maxPerLine);
        read(values.f_cellWidth, m_wide.f_cellWidth, grid->f_cellWidth);
        read(values.f_cellHeight, m_wide.f_cellHeight, grid->f_cellHeight);
    }
    if (const auto* table = object.Get<Table>()) read(values.i_maxPerLine, m_wide.i_maxPerLine, table->i_columns);
    return values;
}

void WhenWide::Place(Vec2 position) {
    const Vec2 place = position - ScrolledBy(Object());
    Object().SetLocalPosition({place.x, place.y, Object().LocalPosition().z});
}

void WhenWide::Apply(const Values& values) {
    SceneObject& object = Object();
    if (values.v2_position) Place(*values.v2_position + (b_isApplied ? v2_shift : Vec2{}));
    if (values.f_scale) object.SetLocalScale(*values.f_scale);
    if (auto* widget = object.Get<Widget>()) {
        widget->SetSize(static_cast<int>(values.f_width.value_or(static_cast<float>(widget->Width()))),
                        static_cast<int>(values.f_height.value_or(static_cast<float>(widget->Height()))));
    }
    if (auto* panel = object.Get<Panel>(); panel && panel->Clips()) {
        const Vec2 size = panel->ClipSize();
        panel->SetClipRegion(panel->ClipCentre(), {values.f_width.value_or(size.x), values.f_height.value_or(size.y)});
    }
    if (auto* rect = object.Get<WidgetRect>(); rect && values.m_anchors) {
        const Anchors& anchors = *values.m_anchors;
        rect->SetAnchors(anchors.m_left, anchors.m_right, anchors.m_bottom, anchors.m_top);
    }
    if (auto* grid = object.Get<Grid>()) {
        grid->i_maxPerLine = values.i_maxPerLine.value_or(grid->i_maxPerLine);
        grid->f_cellWidth = values.f_cellWidth.value_or(grid->f_cellWidth);
        grid->f_cellHeight = values.f_cellHeight.value_or(grid->f_cellHeight);
        grid->MarkForReposition();
    }
    if (auto* table = object.Get<Table>(); table && values.i_maxPerLine) {
        table->i_columns = *values.i_maxPerLine;
        table->MarkForReposition();
    }
}

// --- AroundBoard

// The wide arrangement needs as much width as the screens are high, the tall one the height of a phone's screen.
void AroundBoard::Fit() const {
    constexpr float PHONE_ASPECT = 9 / 16.0f, LOWEST_ASPECT = 2 / 3.0f;  // squarer screens don't become lower
    if (!IsEnabled()) return;
    const float aspect = Screen::Aspect();
    Object().SetLocalScale(WhenWide::IsWide(Object()) ? std::min(aspect, 1.0f)
                                                      : PHONE_ASPECT / std::clamp(aspect, PHONE_ASPECT, LOWEST_ASPECT));
}
