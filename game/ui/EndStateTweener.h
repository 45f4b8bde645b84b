#pragma once

#include "engine/widgets/Widget.h"
#include "game/ui/UITweener.h"

#include <vector>

// A tweener that can switch its object's widgets, and its children, off while the raw factor stands
// at an end: nobody should pay for what has shrunk to nothing.
class EndStateTweener : public UITweener {
public:
    bool b_disableAtZero = false;
    bool b_includeChildrenDisableAtZero = false;
    bool b_disableAtOne = false;
    bool b_includeChildrenDisableAtOne = false;

    void Cache() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

protected:
    bool HasEndState() const { return b_disableAtZero || b_disableAtOne; }
    void OnInitActive_();
    void SetActive_(bool active, bool includeChildren);
    void OnUpdateActive_();

    // For those that move the object. An anchored rect rests where its anchors place it, whatever the window's size:
    // there a local position is the distance from that place.
    Vec3 Place(bool worldSpace) const;
    void SetPlace(Vec3 position, bool worldSpace);

    bool b_inited = false;
    bool b_active = false;
    std::vector<Ref<Widget>> l_widgets;  // on the object itself

private:
    bool b_hasLookedForRect = false;
    Ref<WidgetRect> m_rect;
    Vec3 v3_fromAnchors;  // the present distance; the object's first tweener keeps it for all of them
};
