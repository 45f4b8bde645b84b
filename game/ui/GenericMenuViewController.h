#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/ui/GenericMenuTweenHelper.h"

class GenericMenuViewComponent;

// A named view and the screen components it consists of. Two views may share a component.
struct GenericMenuViewClass {
    std::string menuView;
    std::vector<std::string> l_components;
    bool b_crossPromotion = false;
    bool showing = false;  // as last reported: true from the start of its show to the start of its hide
    void Bind(Binder& binder);
};

// What a new view does to the views below it.
constexpr bool HIDE_PREVIOUS = true, HIDE_ALL = true;

// An open view. Visibility is computed from the top down with the two hide flags; "showing" only decides which views
// are reported.
struct GenericMenuViewStack {
    std::string view;
    bool showing = true;
    bool b_hidePrevious = false;  // hides the entry directly below
    bool b_hideAll = false;       // hides all below
};
using GenericMenuViewStacks = std::vector<std::shared_ptr<GenericMenuViewStack>>;  // 0: the top

// The screen manager: knows its views, keeps the stack of open ones and animates every change of the stack as a chain
// of steps (see GenericMenuTweenHelper.h).
//
//   controller->AddViewOnTop("Settings", HIDE_PREVIOUS);   // slides in, the view below goes first
//   controller->RemoveViewOnTop(true);                     // and back
//
// Stack functions only record the change. The next frame plays one chain for all of them, so code that must run
// afterwards goes into OnTweenCompletion. Game code uses the enumerations of GenericMenuViewControllerEnum instead of
// names.
class GenericMenuViewController : public Component {
public:
    Event<std::string> OnAddedView, OnRemovedView;
    Event<std::string> OnBeginShowView, OnFinishedShowView, OnBeginHideView, OnFinishedHideView;
    Event<std::string> OnClicked;
    Event<std::string, std::any> OnClickedArg;
    Event<std::string> OnBeginShowComponent, OnFinishedShowComponent;
    Event<std::string> OnBeginHideComponent, OnFinishedHideComponent;
    Event<std::string> OnUpdatedView;  // the stack changed; argument: the top view
    Event<const GenericMenuTweenHelper*> OnBGChange;
    Event<> OnFinishedTweening;
    EventWithResult<bool> CanClickDelegate;  // the last listener decides; false refuses the click

    std::vector<GenericMenuViewClass> l_menuViewClasses;
    bool b_blockCallbacks = false;           // components report to this controller only
    bool b_alwaysSimultaneousTween = false;  // hide and show at the same time

    // --- stack
    void AddViewOnTop(const std::string& view, bool hidePrevious = false, bool hideAll = false);
    void RemoveViewOnTop(bool b_showPrevious);  // never removes the last view
    void SwitchView(const std::string& view, bool removeAllPreviousViews, bool hidePrevious, bool hideAll);
    void RemoveAllViews(std::string_view view);  // every entry of that view
    void RemoveAllViews();
    // Reports removed views as hidden immediately, before a scene change may destroy this controller.
    void ReportRemovedViews();
    // Takes over the stack of another controller after a scene change, without animation or events.
    void UpdateStacks(const GenericMenuViewStacks& stack);
    void SyncView(bool simultaneous);  // starts a chain now
    void SetSimultaneousTweeningForNextUpdate() { m_b_simultaneousTweenForNextUpdate = true; }
    void SetSerialTweeningForNextUpdate() { m_b_serialTweenForNextUpdate = true; }
    void OnTweenCompletion(std::function<void()> action);  // runs after all queued chains have finished

    // --- queries
    const std::string& currentGameView() const;  // empty: no view
    const std::string& lastGameView() const;     // below the top
    bool IsTweening() const { return !m_l_currentMenuTweens.empty(); }
    bool IsShowing() const;
    bool b_updatedViews() const { return m_b_updatedViews; }
    const GenericMenuViewStacks& l_menuStack() const { return m_l_menuStack; }
    const auto& l_menuTweens() const { return m_l_currentMenuTweens; }
    const auto& d_allMenuViewComponent() const { return m_d_allMenuViewComponent; }
    GenericMenuViewComponent* FindComponent(std::string_view key) const;  // nullptr: unknown or destroyed
    const GenericMenuViewClass* FindDefinition(std::string_view view) const;
    std::vector<std::string> getExistingShowViews() const;
    std::vector<std::string> getExistingShowingComponents() const;
    std::vector<std::string> getExistingShowingComponentsOfCurrentView() const;
    bool IsOnTop(const std::string& component) const;  // belongs to the current view
    std::vector<std::string> getShowingComponentsFromTweens() const;
    bool ViewOngoing(std::string_view view) const;
    const std::vector<std::string>& OngoingViews();
    bool ContainsView(std::string_view view) const { return FindView(view) != nullptr; }
    GenericMenuViewStack* FindView(std::string_view view) const;  // the topmost entry
    void disableAllView();
    // For components created at runtime: adds them to a view. The view is removed with its last component.
    void AddToView(const std::string& view, const std::string& component);
    void RemoveFromViews(const std::string& component);

    // --- clicks, sent by GenericMenuViewBtn
    bool CanClick() const { return CanClickDelegate.IsEmpty() || CanClickDelegate(); }
    virtual void Clicked(const std::string& type);
    virtual void ClickedArg(const std::string& type, const std::any& arg);
    // Keeps one click until the view change has finished; a later one replaces it.
    virtual void BufferClick(const std::string& comp, const std::string& type, const std::any& arg,
                             std::function<void()> callback);

    // --- called by components and steps
    void SetMenuViewActive(GenericMenuViewComponent& component);
    void RefreshComponents();
    void MarkShowing(std::string_view view, bool showing);
    bool IsMarked(std::string_view view) const;
    void onComponentShow(std::string key) { OnBeginShowComponent(key); }
    void onComponentHide(std::string key) { OnBeginHideComponent(key); }
    void onComponentShown(std::string key);
    void onComponentHidden(std::string key);

    // --- for the scene editor
    std::string d_view;
    bool d_hidePrev = true, d_hideAll = false, d_simultaneous = true;
    void d_addView() { AddViewOnTop(d_view, d_hidePrev, d_hideAll); }
    void d_switchView();
    void d_removeView() { RemoveViewOnTop(true); }
    void d_d();

    virtual void addListeners() {}
    virtual void removeListeners() {}
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override { removeListeners(); }
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    const std::string& ViewAt(size_t place) const;
    void ShowTop();
    bool ConsumeTweenMode();  // true: hide and show at the same time
    void SynchroniseIfChanged();
    void EndChains();
    void DeliverBufferedClick();
    void CollectViews(ViewTweenHelper& hiding, ViewTweenHelper& showing);
    void CollectComponents(ViewTweenHelper& hiding, ViewTweenHelper& showing);
    void addTween(std::shared_ptr<GenericMenuTweenHelper> first);
    void Wire(GenericMenuViewComponent& component);
    void Unwire(GenericMenuViewComponent& component);
    template <class Visit>
    void WalkVisible(Visit visit) const;  // visit returns false to skip an entry, which then hides nothing
    template <class Visit>
    void ForCurrentViewSteps(Visit visit) const;

    std::vector<Ref<GenericMenuViewComponent>> l_allMenuViewComponents;
    Dictionary<std::string, size_t> m_d_allMenuViews;  // index in l_menuViewClasses
    Dictionary<std::string, Ref<GenericMenuViewComponent>> m_d_allMenuViewComponent;
    GenericMenuViewStacks m_l_menuStack;
    // Queued chains; only the first one runs.
    std::vector<std::shared_ptr<GenericMenuTweenHelper>> m_l_currentMenuTweens;
    bool m_b_updatedViews = false;
    bool m_b_simultaneousTweenForNextUpdate = false;
    bool m_b_serialTweenForNextUpdate = false;
    std::vector<std::function<void()>> m_l_aonFinishedTwns;
    std::vector<std::string> _ongoingViews;

    std::string s_bufferingClickComp, s_bufferingClickType;  // empty component: no click is kept
    std::any o_bufferingClickArg;
    std::function<void()> a_bufferingClickCallback;
};
