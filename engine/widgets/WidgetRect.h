#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/SceneObject.h"

#include <array>
#include <string_view>
#include <vector>

template <class T>
class Followers;

// One edge of a rect, tied to a place between two opposite edges of another object's rect.
struct RectAnchor {
    Ref<SceneObject> m_target;  // none: the edge is free
    float f_fraction = 0;       // 0: its left or bottom edge, 1: its right or top edge
    float f_offset = 0;         // units of the anchored rect's parent, to the right or upwards
    bool operator==(const RectAnchor& other) const {
        return m_target.Get() == other.m_target.Get() && f_fraction == other.f_fraction && f_offset == other.f_offset;
    }
    void Bind(Binder& binder);
};

enum class AnchorUpdate { EachFrame, WhenEnabled, Never };
constexpr std::array<std::string_view, 3> NamesOf(AnchorUpdate) { return {"eachFrame", "whenEnabled", "never"}; }

// What widgets and panels have in common: an area around their object's place. Found like a component:
//   object.Get<WidgetRect>()
//
// Each edge can be anchored. Anchored rects are laid out before the picture; nothing is computed while
// what they hang on rests.
class WidgetRect {
public:
    virtual ~WidgetRect();

    // In units of the own object.
    virtual Rect Area() const = 0;
    // Takes the size and moves the object so that the area lies there, in the parent's units.
    virtual void PlaceIn(const Rect& areaInParent) = 0;
    virtual Component& RectComponent() const = 0;
    SceneObject& RectObject() const { return RectComponent().Object(); }
    TrackSlot* Slot() const { return RectComponent().Slot(); }  // so that a Ref can hold it

    // Bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> WorldCorners() const;
    Rect AreaInParent() const;

    bool IsAnchored() const;
    // By units of the parent; the offsets of anchored edges follow, so that it stays there.
    void MoveBy(Vec3 shift);
    // At once, whatever the update mode.
    void UpdateAnchors();

    const RectAnchor& LeftAnchor() const { return m_left; }
    const RectAnchor& RightAnchor() const { return m_right; }
    const RectAnchor& BottomAnchor() const { return m_bottom; }
    const RectAnchor& TopAnchor() const { return m_top; }
    void SetAnchors(RectAnchor left, RectAnchor right, RectAnchor bottom, RectAnchor top);
    // All four edges to the same ones of the target, so many units further right and up.
    void AnchorTo(SceneObject& target, float left = 0, float right = 0, float bottom = 0, float top = 0);
    void RemoveAnchors() { SetAnchors({}, {}, {}, {}); }
    AnchorUpdate GetAnchorUpdate() const { return m_update; }

    // The shift that keeps the content covering the area. What is smaller than the area lies at the
    // pivot's side: 0 left or bottom, 1 right or top.
    static Vec2 ShiftToCover(const Rect& content, const Rect& area, Vec2 pivot = {0, 1});

protected:
    void BindAnchors(Binder& binder);
    // To be told by the subclass, from its OnEnable and OnDisable.
    void StartLayout();
    void StopLayout();
    void MarkAnchorsChanged();

private:
    friend class Followers<WidgetRect>;
    void Follow();           // the layout's step: only when something moved
    uint64_t Fingerprint();  // of all that the anchors hang on
    WidgetRect* TargetRect(size_t side);
    // The part of the target's rect along one axis, in the parent's units.
    void FindEdges(size_t side, float& low, float& high, bool horizontal);

    RectAnchor m_left, m_right, m_bottom, m_top;
    AnchorUpdate m_update = AnchorUpdate::EachFrame;
    uint64_t i_seen = 0;
    std::array<Ref<WidgetRect>, 4> l_targets;  // of the anchors, once looked for
    int i_layoutIndex = -1;
    int i_layoutPass = 0;
};
