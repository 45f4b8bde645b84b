#pragma once

#include "engine/base/Enums.h"
#include "engine/base/EventDelegates.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Panel.h"

#include <optional>

// Scrolls a panel to a target position with a spring. Destroyed on arrival; destroy it to stop.
class Spring : public Component {
public:
    Vec3 v3_target;  // local position of the panel's object
    float f_strength = 8;
    EventDelegates onFinished;

    // Starts from the current position of the panel's object.
    static Spring& Begin(SceneObject& panel, Vec3 target, float strength = 8);

    void OnFrame() override;
};

enum class ScrollMovement { Horizontal, Vertical, Both };
constexpr EnumNames<ScrollMovement> NamesOf(ScrollMovement) { return {"horizontal", "vertical", "both"}; }

// Scrolls the content of its clipping panel by touch or mouse wheel. Springs back when pulled beyond the edge. Add a
// Collider to the same object so that the gaps between rows can be dragged too.
class ScrollView : public Component {
public:
    EventDelegates onDragStarted, onDragFinished, onStoppedMoving;

    ScrollMovement m_movement = ScrollMovement::Vertical;
    float f_momentum = 1;        // 0: stops when released
    float f_wheelStep = 60;      // units per notch
    Vec2 v2_contentPivot{0, 1};  // alignment of content that is smaller than the area

    Panel* GetPanel() const;
    bool CanMoveHorizontally() const { return m_movement != ScrollMovement::Vertical; }
    bool CanMoveVertically() const { return m_movement != ScrollMovement::Horizontal; }

    // The bounds of all widgets below, in the panel's units. Cached until invalidated.
    const Rect& Bounds();
    void InvalidateBounds() { b_hasBounds = false; }

    void MoveRelative(Vec3 units);  // moves the panel and adjusts the clip offset
    // Moves the content back into the area, immediately or with a spring. Returns false if it is already inside.
    bool RestrictWithinBounds(bool instant);
    // Centres a position of the content, as far as the edges allow.
    void CentreOn(Vec3 worldPlace, bool instant);
    void ResetPosition();  // to the start
    void StopMoving();
    bool IsMoving() const;
    Vec2 Momentum() const { return v2_speed * f_momentum; }  // in units per second
    bool IsDragged() const { return i_touches > 0; }

    // --- called for touches on anything below
    void Press(bool down);
    void Drag(Vec2 pixels);
    void Wheel(Vec2 notches);  // up and right, as Input::Wheel()

    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    // The correction that keeps the content within the area if the area moves by `ahead`.
    Vec2 ShiftWithin(Vec2 ahead);
    void RealignContent();
    Vec2 AreaStart() const;  // as if the content weren't scrolled

    std::optional<Vec2> v2_start;  // AreaStart() where the content was last aligned to it
    Rect m_bounds;
    bool b_hasBounds = false;
    int i_touches = 0;
    double d_trackpadMoved = -1;  // in unscaled game time
    bool b_isDragging = false, b_isMoving = false;
    Vec2 v2_speed;    // in units per second
    Vec2 v2_dragged;  // since the last frame
};
