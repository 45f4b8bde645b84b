#pragma once

#include "engine/base/Event.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Component.h"
#include "game/ui/GenericMenuViewController.h"
#include "game/ui/UIView.h"

#include <any>
#include <functional>
#include <map>
#include <string>
#include <vector>

// How the game opens and closes its screens: a view controller that takes enumerations instead of names. Its events are
// static, so anything can listen without a reference to it. The main UI controller derives from
//
//   GenericMenuViewControllerEnum<UIView, UIBtn>    // short: UIViews
//
//   UIController::Instance->AddViewOnTop(UIView::Settings, HIDE_PREVIOUS);
//   Listen(UIViews::OnFinishedShowView, &Board::Show);        // in a component
//
// Names that are not in the enumerations are logged and ignored.
template <class T_View, class T_Btn>
class GenericMenuViewControllerEnum : public Component {
public:
    using ClickDelegate = std::function<bool(T_Btn)>;  // true: the click is handled and goes no further
    using ClickArgDelegate = std::function<bool(T_Btn, const std::any&)>;
    using Id = int;  // identifies a delegate

    static inline Event<T_View> OnAddedView{"UI.OnAddedView"}, OnRemovedView{"UI.OnRemovedView"};
    static inline Event<T_View> OnUpdatedView{"UI.OnUpdatedView"};
    static inline Event<T_View> OnBeginShowView{"UI.OnBeginShowView"}, OnFinishedShowView{"UI.OnFinishedShowView"};
    static inline Event<T_View> OnBeginHideView{"UI.OnBeginHideView"}, OnFinishedHideView{"UI.OnFinishedHideView"};
    static inline Event<T_Btn> OnClick{"UI.OnClick"};
    static inline Event<T_Btn, std::any> OnClickArg{"UI.OnClickArg"};
    static inline Event<std::string> OnBeginShowComponent{"UI.OnBeginShowComponent"};
    static inline Event<std::string> OnFinishedShowComponent{"UI.OnFinishedShowComponent"};
    static inline Event<std::string> OnBeginHideComponent{"UI.OnBeginHideComponent"};
    static inline Event<std::string> OnFinishedHideComponent{"UI.OnFinishedHideComponent"};
    static inline Event<const GenericMenuTweenHelper*> OnBGChange{"UI.OnBGChange"};
    static inline Event<> OnFinishedTweening{"UI.OnFinishedTweening"};
    static inline Event<> OnWatchAd{"UI.OnWatchAd"};  // the player asked for a video

    // Called before a view is removed, so that screens can clear data of that view. May be empty.
    static inline std::function<void()> a_resetGameContinue;

    Ref<GenericMenuViewController> viewController;  // required
    bool b_blockCallbacks = false;                  // no events, no interceptors

    // --- views
    const std::string& currentView() const { return viewController->currentGameView(); }
    const std::string& lastView() const { return viewController->lastGameView(); }
    T_View currentViewEnum();  // if the stack is empty, the last one
    void AddViewOnTop(T_View view, bool hidePrevious = false, bool hideAll = false);
    void SwitchView(T_View view, bool popAllPrevious, bool hidePrevious, bool hideAll);
    void RemoveViewOnTop();  // the view below is shown again
    void RemoveAllViews(T_View view);
    void RemoveAllViews() { viewController->RemoveAllViews(); }
    void SyncViews(bool simultaneous) { viewController->SyncView(simultaneous); }
    void ResetGameContinue();
    GenericMenuViewComponent* GetViewComponent(const std::string& comp);

    // --- clicks sent from code; never delayed, and allowed for any view
    void Clicked(T_Btn btn);
    void ClickedArg(T_Btn btn, const std::any& arg);
    Id AppendClickDelegate(ClickDelegate f);
    Id PrependClickDelegate(ClickDelegate f);
    void DeregisterClickDelegate(Id id);
    Id AppendClickArgDelegate(ClickArgDelegate f);
    Id PrependClickArgDelegate(ClickArgDelegate f);
    void DeregisterClickArgDelegate(Id id);

    // --- waiting
    std::map<T_View, std::vector<Tween>> m_d_onFinishedShowViewTwns;  // each completes when its view has been shown
    // Append the returned tween to a timeline: the timeline continues when the view change started by a_start has
    // finished.
    Tween WaitForEndOfTween(Sequence& mainTwn, std::function<void()> a_start);
    Tween AddViewOnTopSequence(Sequence& mainTwn, T_View view, bool hidePrevious = false, bool hideAll = false);
    Routine WaitForBtn(T_Btn btn);
    Routine WaitForTweenCompletion();

    // --- overridden by the main UI controller; overrides must call these
    virtual void addListeners();
    virtual void removeListeners();
    virtual void onClicked(T_Btn btn);
    virtual void onClickedArg(T_Btn btn, const std::any& arg);
    virtual bool CanClick() { return true; }
    void OnCreate() override;
    void OnFirstFrame() override { addListeners(); }
    void OnDestroy() override { removeListeners(); }
    void Bind(Binder& binder) override;

    // --- for the scene editor
    T_View d_contextView{};
    void d_avot() { AddViewOnTop(d_contextView); }
    void d_rvot() { RemoveViewOnTop(); }
    void d_rav() { RemoveAllViews(d_contextView); }
    void d_sv() { SwitchView(d_contextView, false, true, false); }

private:
    template <class Call>
    struct Interceptor {
        Id i_id;
        Call m_call;
    };

    void RaiseViewEvent(Event<T_View>& event, const std::string& view);
    void HandleAddedView(std::string view) { RaiseViewEvent(OnAddedView, view); }
    void HandleRemovedView(std::string view) { RaiseViewEvent(OnRemovedView, view); }
    void HandleUpdatedView(std::string view) { RaiseViewEvent(OnUpdatedView, view); }
    void HandleBeginShowView(std::string view) { RaiseViewEvent(OnBeginShowView, view); }
    void HandleBeginHideView(std::string view) { RaiseViewEvent(OnBeginHideView, view); }
    void HandleFinishedHideView(std::string view) { RaiseViewEvent(OnFinishedHideView, view); }
    void HandleFinishedShowView(std::string view);
    void HandleBeginShowComponent(std::string key);
    void HandleBeginHideComponent(std::string key);
    void HandleFinishedShowComponent(std::string key);
    void HandleFinishedHideComponent(std::string key);
    void HandleClicked(std::string type);
    void HandleClickedArg(std::string type, std::any arg);
    void HandleBGChange(const GenericMenuTweenHelper* step);
    void HandleFinishedTweening();
    void Intercept(T_Btn btn);
    void InterceptArg(T_Btn btn, const std::any& arg);

    T_View _currentViewEnum{};
    std::string _s_currentViewEnum;
    std::vector<Interceptor<ClickDelegate>> m_l_clickDelegate;
    std::vector<Interceptor<ClickArgDelegate>> m_l_clickArgDelegate;
    Id i_lastDelegate = 0;
    std::vector<Sequence> m_l_onFinishedTwns;  // paused until no view is changing
};

using UIViews = GenericMenuViewControllerEnum<UIView, UIBtn>;
extern template class GenericMenuViewControllerEnum<UIView, UIBtn>;
