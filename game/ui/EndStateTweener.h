#pragma once

#include "engine/widgets/Widget.h"
#include "game/ui/UITweener.h"

#include <vector>

// A tweener that can disable the widgets of its object and its children while the raw factor is at one end, so that
// invisible objects cost nothing.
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

    // For tweeners that move the object. The rest position of an anchored rect depends on its anchors and the window
    // size, so there a local position is an offset from it.
    Vec3 Place(bool worldSpace) const;
    void SetPlace(Vec3 position, bool worldSpace);

    bool b_inited = false;
    bool b_active = false;
    std::vector<Ref<Widget>> l_widgets;  // on the object itself

private:
    bool b_hasLookedForRect = false;
    Ref<WidgetRect> m_rect;
    Vec3 v3_fromAnchors;  // current offset; kept by the object's first tweener for all of them
};
