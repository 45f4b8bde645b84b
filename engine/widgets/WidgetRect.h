#pragma once

#include "engine/base/Enums.h"
#include "engine/base/Maths.h"
#include "engine/scene/SceneObject.h"

#include <array>
#include <vector>

template <class T>
class LayoutList;

// An edge of a rect, anchored to a position between two opposite edges of another object's rect.
struct RectAnchor {
    Ref<SceneObject> m_target;  // null: not anchored
    float f_fraction = 0;       // 0: the target's left or bottom edge, 1: its right or top edge
    float f_offset = 0;         // in units of the parent, to the right or upwards
    bool operator==(const RectAnchor& other) const {
        return m_target.Get() == other.m_target.Get() && f_fraction == other.f_fraction && f_offset == other.f_offset;
    }
    void Bind(Binder& binder);
};

enum class AnchorUpdate { EachFrame, WhenEnabled, Never };
constexpr EnumNames<AnchorUpdate> NamesOf(AnchorUpdate) { return {"eachFrame", "whenEnabled", "never"}; }

// Common interface of widgets and panels: an area around the object's position. Found like a component:
//   object.Get<WidgetRect>()
//
// Each edge can be anchored. Anchored rects are laid out before drawing, but only when something they depend on has
// moved.
class WidgetRect {
public:
    virtual ~WidgetRect();

    // In units of the object.
    virtual Rect Area() const = 0;
    // Sets size and position so that the rect covers the area, given in the parent's units.
    virtual void SetAreaInParent(const Rect& areaInParent) = 0;
    virtual Component& RectComponent() const = 0;
    SceneObject& RectObject() const { return RectComponent().Object(); }
    TrackSlot* Slot() const { return RectComponent().Slot(); }  // for Ref

    // Bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> WorldCorners() const;
    Rect AreaInParent() const;

    bool IsAnchored() const;
    // Moves by units of the parent and adjusts the offsets of anchored edges.
    void MoveBy(Vec3 shift);
    // Applies the anchors immediately, whatever the update mode.
    void UpdateAnchors();

    const RectAnchor& LeftAnchor() const { return m_left; }
    const RectAnchor& RightAnchor() const { return m_right; }
    const RectAnchor& BottomAnchor() const { return m_bottom; }
    const RectAnchor& TopAnchor() const { return m_top; }
    void SetAnchors(RectAnchor left, RectAnchor right, RectAnchor bottom, RectAnchor top);
    // Anchors all four edges to those of the target, shifted by an offset.
    void AnchorTo(SceneObject& target, float left = 0, float right = 0, float bottom = 0, float top = 0);
    void RemoveAnchors() { SetAnchors({}, {}, {}, {}); }
    AnchorUpdate GetAnchorUpdate() const { return m_update; }

    // The shift that keeps the content within the area. Content smaller than the area is aligned by the pivot: 0 left
    // or bottom, 1 right or top.
    static Vec2 ShiftToCover(const Rect& content, const Rect& area, Vec2 pivot = {0, 1});

protected:
    void BindAnchors(Binder& binder);
    // Subclasses call these from OnEnable and OnDisable.
    void EnableLayout();
    void DisableLayout();
    void MarkAnchorsChanged();

private:
    friend class LayoutList<WidgetRect>;
    void UpdateLayout();    // layout step: updates the rect if a target has moved
    uint64_t AnchorHash();  // hash of everything the anchors depend on
    WidgetRect* TargetRect(size_t side);
    // The extent of the target's rect along one axis, in the parent's units.
    void FindEdges(size_t side, float& low, float& high, bool horizontal);

    RectAnchor m_left, m_right, m_bottom, m_top;
    AnchorUpdate m_update = AnchorUpdate::EachFrame;
    uint64_t i_anchorHash = 0;
    std::array<Ref<WidgetRect>, 4> l_targets;  // cached targets of the anchors
    int i_layoutIndex = -1;
    int i_layoutPass = 0;
};
