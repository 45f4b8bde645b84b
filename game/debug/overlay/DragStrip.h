#pragma once

#include "engine/base/EventDelegates.h"
#include "engine/widgets/TouchListener.h"
#include "engine/widgets/Widget.h"

// An endless strip of marks that follows the finger. Needs a Collider.
class DragStrip : public Widget, public TouchListener {
public:
    EventDelegates onDrag;  // read the distance from the current touch

    void OnDrag(Vec2 pixels) override;
    bool TakesDrag() const override { return true; }

protected:
    void OnFill(Geometry& geometry) override;

private:
    float f_distance = 0;  // total movement in units
};
