#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/ui/UITweener.h"

class Panel;

// Moves the children of a layout to their places one after another, each slightly later than the previous one. Children
// outside the clip area are placed at once.
//
// "duration" is computed from the number of visible children.
class LayoutTweener : public UITweener {
public:
    Event<int> OnItemStarted;  // index of the child

    Vec3 from, to;            // offsets from a child's place at the start and end of its movement
    float f_perDelay = 0;     // delay between two neighbours
    float f_perDuration = 0;  // duration of one child's movement
    bool b_disableAtZero = false;
    bool b_disableAtOne = false;
    Curve perCurve;

    // Moves the children; counts them again first.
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
    // Adds new items. Started items stay started unless the run starts again.
    void SetItems(std::vector<Item> items, bool restart);
    float ProgressOf(float factor, int slot, const Curve& curve) const;  // shaped
    void Place(size_t index, float progress, Vec3 position);
    bool IsInSight(const Rect& box, float depth);  // in the units of the panel

    std::vector<Item> l_items;

private:
    Ref<Panel> m_panel;  // the nearest one among the parents
};
