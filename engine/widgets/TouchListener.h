#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/SceneObject.h"

#include <limits>
#include <string>

class ScrollView;

// A press by finger, mouse or key, and whether the player can have seen what it would do. Buttons ask it about the time
// at which they appeared or changed. Times are in unscaled game time.
//
// Taps at the same position, less than 0.7 s apart, form a burst. Players don't react to changes that fast: they mean
// the object that was there when the burst began. The same holds for a key that is pressed repeatedly, without another
// key in between.
struct UiPress {
    static constexpr double NEVER = std::numeric_limits<double>::infinity();

    double d_time = 0;
    bool b_isEnter = false;
    bool b_isRepeated = false;            // the same key, or at the same position as the previous tap
    double d_burstBegan = NEVER;          // time of the burst's first press; NEVER if this is the first one
    double d_otherObjectTapped = -NEVER;  // time of the last tap at this position that hit another object
    bool b_activatesWindow = false;       // it gave the focus to the window: the player may only have meant that

    // `isCareful`: it must not be pressed by mistake, because that would cost or decide something.
    bool CanMean(double changed, bool isCareful) const;

    // The time to remember for something that changes now. What appears as soon as a key is pressed is no surprise: the
    // player has asked for it.
    static double TimeOfChange();
};

// One finger or the mouse, from its press to its release.
struct UiTouch {
    int i_id = 0;                  // finger, or Input::MOUSE_ID
    Vec2 v2_position, v2_start;    // pixels of the picture, from its bottom left
    Vec2 v2_delta;                 // since the last frame
    Ref<SceneObject> m_pressed;    // the object below it when it began
    Ref<SceneObject> m_hovered;    // the object below it now
    Ref<ScrollView> m_scrollView;  // the list that it scrolls
    UiPress m_press;
    bool b_canClick = true;  // false after it has scrolled a list
    bool b_isDragging = false;
};

// Base of components that react to touches of their object, which needs a Collider. All listeners of the object are
// called. Meanwhile, UiCamera::CurrentTouch() returns the touch.
class TouchListener {
public:
    virtual ~TouchListener() = default;

    // Enables or disables all listeners of the object. A disabled object still covers the objects behind it, and can
    // still be used to drag the list around it.
    void SetPressable(bool pressable);
    bool IsPressable() const;
    virtual void OnPressable(bool /*pressable*/) {}  // updates the appearance

    virtual void OnPress(bool /*down*/) {}  // the release is reported even outside the object
    virtual void OnClick() {}               // after the release, over the same object
    // Whether OnClick isn't called for the rest of a burst that began on another object (see UiPress).
    virtual bool IgnoresHastyTaps() const { return true; }
    virtual void OnDrag(Vec2 /*pixels*/) {}
    virtual void OnDragOver() {}  // the finger returned to the object without a release
    virtual void OnDragOut() {}
    virtual void OnWheel(Vec2 /*notches*/) {}
    virtual void OnTouchFocus(bool /*focused*/) {}  // the object clicked last receives keys and text
    virtual void OnText(const std::string& /*typed*/) {}

    // Whether dragging doesn't scroll the list around the object, for example for sliders.
    virtual bool TakesDrag() const { return false; }
};

// Base of components that can block touches of all objects below them in the tree, such as a screen that is
// still opening. A touch that begins while the gate is closed is ignored until its release.
class TouchGate {
public:
    virtual ~TouchGate() = default;
    virtual bool IsOpenForTouches() const = 0;
};
