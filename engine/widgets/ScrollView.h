#pragma once

#include "engine/base/EventDelegates.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Panel.h"

// Moves a panel's object towards a place and its clip offset the other way. Gone when it arrives;
// destroy it to stop.
class Spring : public Component {
public:
    Vec3 v3_target;  // local position of the panel's object
    float f_strength = 8;
    EventDelegates onFinished;

    // On the panel's object, from where it is now.
    static Spring& Begin(SceneObject& panel, Vec3 target, float strength = 8);

    void OnFrame() override;
};

enum class ScrollMovement { Horizontal, Vertical, Both };
constexpr std::array<std::string_view, 3> NamesOf(ScrollMovement) { return {"horizontal", "vertical", "both"}; }

// Scrolls the content of the clipping panel on its object, under a finger or the wheel. Pulled over
// the edge it springs back. A Collider on the same object makes the gaps between the rows hold too.
class ScrollView : public Component {
public:
    EventDelegates onDragStarted, onDragFinished, onStoppedMoving;

    ScrollMovement m_movement = ScrollMovement::Vertical;
    float f_momentum = 1;        // 0: stops where it is released
    float f_wheelStep = 60;      // units a notch
    Vec2 v2_contentPivot{0, 1};  // where content lies that is smaller than the area

    Panel* GetPanel() const;
    bool CanMoveHorizontally() const { return m_movement != ScrollMovement::Vertical; }
    bool CanMoveVertically() const { return m_movement != ScrollMovement::Horizontal; }

    // Of all widgets below, in the panel's units; kept until invalidated.
    const Rect& Bounds();
    void InvalidateBounds() { b_hasBounds = false; }

    void MoveRelative(Vec3 units);  // the panel by that much, the clip offset back
    // Brings the content back over the area, at once or by a spring. False: nothing to do.
    bool RestrictWithinBounds(bool instant);
    // A place of the content into the middle of the area, as far as the edges allow.
    void CentreOn(Vec3 worldPlace, bool instant);
    void ResetPosition();  // to the beginning
    void StopMoving();
    bool IsMoving() const;
    Vec2 Momentum() const { return v2_speed * f_momentum; }  // units a second
    bool IsDragged() const { return i_touches > 0; }

    // --- called with the touches of everything below
    void Press(bool down);
    void Drag(Vec2 pixels);
    void Wheel(float notches);

    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    // How the panel must move so that the content covers the area, were it further ahead by that much.
    Vec2 ShiftWithin(Vec2 ahead);
    void FollowArea();

    Rect m_bounds;
    bool b_hasBounds = false;
    int i_touches = 0;
    bool b_isDragging = false, b_isMoving = false;
    Vec2 v2_speed;    // units a second
    Vec2 v2_dragged;  // since the last frame
};
