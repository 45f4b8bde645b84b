#include "engine/widgets/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/widgets/UiCamera.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(Spring);
REGISTER_COMPONENT(ScrollView);

namespace {

constexpr float MIN_DISTANCE = 0.1f;        // units; closer than that, the content is in its place
constexpr float SHARE_BEYOND_EDGE = 0.45f;  // of a drag that moves the content further beyond the edge
constexpr float FRICTION = 3.5f;            // deceleration after the release, per second
constexpr float MIN_SPEED = 12;             // units per second; slower content stops
constexpr double TRACKPAD_PAUSE = 0.15;     // seconds without movement, after which the fingers have stopped
constexpr float SPEED_SMOOTHING = 14;       // how quickly older movement loses its weight in the speed, per second

// Scrolls the content: moves the panel's object, and its clipping area back by the same distance.
void MovePanel(SceneObject& object, Vec3 by) {
    object.SetLocalPosition(object.LocalPosition() + by);
    auto* panel = object.Get<Panel>();
    const Vec3 scale = object.LocalScale();
    if (!panel || scale.x == 0 || scale.y == 0) return;
    panel->SetClipOffset(panel->ClipOffset() - Vec2{by.x / scale.x, by.y / scale.y});
}

// Returns the active spring. Stopped ones remain among the components until the end of the frame.
Spring* FindSpring(const SceneObject& object) {
    for (const auto& component : object.Components()) {
        auto* spring = dynamic_cast<Spring*>(component.get());
        if (spring && !spring->IsDestroyed()) return spring;
    }
    return nullptr;
}

}  // namespace

// --- the spring

Spring& Spring::Begin(SceneObject& panel, Vec3 target, float strength) {
    Spring* known = FindSpring(panel);
    Spring& spring = known ? *known : panel.Add<Spring>();
    spring.v3_target = target;
    spring.f_strength = strength;
    return spring;
}

void Spring::OnFrame() {
    if (IsDestroyed()) return;  // stopped earlier in this frame
    const Vec3 distance = v3_target - Object().LocalPosition();
    const Vec3 remaining = distance * std::exp(-f_strength * Clock::UnscaledFrameTime());
    const bool hasArrived = remaining.Length() < MIN_DISTANCE;
    MovePanel(Object(), hasArrived ? distance : distance - remaining);
    if (!hasArrived) return;
    Destroy();
    onFinished.Run();
}

// --- content and edges

void ScrollView::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("movement", m_movement);
    binder.Field("momentum", f_momentum);
    binder.Field("wheelStep", f_wheelStep);
    binder.Field("contentPivot", v2_contentPivot);
    binder.Method("ResetPosition", this, &ScrollView::ResetPosition);
}

Panel* ScrollView::GetPanel() const { return Object().Get<Panel>(); }

const Rect& ScrollView::Bounds() {
    if (!b_hasBounds) m_bounds = Widgets::BoundsBelow(Object());
    b_hasBounds = true;
    return m_bounds;
}

void ScrollView::MoveRelative(Vec3 units) { MovePanel(Object(), units); }

// `ahead` is in the panel's units, the result in those of its parent.
Vec2 ScrollView::ShiftWithin(Vec2 ahead) {
    const Panel* panel = GetPanel();
    if (!panel) return {};
    Rect area = panel->Area();
    area.x += ahead.x;
    area.y += ahead.y;
    Vec2 shift = WidgetRect::ShiftToCover(Bounds(), area, v2_contentPivot);
    if (!CanMoveHorizontally()) shift.x = 0;
    if (!CanMoveVertically()) shift.y = 0;
    return shift * Object().LocalScale();
}

bool ScrollView::RestrictWithinBounds(bool instant) {
    const Vec2 shift = ShiftWithin({});
    if (shift.Length() < MIN_DISTANCE) return false;
    if (instant)
        MoveRelative(shift);
    else
        Spring::Begin(Object(), Object().LocalPosition() + Vec3(shift));
    return true;
}

void ScrollView::CentreOn(Vec3 worldPlace, bool instant) {
    const Panel* panel = GetPanel();
    if (!panel) return;
    StopMoving();
    InvalidateBounds();
    Vec2 ahead = Vec2(Object().PointToLocal(worldPlace)) - panel->Area().Centre();
    if (!CanMoveHorizontally()) ahead.x = 0;
    if (!CanMoveVertically()) ahead.y = 0;
    const Vec2 move = ShiftWithin(ahead) - ahead * Object().LocalScale();
    if (instant)
        MoveRelative(move);
    else
        Spring::Begin(Object(), Object().LocalPosition() + Vec3(move));
}

Vec2 ScrollView::AreaStart() const {
    const Panel* panel = GetPanel();
    return panel->ClipCentre() + (v2_contentPivot - Vec2{0.5f, 0.5f}) * panel->ClipSize();
}

void ScrollView::ResetPosition() {
    const Panel* panel = GetPanel();
    if (!panel) return;
    StopMoving();
    InvalidateBounds();
    v2_start = AreaStart();
    // Aligns the start of the content with the start of the area.
    const Rect& content = Bounds();
    const Rect area = panel->Area();
    Vec2 move{area.x + area.width * v2_contentPivot.x - content.x - content.width * v2_contentPivot.x,
              area.y + area.height * v2_contentPivot.y - content.y - content.height * v2_contentPivot.y};
    if (!CanMoveHorizontally()) move.x = 0;
    if (!CanMoveVertically()) move.y = 0;
    MoveRelative(move * Object().LocalScale());
}

// onStoppedMoving follows in a later frame.
void ScrollView::StopMoving() {
    v2_speed = {};
    if (Spring* spring = FindSpring(Object())) spring->Destroy();
}

bool ScrollView::IsMoving() const { return b_isMoving || FindSpring(Object()); }

// --- touch

void ScrollView::Press(bool down) {
    if (down) {
        StopMoving();
        InvalidateBounds();
        ++i_touches;
        v2_dragged = {};
        return;
    }
    i_touches = std::max(i_touches - 1, 0);
    if (i_touches > 0) return;
    b_isMoving = true;  // until momentum and spring have ended
    if (!b_isDragging) return;
    b_isDragging = false;
    onDragFinished.Run();
}

void ScrollView::Drag(Vec2 pixels) {
    const UiCamera* seeing = UiCamera::Current();
    const Camera* camera = seeing ? seeing->GetCamera() : nullptr;
    const SceneObject* parent = Object().Parent();
    if (!camera) return;
    const Vec3 world = camera->ScreenToWorld(pixels) - camera->ScreenToWorld({0, 0});
    Vec2 units = parent ? parent->VectorToLocal(world) : world;
    if (!CanMoveHorizontally()) units.x = 0;
    if (!CanMoveVertically()) units.y = 0;
    if (!b_isDragging) {
        b_isDragging = true;
        onDragStarted.Run();
    }
    const Vec2 over = ShiftWithin({});
    if (over.x * units.x < 0) units.x *= SHARE_BEYOND_EDGE;  // pulled further beyond the edge
    if (over.y * units.y < 0) units.y *= SHARE_BEYOND_EDGE;
    MoveRelative(units);
    v2_dragged += units;
}

// Where things stand side by side, a wheel without sideways movement scrolls, too.
void ScrollView::Wheel(Vec2 notches) {
    const bool isSideways = std::abs(notches.x) > std::abs(notches.y);
    if (!CanMoveVertically()) notches = {isSideways ? notches.x : -notches.y, 0};
    if (!CanMoveHorizontally()) notches.x = 0;
    if (notches == Vec2{}) return;
    StopMoving();
    InvalidateBounds();
    MoveRelative(notches * -f_wheelStep);
    RestrictWithinBounds(true);
    // Trackpads report many small parts of one movement.
    const bool isTrackpad = notches != Vec2{std::round(notches.x), std::round(notches.y)};
    if (isTrackpad) d_trackpadMoved = Clock::UnscaledGameTime();
    b_isMoving |= isTrackpad;
}

// --- motion

void ScrollView::OnLateFrame() {
    const float seconds = Clock::UnscaledFrameTime();
    if (seconds <= 0) return;
    if (i_touches > 0) {
        const float fresh = 1 - std::exp(-SPEED_SMOOTHING * seconds);
        v2_speed = Maths::LerpUnclamped(v2_speed, v2_dragged / seconds, fresh);
        v2_dragged = {};
        return;
    }
    if (!b_isMoving || Clock::UnscaledGameTime() - d_trackpadMoved < TRACKPAD_PAUSE) return;
    if (f_momentum > 0 && v2_speed.Length() > MIN_SPEED) {
        MoveRelative(v2_speed * (seconds * f_momentum));
        const bool isOver = ShiftWithin({}).Length() >= MIN_DISTANCE;
        v2_speed *= std::exp(-(isOver ? 6 : 1) * FRICTION * seconds);
        return;
    }
    v2_speed = {};
    if (FindSpring(Object()) || RestrictWithinBounds(false)) return;
    b_isMoving = false;
    onStoppedMoving.Run();
}

// --- changes of the area

void ScrollView::OnEnable() {
    if (Panel* panel = GetPanel()) panel->OnAreaPlaced.Add(this, &ScrollView::RealignContent);
}

// After a change of the screen size, keeps the same content at the start of the area.
void ScrollView::RealignContent() {
    const Vec2 before = v2_start.value_or(AreaStart());
    v2_start = AreaStart();
    Vec2 move = *v2_start - before;
    InvalidateBounds();
    if (IsDragged()) return;
    if (!CanMoveHorizontally()) move.x = 0;
    if (!CanMoveVertically()) move.y = 0;
    MoveRelative(move * Object().LocalScale());
    RestrictWithinBounds(true);
}

void ScrollView::OnDisable() {
    if (Panel* panel = GetPanel()) panel->OnAreaPlaced.Remove(this, &ScrollView::RealignContent);
    StopMoving();
    i_touches = 0;
    b_isDragging = b_isMoving = false;
}
