#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/ui/UITweener.h"

class Panel;

// Brings the children of a layout into their places one after another, each a little later than the
// one before. Children outside the clip area take no turn and jump to their end.
//
// The length follows from the number of children in sight and is written into "duration".
class LayoutTweener : public UITweener {
public:
    Event<int> OnItemStarted;  // place among the children

    Vec3 from, to;            // added to a child's place at the start and the end of its way
    float f_perDelay = 0;     // between the starts of two neighbours
    float f_perDuration = 0;  // of one child's way
    bool b_disableAtZero = false;
    bool b_disableAtOne = false;
    Curve perCurve;

    // Runs the item pass: the children are counted anew.
    float totalDuration() const override { return delay + const_cast<LayoutTweener*>(this)->GetTotalDuration(); }
    virtual float GetTotalDuration() = 0;

    void OnFirstFrame() override {}  // no extra step
    void Bind(Binder& binder) override;

protected:
    struct Item {
        Ref<SceneObject> m_object;
        Vec3 v3_from, v3_to;
        bool b_isVisible = true;
        bool b_hasStarted = false;
    };

    bool IsAtEnd() const { return tweenFactor() == 0 || tweenFactor() == 1; }
    // New items; those that had started stay so unless the run begins anew.
    void TakeItems(std::vector<Item> items, bool restart);
    float ProgressOf(float factor, int slot, const Curve& curve) const;  // shaped
    void Place(size_t index, float progress, Vec3 position);
    bool IsInSight(const Rect& box, float depth);  // in the units of the panel

    std::vector<Item> l_items;

private:
    Ref<Panel> m_panel;  // the nearest one around
};
