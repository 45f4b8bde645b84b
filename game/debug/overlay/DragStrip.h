#pragma once

#include "engine/base/EventDelegates.h"
#include "engine/widgets/TouchListener.h"
#include "engine/widgets/Widget.h"

// A band of fine ticks that runs with the finger, without an end. Needs a Collider.
class DragStrip : public Widget, public TouchListener {
public:
    EventDelegates onDrag;  // the touch of the moment tells how far

    void OnDrag(Vec2 pixels) override;
    bool TakesDrag() const override { return true; }

protected:
    void OnFill(Geometry& geometry) override;

private:
    float f_run = 0;  // units that the band has run
};
