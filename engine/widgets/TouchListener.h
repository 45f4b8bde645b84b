#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/SceneObject.h"

#include <limits>
#include <string>

class ScrollView;

// How a press by finger, mouse or Enter relates to the previous ones. Taps at one place, each within 0.7 s of the one
// before, are a burst: the later ones were meant for what lay there when it began. Times are in unscaled game time.
struct UiPress {
    static constexpr double NEVER = std::numeric_limits<double>::infinity();

    double d_time = 0;
    bool b_isAtLastPlace = false;  // within 1 cm of the previous press; two presses of Enter are at the same place
    double d_burstBegan = NEVER;   // when the burst's first tap began; NEVER for the first tap itself
    double d_otherSeen = -NEVER;   // when a previous tap last hit something else at this place
};

// One finger or the mouse, from its press to its release.
struct UiTouch {
    int i_id = 0;                // finger, or Input::MOUSE_ID
    Vec2 v2_position, v2_start;  // pixels of the picture, from its bottom left
    Vec2 v2_delta;               // since the last frame
    Ref<SceneObject> m_pressed;  // what lay under it when it came down
    Ref<SceneObject> m_over;     // what lies under it now
    Ref<ScrollView> m_scrolled;  // the list that it moves
    UiPress m_press;
    bool b_canClick = true;  // not once it has scrolled a list
    bool b_isDragging = false;
};

// For components that want to hear what touches their object, which needs a Collider. All of an
// object's listeners are called. While they are, UiCamera::CurrentTouch() tells whose touch it is.
class TouchListener {
public:
    virtual ~TouchListener() = default;

    // "Disabled" in one call, whichever of the object's listeners gets it: it looks so, takes no touch and answers
    // to nobody. It still covers what lies behind, and a list can be dragged by it.
    void SetPressable(bool pressable);
    bool IsPressable() const;
    virtual void OnPressable(bool /*pressable*/) {}  // the look

    virtual void OnPress(bool /*down*/) {}  // the release arrives wherever the finger is
    virtual void OnClick() {}               // after the release, over the same object
    virtual void OnDrag(Vec2 /*pixels*/) {}
    virtual void OnDragOver() {}  // a pressed finger came back over the object
    virtual void OnDragOut() {}
    virtual void OnWheel(float /*notches*/) {}
    virtual void OnTouchFocus(bool /*focused*/) {}  // clicked last; keys and text go there
    virtual void OnText(const std::string& /*typed*/) {}

    // Keeps the drag from the list around it: sliders.
    virtual bool TakesDrag() const { return false; }
};

// For components above what is touched, like a screen: while it is closed, a finger that comes down on anything
// below is not heard, whatever it does later.
class TouchGate {
public:
    virtual ~TouchGate() = default;
    virtual bool IsOpenForTouches() const = 0;
};
