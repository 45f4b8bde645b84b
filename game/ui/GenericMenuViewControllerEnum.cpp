/*
 * Lets game code use enumerations for views and buttons while the controller works with names.
 * Calls go down as text through NameOfView; the controller's events arrive in the Handle
 * functions, are parsed back where needed and go on to the static events unless b_blockCallbacks
 * is set. Clicks pass a list of interceptors first, and the first that accepts one ends its way.
 * The waiting functions at the end hold a tween sequence or a routine until the controller reports
 * that its view change has finished, or until a button is clicked.
 */
#include "game/ui/GenericMenuViewControllerEnum.h"

#include <algorithm>
#include <optional>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/model/shell/DebugLog.h"
#include "game/ui/GenericMenuViewComponent.h"

namespace {

// The value is used as the position in the name table, so the table has to follow the order of the
// enumeration, counted from zero.
template <class Enum>
std::string NameOfView(Enum value) {
    return std::string(NamesOf(value)[value]);
}

// The reverse of NameOfView: a name found at position 2 becomes the value 2. An unknown name is
// logged and gives an empty result, which callers must check.
template <class Enum>
std::optional<Enum> Parse(const std::string& name) {
    constexpr auto names = NamesOf(Enum{});
    const auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end()) return static_cast<Enum>(found - names.begin());
    DebugLog::LogError("{} is not defined", name);
    return {};
}

// Set by an event. Used in a waiting routine; stops listening when that routine ends for any reason.
template <class EventType>
class EventFlag : public Tracked {
public:
    // Once set, the flag stays set and match is not called again, so an event between two frames
    // is not lost to the routine that polls it.
    template <class Match>
    EventFlag(EventType& event, const Tracked* owner, Match match) : m_event(event), m_owner(owner) {
        event.Add(this, [this, match](auto... args) { b_isSet = b_isSet || match(args...); });
    }
    ~EventFlag() override {
        // An owner that has been destroyed took its event along, so m_event must not be touched
        // then. Without an owner the event is static and the listener is removed.
        if (!m_owner.IsGone()) m_event.Remove(this);
    }
    // The listener holds the address of this object, so a copy would not be the one that gets set.
    EventFlag(const EventFlag&) = delete;
    bool b_isSet = false;

private:
    EventType& m_event;
    Ref<const Tracked> m_owner;  // owner of the event; none: the event is static
};

}  // namespace

// Writes the template header and class name for a member definition; the argument is the return
// type. It is variadic so that a return type containing commas would work too.
#define FACADE(...)                      \
    template <class T_View, class T_Btn> \
    __VA_ARGS__ GenericMenuViewControllerEnum<T_View, T_Btn>

// --- wiring

FACADE(void)::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(viewController);
    FIELD(b_blockCallbacks);
    FIELD(d_contextView);
    binder.Method("AddViewOnTop", this, &GenericMenuViewControllerEnum::AddViewOnTop);
    binder.Method("RemoveViewOnTop", this, &GenericMenuViewControllerEnum::RemoveViewOnTop);
    binder.Method("currentView", this, &GenericMenuViewControllerEnum::currentView);
}

FACADE(void)::OnCreate() {
    // A controller assigned in the scene has priority; otherwise the one on the same object is
    // used.
    if (!viewController) viewController = Object().template Get<GenericMenuViewController>();
    if (!Ensure(viewController, "screens: {} at '{}' has no view controller", ClassName(), Object().Path())) return;
    // The controller copies this flag to each component as it registers, so a blocked facade also
    // silences the components' own callbacks.
    viewController->b_blockCallbacks = b_blockCallbacks;
}

// Every listener added here is registered under this object and needs its counterpart in
// removeListeners.
FACADE(void)::addListeners() {
    if (!viewController) return;
    GenericMenuViewController& c = *viewController;
    using Facade = GenericMenuViewControllerEnum;
    c.OnAddedView.Add(this, &Facade::HandleAddedView);
    c.OnRemovedView.Add(this, &Facade::HandleRemovedView);
    c.OnUpdatedView.Add(this, &Facade::HandleUpdatedView);
    c.OnBeginShowView.Add(this, &Facade::HandleBeginShowView);
    c.OnBeginHideView.Add(this, &Facade::HandleBeginHideView);
    c.OnFinishedShowView.Add(this, &Facade::HandleFinishedShowView);
    c.OnFinishedHideView.Add(this, &Facade::HandleFinishedHideView);
    c.OnBeginShowComponent.Add(this, &Facade::HandleBeginShowComponent);
    c.OnBeginHideComponent.Add(this, &Facade::HandleBeginHideComponent);
    c.OnFinishedShowComponent.Add(this, &Facade::HandleFinishedShowComponent);
    c.OnFinishedHideComponent.Add(this, &Facade::HandleFinishedHideComponent);
    c.OnClicked.Add(this, &Facade::HandleClicked);
    c.OnClickedArg.Add(this, &Facade::HandleClickedArg);
    c.CanClickDelegate.Add(this, &Facade::CanClick);
    c.OnBGChange.Add(this, &Facade::HandleBGChange);
    c.OnFinishedTweening.Add(this, &Facade::HandleFinishedTweening);
}

FACADE(void)::removeListeners() {
    if (!viewController) return;
    GenericMenuViewController& c = *viewController;
    // These events share one type and fit into a single loop. Those below have other arguments or
    // a result and are removed one by one.
    for (auto* event : {&c.OnAddedView, &c.OnRemovedView, &c.OnUpdatedView, &c.OnBeginShowView, &c.OnBeginHideView,
                        &c.OnFinishedShowView, &c.OnFinishedHideView, &c.OnBeginShowComponent, &c.OnBeginHideComponent,
                        &c.OnFinishedShowComponent, &c.OnFinishedHideComponent, &c.OnClicked}) {
        event->Remove(this);
    }
    c.OnClickedArg.Remove(this);
    c.CanClickDelegate.Remove(this);
    c.OnBGChange.Remove(this);
    c.OnFinishedTweening.Remove(this);
}

// --- views

FACADE(T_View)::currentViewEnum() {
    if (!viewController) return _currentViewEnum;
    const std::string& view = currentView();
    // The name is parsed only when it changes. While no view is open, the last known view is still
    // returned.
    if (view.empty() || view == _s_currentViewEnum) return _currentViewEnum;
    // Stored before parsing, so an undefined name is reported once and not on every call; the
    // previous value stays current.
    _s_currentViewEnum = view;
    const std::optional<T_View> parsed = Parse<T_View>(view);
    if (Ensure(parsed, "screens: the top view '{}' is not defined", view)) _currentViewEnum = *parsed;
    return _currentViewEnum;
}

FACADE(void)::AddViewOnTop(T_View view, bool hidePrevious, bool hideAll) {
    viewController->AddViewOnTop(NameOfView(view), hidePrevious, hideAll);
}

FACADE(void)::SwitchView(T_View view, bool popAllPrevious, bool hidePrevious, bool hideAll) {
    viewController->SwitchView(NameOfView(view), popAllPrevious, hidePrevious, hideAll);
}

FACADE(void)::RemoveViewOnTop() {
    // Runs before the controller is asked, and therefore also when the controller refuses to
    // remove its last view.
    ResetGameContinue();
    viewController->RemoveViewOnTop(true);
}

FACADE(void)::RemoveAllViews(T_View view) { viewController->RemoveAllViews(NameOfView(view)); }

FACADE(void)::ResetGameContinue() {
    if (a_resetGameContinue) a_resetGameContinue();
}

FACADE(GenericMenuViewComponent*)::GetViewComponent(const std::string& comp) {
    GenericMenuViewComponent* found = viewController->FindComponent(comp);
    if (!found) DebugLog::LogError("component not found: {}", comp);
    return found;
}

// --- forwards the controller's events to the static ones

FACADE(void)::RaiseViewEvent(Event<T_View>& event, const std::string& view) {
    // Checked before parsing, so a blocked facade logs no errors about names either. A name
    // outside the enumeration is logged by Parse and not passed on.
    if (b_blockCallbacks) return;
    if (const std::optional<T_View> parsed = Parse<T_View>(view)) event(*parsed);
}

FACADE(void)::HandleFinishedShowView(std::string view) {
    RaiseViewEvent(OnFinishedShowView, view);
    // The listeners have run by now. With callbacks blocked the waiting tweens are kept, and with
    // none waiting the name need not be parsed a second time.
    if (b_blockCallbacks || m_d_onFinishedShowViewTwns.empty()) return;
    const std::optional<T_View> parsed = Parse<T_View>(view);
    if (!parsed) return;
    // Taken out of the map before completing: a tween that is registered for the same view by a
    // completion then waits for the next show.
    const auto waiting = m_d_onFinishedShowViewTwns.extract(*parsed);
    if (!waiting) return;
    for (const Tween& tween : waiting.mapped()) tween.Complete();
}

FACADE(void)::HandleBeginShowComponent(std::string key) {
    if (!b_blockCallbacks) OnBeginShowComponent(std::move(key));
}
FACADE(void)::HandleBeginHideComponent(std::string key) {
    if (!b_blockCallbacks) OnBeginHideComponent(std::move(key));
}
FACADE(void)::HandleFinishedShowComponent(std::string key) {
    if (!b_blockCallbacks) OnFinishedShowComponent(std::move(key));
}
FACADE(void)::HandleFinishedHideComponent(std::string key) {
    if (!b_blockCallbacks) OnFinishedHideComponent(std::move(key));
}
FACADE(void)::HandleBGChange(const GenericMenuTweenHelper* step) {
    if (!b_blockCallbacks) OnBGChange(step);
}

FACADE(void)::HandleFinishedTweening() {
    // The list is emptied before anything plays, so a sequence that starts another view change can
    // enter itself again for the next completion.
    const std::vector<Sequence> held = std::exchange(m_l_onFinishedTwns, {});
    // Held sequences continue even when callbacks are blocked; otherwise they would stay paused.
    // They are played before the static event is raised.
    for (const Sequence& sequence : held) sequence.Play();
    if (!b_blockCallbacks) OnFinishedTweening();
}

// --- clicks

FACADE(void)::HandleClicked(std::string type) {
    if (b_blockCallbacks) return;
    if (const std::optional<T_Btn> btn = Parse<T_Btn>(type)) Intercept(*btn);
}

FACADE(void)::HandleClickedArg(std::string type, std::any arg) {
    if (b_blockCallbacks) return;
    if (const std::optional<T_Btn> btn = Parse<T_Btn>(type)) InterceptArg(*btn, arg);
}

FACADE(void)::Clicked(T_Btn btn) {
    // A click made by code has to ask for permission itself; after that it takes the same way as
    // one reported by the controller.
    if (viewController->CanClick()) Intercept(btn);
}

FACADE(void)::ClickedArg(T_Btn btn, const std::any& arg) {
    if (viewController->CanClick()) InterceptArg(btn, arg);
}

// Interceptors may be added or removed while they run, so each is called through a copy.
FACADE(void)::Intercept(T_Btn btn) {
    // The first interceptor that returns true consumes the click: if the second of three does,
    // neither the third nor onClicked is reached. The block flag is read on each turn because an
    // interceptor may set it.
    for (size_t i = 0; !b_blockCallbacks && i < m_l_clickDelegate.size(); ++i) {
        const ClickDelegate call = m_l_clickDelegate[i].m_call;
        if (call(btn)) return;
    }
    onClicked(btn);
}

FACADE(void)::InterceptArg(T_Btn btn, const std::any& arg) {
    for (size_t i = 0; !b_blockCallbacks && i < m_l_clickArgDelegate.size(); ++i) {
        const ClickArgDelegate call = m_l_clickArgDelegate[i].m_call;
        if (call(btn, arg)) return;
    }
    onClickedArg(btn, arg);
}

FACADE(void)::onClicked(T_Btn btn) {
    if (!b_blockCallbacks) OnClick(btn);
}

FACADE(void)::onClickedArg(T_Btn btn, const std::any& arg) {
    if (!b_blockCallbacks) OnClickArg(btn, arg);
}

FACADE(int)::AppendClickDelegate(ClickDelegate f) {
    // Both click lists draw their ids from this one counter, so no two entries share an id. It
    // must still be returned to the Deregister function of the list it was added to.
    m_l_clickDelegate.push_back({++i_lastDelegate, std::move(f)});
    return i_lastDelegate;
}
FACADE(int)::PrependClickDelegate(ClickDelegate f) {
    // Placed in front, so it sees clicks before the interceptors registered so far.
    m_l_clickDelegate.insert(m_l_clickDelegate.begin(), {++i_lastDelegate, std::move(f)});
    return i_lastDelegate;
}
FACADE(void)::DeregisterClickDelegate(Id id) {
    std::erase_if(m_l_clickDelegate, [id](const auto& entry) { return entry.i_id == id; });
}
FACADE(int)::AppendClickArgDelegate(ClickArgDelegate f) {
    m_l_clickArgDelegate.push_back({++i_lastDelegate, std::move(f)});
    return i_lastDelegate;
}
FACADE(int)::PrependClickArgDelegate(ClickArgDelegate f) {
    m_l_clickArgDelegate.insert(m_l_clickArgDelegate.begin(), {++i_lastDelegate, std::move(f)});
    return i_lastDelegate;
}
FACADE(void)::DeregisterClickArgDelegate(Id id) {
    // An id that is no longer in the list is ignored, so deregistering twice does no harm.
    std::erase_if(m_l_clickArgDelegate, [id](const auto& entry) { return entry.i_id == id; });
}

// --- waiting

FACADE(Tween)::WaitForEndOfTween(Sequence& mainTwn, std::function<void()> a_start) {
    // The caller's variable is replaced if its sequence is not active. This has to happen before
    // the lambda below copies the handle, or the wrong sequence would be paused.
    if (!mainTwn.IsActive()) mainTwn = Sequence::Make();
    const Ref<GenericMenuViewControllerEnum> held(this);
    // The tween animates nothing: its values go to an empty function, and it lasts one fixed step
    // only to carry the start callback. It belongs in mainTwn, since that is the sequence being
    // paused.
    return Tween::Float(1, 2, Clock::FIXED_STEP, [](float) {})
        .OnStart([held, main = mainTwn, start = std::move(a_start)] {
            // Must run before the check below, because it is usually what sets b_updatedViews.
            if (start) start();
            const GenericMenuViewController* views = held ? held->viewController.Get() : nullptr;
            // Without a pending or running view change there may be no completion to wake the
            // sequence, so it is not paused. That is the case when the view to add was already on
            // top.
            if (!views || (!views->b_updatedViews() && !views->IsTweening())) return;
            // HandleFinishedTweening plays the sequence again.
            held->m_l_onFinishedTwns.push_back(main);
            main.Pause();
        });
}

FACADE(Tween)::AddViewOnTopSequence(Sequence& mainTwn, T_View view, bool hidePrevious, bool hideAll) {
    // The sequence may start long after this call, so the facade is held by a Ref and the view is
    // not added if it has gone.
    const Ref<GenericMenuViewControllerEnum> held(this);
    return WaitForEndOfTween(mainTwn, [held, view, hidePrevious, hideAll] {
        if (held) held->AddViewOnTop(view, hidePrevious, hideAll);
    });
}

FACADE(Routine)::WaitForBtn(T_Btn btn) {
    // Listens to the static event, hence no owner. Clicks consumed by an interceptor or sent with
    // an argument do not raise OnClick and so do not end the wait.
    EventFlag flag(OnClick, nullptr, [btn](T_Btn clicked) { return clicked == btn; });
    do co_await NextFrame{};
    while (!flag.b_isSet);
}

FACADE(Routine)::WaitForTweenCompletion() {
    // The event belongs to the controller, which is named as owner so that the flag does not touch
    // it after the controller is destroyed. Only a completion after this line counts, not an
    // earlier one.
    EventFlag flag(viewController->OnFinishedTweening, viewController.Get(), [] { return true; });
    do co_await NextFrame{};
    while (!flag.b_isSet);
}

#undef FACADE

// The member functions are defined in this source file, so another pair of enumerations needs its
// own instantiation here to link.
template class GenericMenuViewControllerEnum<UIView, UIBtn>;
