#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/input/Input.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/TouchListener.h"
#include "game/ui/GenericMenuViewController.h"
#include "game/ui/KeyboardMatrix.h"
#include "game/ui/UITweenerAnimation.h"

// Base class of every screen, panel and popup: one component of a view. The nearest controller among its parents shows
// and hides it; its tweens and named tween sets then play, and the begin and end of each are reported.
//
//   class AboutScreen : public GenericMenuViewComponent {
//       void addListeners() override { ... }      // first frame; game events
//       void removeListeners() override { ... }   // destroyed; seldom needed
//       void OnBeginShow() override { GenericMenuViewComponent::OnBeginShow(); Fill(); }
//   };
//
// The component's object stays active. Only its child go_root is switched on and off, so a hidden screen still receives
// events, frames and runs its routines. Overrides must call the base function. Screens animate in real time, also while
// the game is paused.
//
// A screen that appears under a finger ignores touches until it has finished moving: the second of two quick taps was
// meant for what was there before.
//
// Only the screen whose view is on top receives keys, and each key press reaches one screen. Escape closes the view and
// Enter presses the button selected with the arrow keys, unless OnBack and OnEnter are overridden.
class GenericMenuViewComponent : public Component, public TouchGate {
public:
    Event<std::string> OnBeginShowing, OnBeginShowingStartTweens, OnFinishedShowing;
    Event<std::string> OnBeginHiding, OnBeginHidingStartTweens, OnFinishedHiding;
    // For the controller; raised even when the virtual functions below are blocked.
    Event<std::string> OnBeginShowing_internal, OnBeginShowingStartTweens_internal, OnFinishedShowing_internal;
    Event<std::string> OnBeginHiding_internal, OnBeginHidingStartTweens_internal, OnFinishedHiding_internal;
    std::function<void()> a_on, a_off;  // called when go_root is switched on or off

    Ref<SceneObject> go_root;                         // holds everything visible
    std::vector<Ref<UITweener>> twn_open, twn_close;  // played forwards when showing / when hiding
    std::vector<Ref<UITweener>> twn_both;             // forwards when showing, backwards when hiding
    Ref<UITweenerAnimation> anim;                     // named sets, used the same way
    std::string s_anim_open, s_anim_close, s_anim_both;
    Ref<GenericMenuViewController> menuViewController;
    std::string menuViewComponentType;  // the key
    bool b_blockCallbacks = false;

    void SetActive(bool b);     // animated
    void FinishTweens(bool b);  // immediately
    void EnableView(bool b);    // switches go_root only

    bool isShowing() const { return m_b_isShowing; }  // shown, or about to be
    bool hasStartedShowing() const { return m_b_startedShowing; }
    bool hasFinishedShowing() const { return m_b_finishedShowing; }
    bool hasStartedHiding() const { return m_b_startedHiding; }
    bool hasFinishedHiding() const { return m_b_finishedHiding; }
    bool isTweening() const { return b_tweening; }
    bool isTweeningBackward() const { return b_tweeningReverse; }
    bool b_noForwardTweens();
    bool b_noReverseTweens();

    virtual void addListeners() {}
    virtual void removeListeners() {}
    virtual void OnBeginShow() { OnBeginShowing(menuViewComponentType); }
    virtual void OnBeginShowStartTweens() { OnBeginShowingStartTweens(menuViewComponentType); }
    virtual void OnBeginHide() { OnBeginHiding(menuViewComponentType); }
    virtual void OnBeginHideStartTweens() { OnBeginHidingStartTweens(menuViewComponentType); }
    virtual void OnFinishShow() { OnFinishedShowing(menuViewComponentType); }
    virtual void OnFinishHide() { OnFinishedHiding(menuViewComponentType); }

    KeyboardMenu m_keys;  // the buttons for the arrow keys; fill it in OnBeginShow
    virtual void OnBack();
    virtual void OnEnter() { m_keys.Press(); }
    // Enter does nothing until the arrow keys have chosen a button. Screens whose OnEnter acts at once return false.
    virtual bool WaitsForChoice() const { return m_keys.i_selected == -1; }
    virtual void HandleKeys(bool back, bool enter);  // the keys of this frame, from the main UI controller
    // Whether a text field of the screen takes all keys of this frame.
    virtual bool IsTyping() const { return Input::IsTyping(); }
    bool IsOpenForTouches() const override { return !m_b_isShowing || m_b_finishedShowing; }

    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override { addListeners(); }
    void OnFrame() override;
    void OnDestroy() override { removeListeners(); }
    void Bind(Binder& binder) override;

    // --- for the scene editor
    void d_findAllTwns();
    void d_rootToBoth() { d_findAllTwns(); }
    void d_setTween(std::vector<Ref<UITweener>>& list, UITweener& tweener);
    void d_setState(bool open) { FinishTweens(open); }
    void d_setActive(bool open) { SetActive(open); }
    void d_turn(bool on);
    void d_removeNull();

private:
    Routine showView(bool b);
    void ResetForShow();
    void ResetForHide();
    void PlayTweens(bool b);
    void ExtendDuration(float seconds) { f_currentCounter = std::max(f_currentCounter, seconds); }
    bool HasAnimation(std::string_view set) { return anim && anim->Contains(set); }
    void Report(Event<std::string>& internal, void (GenericMenuViewComponent::*hook)());
    void OnFinishShow_();
    void OnFinishHide_();

    bool m_b_isShowing = false;
    bool m_b_startedShowing = false, m_b_finishedShowing = false;
    bool m_b_startedHiding = false, m_b_finishedHiding = false;
    bool b_tweening = false, b_tweeningReverse = false;
    float f_currentCounter = 0;     // duration of the running show or hide
    double f_startedTweenTime = 0;  // real time
};
