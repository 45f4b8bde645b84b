#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/TouchListener.h"
#include "game/ui/GenericMenuViewController.h"
#include "game/ui/KeyboardMatrix.h"
#include "game/ui/UITweenerAnimation.h"

// Base of every screen, panel and popup: one piece of a view. The nearest controller above it
// orders it shown or hidden; then its tweens and named sets play, and both ends are reported.
//
//   class AboutScreen : public GenericMenuViewComponent {
//       void addListeners() override { ... }      // first frame; game events
//       void removeListeners() override { ... }   // destroyed; seldom needed
//       void OnBeginShow() override { GenericMenuViewComponent::OnBeginShow(); Fill(); }
//   };
//
// The component's object stays active. What goes on and off is go_root, a child: a hidden screen
// still hears, runs its frames and its routines. Overrides call the base hook. Times are real:
// screens move while the game stands still.
//
// What comes up under a finger takes no touch until it stands: the second of two quick presses meant what was
// there before.
//
// Keys reach the screen whose view is on top, each press one screen. Escape closes the view and Enter
// presses what the arrow keys chose, unless OnBack and OnEnter say otherwise.
class GenericMenuViewComponent : public Component, public TouchGate {
public:
    Event<std::string> OnBeginShowing, OnBeginShowingStartTweens, OnFinishedShowing;
    Event<std::string> OnBeginHiding, OnBeginHidingStartTweens, OnFinishedHiding;
    // The controller's own; raised even when the hooks are blocked.
    Event<std::string> OnBeginShowing_internal, OnBeginShowingStartTweens_internal, OnFinishedShowing_internal;
    Event<std::string> OnBeginHiding_internal, OnBeginHidingStartTweens_internal, OnFinishedHiding_internal;
    std::function<void()> a_on, a_off;  // with the visual root

    Ref<SceneObject> go_root;                         // the visual root
    std::vector<Ref<UITweener>> twn_open, twn_close;  // forwards when showing, when hiding
    std::vector<Ref<UITweener>> twn_both;             // forwards when showing, backwards when hiding
    Ref<UITweenerAnimation> anim;                     // the named sets, likewise
    std::string s_anim_open, s_anim_close, s_anim_both;
    Ref<GenericMenuViewController> menuViewController;
    std::string menuViewComponentType;  // the key
    bool b_blockCallbacks = false;

    void SetActive(bool b);     // with motion
    void FinishTweens(bool b);  // at once
    void EnableView(bool b);    // the visual root alone

    bool isShowing() const { return m_b_isShowing; }  // ordered so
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

    KeyboardMenu m_keys;  // its buttons, for the arrow keys: Refill it in OnBeginShow
    virtual void OnBack();
    virtual void OnEnter() { m_keys.Press(); }
    // Enter does nothing until the arrow keys have chosen a button. Screens whose OnEnter acts at once return false.
    virtual bool WaitsForChoice() const { return m_keys.i_selected == -1; }
    virtual void TakeKeys(bool back, bool enter);  // those of this frame, from the controller of all screens
    bool IsOpenForTouches() const override { return !m_b_isShowing || m_b_finishedShowing; }

    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override { addListeners(); }
    void OnFrame() override;
    void OnDestroy() override { removeListeners(); }
    void Bind(Binder& binder) override;

    // --- for authoring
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
    void Count(float seconds) { f_currentCounter = std::max(f_currentCounter, seconds); }
    bool Has(std::string_view set) { return anim && anim->Contains(set); }
    void Report(Event<std::string>& internal, void (GenericMenuViewComponent::*hook)());
    void OnFinishShow_();
    void OnFinishHide_();

    bool m_b_isShowing = false;
    bool m_b_startedShowing = false, m_b_finishedShowing = false;
    bool m_b_startedHiding = false, m_b_finishedHiding = false;
    bool b_tweening = false, b_tweeningReverse = false;
    float f_currentCounter = 0;     // how long the running show or hide takes
    double f_startedTweenTime = 0;  // real time
};
