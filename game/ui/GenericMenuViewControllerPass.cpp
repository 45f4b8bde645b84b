// The controller's work per frame: builds one chain for all changes of the stack, runs one step of it, then runs the
// actions that waited for the end.

#include <algorithm>

#include "engine/widgets/ReadAhead.h"
#include "game/model/shell/Callback.h"
#include "game/model/shell/DebugLog.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/GenericMenuViewController.h"
#include "game/ui/OpaqueScreen.h"

namespace {

ViewTweenHelper* AsViewStep(GenericMenuTweenHelper* step) {
    return step && step->type == "View" ? static_cast<ViewTweenHelper*>(step) : nullptr;
}

template <class Holds>
bool AnyOf(const GenericMenuViewController& screens, const std::vector<std::string>& keys, Holds holds) {
    return std::ranges::any_of(keys, [&](const std::string& key) {
        const GenericMenuViewComponent* component = screens.FindComponent(key);
        return component && holds(*component);
    });
}

bool Covers(const GenericMenuViewComponent& screen) { return screen.Object().Get<OpaqueScreen>(); }

bool HasVeil(const GenericMenuViewComponent& screen) {
    const SceneObject* veil = screen.go_root ? screen.go_root->Find("Veil") : nullptr;
    return veil && veil->IsActiveSelf();
}

// True if the new screen covers the old one, or the old one covers the new one.
bool HasCover(const GenericMenuViewController& screens, const ViewTweenHelper& hiding, const ViewTweenHelper& showing) {
    return AnyOf(screens, hiding.l_ongoingHidingComponents, Covers) ||
           AnyOf(screens, showing.l_ongoingShowingComponents, Covers);
}

// When one screen replaces another, the dark backdrop stays instead of fading out and in.
bool KeepsVeil(const GenericMenuViewController& screens, const ViewTweenHelper& hiding,
               const ViewTweenHelper& showing) {
    return AnyOf(screens, hiding.l_ongoingHidingComponents, HasVeil) &&
           AnyOf(screens, showing.l_ongoingShowingComponents, HasVeil);
}

// Loads the new screen in the background while the old one hides.
void ReadPictures(const GenericMenuViewController& screens, const ViewTweenHelper& showing) {
    for (const std::string& key : showing.l_ongoingShowingComponents) {
        if (const GenericMenuViewComponent* screen = screens.FindComponent(key)) ReadPicturesAhead(screen->Object());
    }
}

}  // namespace

void GenericMenuViewController::OnFrame() {
    SynchroniseIfChanged();
    if (m_l_currentMenuTweens.empty()) return;

    const std::shared_ptr<GenericMenuTweenHelper> step = m_l_currentMenuTweens.front();
    if (!step->started) step->Start();
    if (ViewTweenHelper* views = AsViewStep(step.get())) views->EndLostComponents();
    if (!step->finished) return;

    if (step->next && !step->empty) {
        m_l_currentMenuTweens.front() = step->next;  // starts in the next frame
    } else {
        m_l_currentMenuTweens.erase(m_l_currentMenuTweens.begin());
    }
    if (m_l_currentMenuTweens.empty()) EndChains();
}

void GenericMenuViewController::SynchroniseIfChanged() {
    if (!m_b_updatedViews) return;
    m_b_updatedViews = false;
    if (!m_l_menuStack.empty()) OnUpdatedView(currentGameView());
    SyncView(ConsumeTweenMode());
}

// A request for the normal mode stays valid until a change in the other mode has been played.
bool GenericMenuViewController::ConsumeTweenMode() {
    bool& otherMode = b_alwaysSimultaneousTween ? m_b_serialTweenForNextUpdate : m_b_simultaneousTweenForNextUpdate;
    return b_alwaysSimultaneousTween != std::exchange(otherMode, false);
}

void GenericMenuViewController::EndChains() {
    OnFinishedTweening();
    // Moved out first: actions added meanwhile wait for the next end.
    const std::vector<std::function<void()>> actions = std::exchange(m_l_aonFinishedTwns, {});
    for (const std::function<void()>& action : actions) Tarvik::Utils::Callback(action);
    DeliverBufferedClick();
}

void GenericMenuViewController::OnTweenCompletion(std::function<void()> action) {
    m_l_aonFinishedTwns.push_back(std::move(action));
}

// --- from a changed stack to a chain

void GenericMenuViewController::SyncView(bool simultaneous) {
    std::shared_ptr<ViewTweenHelper> hiding = std::make_shared<ViewTweenHelper>(*this);
    const std::shared_ptr<ViewTweenHelper> showing = simultaneous ? hiding : std::make_shared<ViewTweenHelper>(*this);
    s_bufferingClickComp.clear();
    CollectViews(*hiding, *showing);
    CollectComponents(*hiding, *showing);
    ReadPictures(*this, *showing);
    if (!simultaneous && KeepsVeil(*this, *hiding, *showing)) return SyncView(true);

    const auto background = std::make_shared<BGTweenHelper>(*this);
    background->next = showing;
    if (hiding != showing && HasCover(*this, *hiding, *showing)) {
        showing->next = hiding;
        return addTween(background);
    }
    const bool hidesFirst = hiding != showing && !(hiding->IsIdle() && hiding->l_ongoingHidingViews.empty());
    if (!hidesFirst) return addTween(background);
    hiding->next = background;
    addTween(hiding);
}

void GenericMenuViewController::CollectViews(ViewTweenHelper& hiding, ViewTweenHelper& showing) {
    const std::vector<std::string> visible = getExistingShowViews();
    for (const auto& [view, place] : m_d_allMenuViews) {
        const bool isMarked = l_menuViewClasses[place].showing;
        const bool isVisible = ViewTweenHelper::Holds(visible, view);
        if (isMarked && !isVisible) hiding.l_ongoingHidingViews.push_back(view);
        if (!isMarked && isVisible) showing.l_ongoingShowingViews.push_back(view);
    }
}

void GenericMenuViewController::CollectComponents(ViewTweenHelper& hiding, ViewTweenHelper& showing) {
    const std::vector<std::string> visible = getExistingShowingComponents();
    for (const auto& [key, component] : m_d_allMenuViewComponent) {
        if (!component) continue;
        const bool isVisible = ViewTweenHelper::Holds(visible, key);
        if (isVisible == component->isShowing()) continue;
        auto& keys = isVisible ? showing.l_ongoingShowingComponents : hiding.l_ongoingHidingComponents;
        keys.push_back(key);
    }
}

// A chain that starts with hiding takes over its components from the older chains.
void GenericMenuViewController::addTween(std::shared_ptr<GenericMenuTweenHelper> first) {
    if (const ViewTweenHelper* newer = AsViewStep(first.get())) {
        const auto chains = m_l_currentMenuTweens;
        for (const auto& chain : chains) {
            for (GenericMenuTweenHelper* step = chain.get(); step && !step->empty; step = step->next.get()) {
                if (ViewTweenHelper* older = AsViewStep(step)) older->RemoveRepeatedComponents(*newer);
            }
        }
    }
    m_l_currentMenuTweens.push_back(std::move(first));
}

// --- events

template <class Visit>
void GenericMenuViewController::ForCurrentViewSteps(Visit visit) const {
    const auto chains = m_l_currentMenuTweens;
    for (const auto& step : chains) {
        if (ViewTweenHelper* views = AsViewStep(step.get())) visit(*views);
    }
}

void GenericMenuViewController::onComponentShown(std::string key) {
    ForCurrentViewSteps([&key](ViewTweenHelper& step) { step.ComponentShownCheck(key); });
    OnFinishedShowComponent(key);
}

void GenericMenuViewController::onComponentHidden(std::string key) {
    ForCurrentViewSteps([&key](ViewTweenHelper& step) { step.ComponentHiddenCheck(key); });
    OnFinishedHideComponent(key);
}

std::vector<std::string> GenericMenuViewController::getShowingComponentsFromTweens() const {
    std::vector<std::string> keys;
    ForCurrentViewSteps([&keys](const ViewTweenHelper& step) {
        keys.insert(keys.end(), step.l_ongoingShowingComponents.begin(), step.l_ongoingShowingComponents.end());
    });
    return keys;
}

const std::vector<std::string>& GenericMenuViewController::OngoingViews() {
    _ongoingViews.clear();
    ForCurrentViewSteps([this](const ViewTweenHelper& step) {
        for (const auto* views : {&step.l_ongoingHidingViews, &step.l_ongoingShowingViews}) {
            _ongoingViews.insert(_ongoingViews.end(), views->begin(), views->end());
        }
    });
    return _ongoingViews;
}

bool GenericMenuViewController::ViewOngoing(std::string_view view) const {
    bool isOngoing = false;
    ForCurrentViewSteps([&](const ViewTweenHelper& step) {
        isOngoing |= ViewTweenHelper::Holds(step.l_ongoingHidingViews, view) ||
                     ViewTweenHelper::Holds(step.l_ongoingShowingViews, view);
    });
    return isOngoing;
}

// --- clicks

void GenericMenuViewController::Clicked(const std::string& type) {
    if (!CanClick()) return;
    OnClicked(type);
    if (DebugSwitch::B_DEBUG) Log::Info("Clicked btn");
}

void GenericMenuViewController::ClickedArg(const std::string& type, const std::any& arg) {
    if (CanClick()) OnClickedArg(type, arg);
}

void GenericMenuViewController::BufferClick(const std::string& comp, const std::string& type, const std::any& arg,
                                            std::function<void()> callback) {
    s_bufferingClickComp = comp;
    s_bufferingClickType = type;
    o_bufferingClickArg = arg;
    a_bufferingClickCallback = std::move(callback);
}

void GenericMenuViewController::DeliverBufferedClick() {
    if (m_b_updatedViews || s_bufferingClickComp.empty()) return;
    if (!ViewTweenHelper::Holds(getExistingShowingComponentsOfCurrentView(), s_bufferingClickComp)) return;
    s_bufferingClickComp.clear();
    // The click may open a view, which delays the next click.
    const std::function<void()> callback = std::exchange(a_bufferingClickCallback, nullptr);
    const std::string type = s_bufferingClickType;
    const std::any arg = o_bufferingClickArg;
    if (arg.has_value())
        ClickedArg(type, arg);
    else
        Clicked(type);
    if (callback) callback();
}
