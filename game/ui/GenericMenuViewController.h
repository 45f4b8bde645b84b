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

// A view by name, and the screen components that it consists of. Two views may share one.
struct GenericMenuViewClass {
    std::string menuView;
    std::vector<std::string> l_components;
    bool b_crossPromotion = false;
    bool showing = false;  // as last reported: its show has begun, its hide has not
    void Bind(Binder& binder);
};

// What a new view does to those below it.
constexpr bool HIDE_PREVIOUS = true, HIDE_ALL = true;

// One opened view. Visible is decided by walking down from the top with the two hide flags;
// "showing" only steers which views are reported.
struct GenericMenuViewStack {
    std::string view;
    bool showing = true;
    bool b_hidePrevious = false;  // hides the entry directly below
    bool b_hideAll = false;       // hides all below
};
using GenericMenuViewStacks = std::vector<std::shared_ptr<GenericMenuViewStack>>;  // 0: the top

// The screen manager of one root: knows its views, keeps the stack of opened ones and plays each
// change of that stack as a chain of steps (GenericMenuTweenHelper.h).
//
//   controller->AddViewOnTop("Settings", HIDE_PREVIOUS);   // slides in, the view below goes first
//   controller->RemoveViewOnTop(true);                     // and back
//
// Stack operations only record. The next per-frame pass plays one chain for all of them, so what
// must happen afterwards goes into OnTweenCompletion. The game speaks to it in enumerations,
// through GenericMenuViewControllerEnum.
class GenericMenuViewController : public Component {
public:
    Event<std::string> OnAddedView, OnRemovedView;
    Event<std::string> OnBeginShowView, OnFinishedShowView, OnBeginHideView, OnFinishedHideView;
    Event<std::string> OnClicked;
    Event<std::string, std::any> OnClickedArg;
    Event<std::string> OnBeginShowComponent, OnFinishedShowComponent;
    Event<std::string> OnBeginHideComponent, OnFinishedHideComponent;
    Event<std::string> OnUpdatedView;  // the stack changed; its top view
    Event<const GenericMenuTweenHelper*> OnBGChange;
    Event<> OnFinishedTweening;
    EventWithResult<bool> CanClickDelegate;  // the last one decides; false refuses the click

    std::vector<GenericMenuViewClass> l_menuViewClasses;
    bool b_blockCallbacks = false;           // components report to this controller only
    bool b_alwaysSimultaneousTween = false;  // hide and show in one step

    // --- stack
    void AddViewOnTop(const std::string& view, bool hidePrevious = false, bool hideAll = false);
    void RemoveViewOnTop(bool b_showPrevious);  // never the last one
    void SwitchView(const std::string& view, bool removeAllPreviousViews, bool hidePrevious, bool hideAll);
    void RemoveAllViews(std::string_view view);  // every entry of that view
    void RemoveAllViews();
    // Takes over the stack of another controller, after a change of scenes: at once, without a
    // word.
    void UpdateStacks(const GenericMenuViewStacks& stack);
    void SyncView(bool simultaneous);  // queues the chain now
    void SetSimultaneousTweeningForNextUpdate() { m_b_simultaneousTweenForNextUpdate = true; }
    void SetSerialTweeningForNextUpdate() { m_b_serialTweenForNextUpdate = true; }
    void OnTweenCompletion(std::function<void()> action);  // once all queued chains have ended

    // --- queries
    const std::string& currentGameView() const;  // empty: none
    const std::string& lastGameView() const;     // below the top
    bool IsTweening() const { return !m_l_currentMenuTweens.empty(); }
    bool IsShowing() const;
    bool b_updatedViews() const { return m_b_updatedViews; }
    const GenericMenuViewStacks& l_menuStack() const { return m_l_menuStack; }
    const auto& l_menuTweens() const { return m_l_currentMenuTweens; }
    const auto& d_allMenuViewComponent() const { return m_d_allMenuViewComponent; }
    GenericMenuViewComponent* FindComponent(std::string_view key) const;  // none: unknown or gone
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
    // For screens that come and go while this runs: that view consists of them, too. It goes with its last one.
    void AddToView(const std::string& view, const std::string& component);
    void TakeFromViews(const std::string& component);

    // --- clicks, sent by GenericMenuViewBtn
    bool CanClick() const { return CanClickDelegate.IsEmpty() || CanClickDelegate(); }
    virtual void Clicked(const std::string& type);
    virtual void ClickedArg(const std::string& type, const std::any& arg);
    // Held until the change of view has ended. One place: the last press wins.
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

    // --- for authoring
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
    bool TakeMode();  // simultaneous?
    void SynchroniseIfChanged();
    void EndChains();
    void DeliverBufferedClick();
    void CollectViews(ViewTweenHelper& hiding, ViewTweenHelper& showing);
    void CollectComponents(ViewTweenHelper& hiding, ViewTweenHelper& showing);
    void addTween(std::shared_ptr<GenericMenuTweenHelper> first);
    void Wire(GenericMenuViewComponent& component);
    void Unwire(GenericMenuViewComponent& component);
    template <class Visit>
    void WalkVisible(Visit visit) const;  // false: skipped, hides nothing
    template <class Visit>
    void ForCurrentViewSteps(Visit visit) const;

    std::vector<Ref<GenericMenuViewComponent>> l_allMenuViewComponents;
    Dictionary<std::string, size_t> m_d_allMenuViews;  // place in l_menuViewClasses
    Dictionary<std::string, Ref<GenericMenuViewComponent>> m_d_allMenuViewComponent;
    GenericMenuViewStacks m_l_menuStack;
    std::vector<std::shared_ptr<GenericMenuTweenHelper>> m_l_currentMenuTweens;  // chains; only 0 advances
    bool m_b_updatedViews = false;
    bool m_b_simultaneousTweenForNextUpdate = false;
    bool m_b_serialTweenForNextUpdate = false;
    std::vector<std::function<void()>> m_l_aonFinishedTwns;
    std::vector<std::string> _ongoingViews;

    std::string s_bufferingClickComp, s_bufferingClickType;  // empty component: nothing is held
    std::any o_bufferingClickArg;
    std::function<void()> a_bufferingClickCallback;
};
