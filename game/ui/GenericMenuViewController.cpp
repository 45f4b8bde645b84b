/*
 * Keeps the stack of open views and works out from it which screen components are visible. The
 * stack functions edit the entries, raise the added or removed event and set m_b_updatedViews;
 * they move nothing on screen themselves. Components enter through SetMenuViewActive, which wires
 * their internal events to this controller and puts them straight into the state the stack asks
 * for. Views are looked up through indexes into l_menuViewClasses, so its entries must not be
 * erased or reordered. Listeners may change the stack or the definitions while an event runs,
 * which is why many loops work on copies or check their index again.
 */
#include "game/ui/GenericMenuViewController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/Scenes.h"
#include "game/model/shell/DebugLog.h"
#include "game/ui/GenericMenuViewComponent.h"

// Created after the static events, whose wiring must exist before the first component registers.
REGISTER_COMPONENT_ORDERED(GenericMenuViewController, 10);

// The showing flag is left out because it is state of the running game; OnCreate resets it for
// each definition.
void GenericMenuViewClass::Bind(Binder& binder) {
    FIELD(menuView);
    FIELD(l_components);
    FIELD(b_crossPromotion);
}

void GenericMenuViewController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_menuViewClasses);
    FIELD(l_allMenuViewComponents);
    FIELD(b_blockCallbacks);
    FIELD(b_alwaysSimultaneousTween);
    FIELD(d_view);
    FIELD(d_hidePrev);
    FIELD(d_hideAll);
    FIELD(d_simultaneous);
    binder.Method("AddViewOnTop", this, &GenericMenuViewController::AddViewOnTop);
    binder.Method("RemoveViewOnTop", this, &GenericMenuViewController::RemoveViewOnTop);
    binder.Method("SwitchView", this, &GenericMenuViewController::SwitchView);
    binder.Method("currentGameView", this, &GenericMenuViewController::currentGameView);
    binder.Method("IsTweening", this, &GenericMenuViewController::IsTweening);
    binder.Method("d_addView", this, &GenericMenuViewController::d_addView);
    binder.Method("d_switchView", this, &GenericMenuViewController::d_switchView);
    binder.Method("d_removeView", this, &GenericMenuViewController::d_removeView);
}

void GenericMenuViewController::OnCreate() {
    for (size_t i = 0; i < l_menuViewClasses.size(); ++i) {
        GenericMenuViewClass& definition = l_menuViewClasses[i];
        definition.showing = false;
        // The first definition of a name wins. A later one stays in the list but gets no index, so
        // FindDefinition does not reach it.
        if (m_d_allMenuViews.Get(definition.menuView)) {
            DebugLog::LogWarning("Duplicated Game Class: {}", definition.menuView);
            continue;
        }
        m_d_allMenuViews.emplace(definition.menuView, i);
    }
}

void GenericMenuViewController::OnFirstFrame() {
    // Listeners must be added before the components are wired, because Wire hands each component a
    // copy of the begin events as they are at that moment.
    addListeners();
    RefreshComponents();
}

// --- the stack: these functions only record the change

void GenericMenuViewController::AddViewOnTop(const std::string& view, bool hidePrevious, bool hideAll) {
    if (!FindDefinition(view)) {
        DebugLog::LogError("View type not set with components: {}", view);
        return;
    }
    // Only the top entry is compared. A view that is open further down gets a second entry, which
    // is why RemoveAllViews looks for more than one.
    if (!m_l_menuStack.empty() && m_l_menuStack.front()->view == view) return;

    // This clears only the reporting flags of the entries. What is visible follows from the two
    // hide flags stored in the new entry, which WalkVisible reads.
    if (hideAll) {
        for (const auto& below : m_l_menuStack) below->showing = false;
    } else if (hidePrevious && !m_l_menuStack.empty()) {
        m_l_menuStack.front()->showing = false;
    }
    // The local pointer keeps the entry alive while OnAddedView runs, even if a listener removes
    // the view again.
    const auto entry = std::make_shared<GenericMenuViewStack>(view, true, hidePrevious, hideAll);
    m_l_menuStack.insert(m_l_menuStack.begin(), entry);
    OnAddedView(entry->view);
    m_b_updatedViews = true;
}

void GenericMenuViewController::RemoveViewOnTop(bool b_showPrevious) {
    // The last view stays open. With one entry on the stack the call changes nothing and does not
    // request an update either.
    if (m_l_menuStack.size() < 2) {
        DebugLog::LogWarning("Attempt to remove all views");
        return;
    }
    // A shared copy, because the name is still needed for the event after the entry has left the
    // stack.
    const std::shared_ptr<GenericMenuViewStack> top = m_l_menuStack.front();
    if (top->showing) {
        top->showing = false;
        m_l_menuStack.erase(m_l_menuStack.begin());
        OnRemovedView(top->view);
    }
    m_b_updatedViews = true;
    // The entry that is now on top may have been marked as not showing when the removed view was
    // added, so its flag is set again.
    if (b_showPrevious) ShowTop();
}

void GenericMenuViewController::SwitchView(const std::string& view, bool /*removeAllPreviousViews*/, bool hidePrevious,
                                           bool hideAll) {
    RemoveViewOnTop(false);
    AddViewOnTop(view, hidePrevious, hideAll);
}

void GenericMenuViewController::RemoveAllViews(std::string_view view) {
    const std::string key(view);  // a copy: the text may belong to an entry that is removed
    // Runs from the bottom entry up to the top, so erasing an entry does not shift those still to
    // be visited. Unlike RemoveViewOnTop this may empty the stack.
    for (size_t i = m_l_menuStack.size(); i-- > 0;) {
        // OnRemovedView may have shortened the stack further, so the index is checked before it is
        // used.
        if (i >= m_l_menuStack.size() || m_l_menuStack[i]->view != key) continue;
        m_l_menuStack.erase(m_l_menuStack.begin() + static_cast<std::ptrdiff_t>(i));
        Log::Info("Remove all views: {}", key);
        OnRemovedView(key);
    }
    ShowTop();
    m_b_updatedViews = true;
}

void GenericMenuViewController::RemoveAllViews() {
    for (size_t i = m_l_menuStack.size(); i-- > 0;) {
        if (i >= m_l_menuStack.size()) continue;  // a listener removed more
        const std::string view = m_l_menuStack[i]->view;
        m_l_menuStack.erase(m_l_menuStack.begin() + static_cast<std::ptrdiff_t>(i));
        OnRemovedView(view);
    }
    m_b_updatedViews = true;
}

void GenericMenuViewController::ReportRemovedViews() {
    for (size_t i = 0; i < l_menuViewClasses.size(); ++i) {  // by index: listeners may add views
        const std::string view = l_menuViewClasses[i].menuView;
        // The order matters: a view that is still open leaves the condition before the exchange
        // and keeps its flag. For a removed view the flag is cleared before the events, so a
        // second call does not report it again.
        if (ContainsView(view) || !std::exchange(l_menuViewClasses[i].showing, false)) continue;
        OnBeginHideView(view);
        OnFinishedHideView(view);
    }
}

void GenericMenuViewController::UpdateStacks(const GenericMenuViewStacks& stack) {
    // Copies the pointers, not the entries: both controllers share the same GenericMenuViewStack
    // objects afterwards.
    m_l_menuStack = GenericMenuViewStacks(stack);
    const std::vector<std::string> visible = getExistingShowViews();
    // The flags are set without raising events, so views already visible in the old controller
    // count as reported. m_b_updatedViews stays untouched, and RefreshComponents then puts the
    // components into their final state at once.
    for (GenericMenuViewClass& view : l_menuViewClasses) {
        view.showing = std::find(visible.begin(), visible.end(), view.menuView) != visible.end();
    }
    RefreshComponents();
}

void GenericMenuViewController::ShowTop() {
    if (m_l_menuStack.empty() || m_l_menuStack.front()->showing) return;
    m_l_menuStack.front()->showing = true;
}

// --- components

void GenericMenuViewController::SetMenuViewActive(GenericMenuViewComponent& component) {
    // May be called repeatedly. A component already registered under its key returns early below,
    // so its wiring and state are left alone; RefreshComponents clears the dictionary first to
    // force the full path.
    component.menuViewController = this;
    const auto isSame = [&component](const auto& known) { return known.Get() == &component; };
    if (std::none_of(l_allMenuViewComponents.begin(), l_allMenuViewComponents.end(), isSame)) {
        l_allMenuViewComponents.push_back(&component);
    }
    const std::string& key = component.menuViewComponentType;
    // A key belongs to one component, and the last one to register gets it. The previous holder is
    // unwired, or it would go on reporting under the same key.
    if (const auto* registered = m_d_allMenuViewComponent.Get(key)) {
        if (registered->Get() == &component) return;
        if (GenericMenuViewComponent* other = registered->Get()) Unwire(*other);
        m_d_allMenuViewComponent.erase(key);
    }
    m_d_allMenuViewComponent.emplace(key, &component);
    Wire(component);
    component.b_blockCallbacks = b_blockCallbacks;
    // While the controller's object is inactive the component is registered but not shown or
    // hidden. The RefreshComponents call of the first frame makes up for it.
    if (!Object().IsActiveInHierarchy()) return;

    const std::vector<std::string> visible = getExistingShowingComponents();
    const bool isVisible = std::find(visible.begin(), visible.end(), key) != visible.end();
    // Switches go_root first and then brings the tweens to their end, so the component starts in
    // its open or closed state without animation.
    component.EnableView(isVisible);
    component.FinishTweens(isVisible);
}

// The component gets the listeners registered so far: a copied event keeps them.
void GenericMenuViewController::Wire(GenericMenuViewComponent& component) {
    // Removing first keeps a component that is wired twice from reporting everything twice.
    Unwire(component);
    const auto pass = [](const Event<std::string>& listeners) {
        return [listeners](std::string key) { listeners(std::move(key)); };
    };
    component.OnBeginShowing_internal.Add(this, pass(OnBeginShowComponent));
    component.OnBeginHiding_internal.Add(this, pass(OnBeginHideComponent));
    component.OnFinishedShowing_internal.Add(this, &GenericMenuViewController::onComponentShown);
    component.OnFinishedHiding_internal.Add(this, &GenericMenuViewController::onComponentHidden);
}

void GenericMenuViewController::Unwire(GenericMenuViewComponent& component) {
    component.OnBeginShowing_internal.Remove(this);
    component.OnBeginHiding_internal.Remove(this);
    component.OnFinishedShowing_internal.Remove(this);
    component.OnFinishedHiding_internal.Remove(this);
}

void GenericMenuViewController::RefreshComponents() {
    // Components that are inactive are not registered again below, so their old wiring has to go
    // before the dictionary is cleared.
    for (const auto& [key, component] : m_d_allMenuViewComponent) {
        if (component) Unwire(*component);
    }
    m_d_allMenuViewComponent.clear();
    std::erase_if(l_allMenuViewComponents, [](const auto& component) { return !component; });
    // A copy, because SetMenuViewActive can append to the list and runs component code that may
    // register others.
    const std::vector<Ref<GenericMenuViewComponent>> all = l_allMenuViewComponents;
    for (const auto& component : all) {
        if (component && component->Object().IsActiveInHierarchy()) SetMenuViewActive(*component);
    }
}

void GenericMenuViewController::disableAllView() {
    // EnableView can call a component's a_off, which may register or remove components, so the
    // loop runs over a copy of the dictionary.
    for (const auto& [key, component] : Dictionary(m_d_allMenuViewComponent)) {
        if (component) component->EnableView(false);
    }
}

void GenericMenuViewController::AddToView(const std::string& view, const std::string& component) {
    // Searches the list and not the index, because RemoveFromViews drops only the index of an
    // emptied view. If view 2 of 5 was emptied, it is found here at place 2 and registered again
    // with that number.
    auto known = std::ranges::find(l_menuViewClasses, view, &GenericMenuViewClass::menuView);
    if (known == l_menuViewClasses.end())
        known = l_menuViewClasses.insert(known, {.menuView = view, .l_components = {}});
    const auto place = static_cast<size_t>(known - l_menuViewClasses.begin());
    if (!m_d_allMenuViews.Get(view)) m_d_allMenuViews.emplace(view, place);
    // Taken only after the insertion above, which may move the whole list in memory.
    auto& components = known->l_components;
    if (std::ranges::find(components, component) != components.end()) return;
    components.push_back(component);
    // An open view shows its new component now. For a closed one the definition is enough until it
    // is opened.
    if (ContainsView(view)) SyncView(true);
}

void GenericMenuViewController::RemoveFromViews(const std::string& component) {
    bool isVisible = false;
    for (size_t i = 0; i < l_menuViewClasses.size(); ++i) {  // by index: listeners may add views
        if (std::erase(l_menuViewClasses[i].l_components, component) == 0) continue;
        const std::string view = l_menuViewClasses[i].menuView;
        // Recorded before RemoveAllViews below can take the view off the stack, since the update
        // after the loop is also needed for a view that has gone.
        isVisible |= ContainsView(view);
        if (!l_menuViewClasses[i].l_components.empty()) continue;
        if (ContainsView(view)) RemoveAllViews(view);
        m_d_allMenuViews.erase(view);  // its entry in the list stays, because the other indexes must not change
        // Without its index the view is unknown to IsMarked and MarkShowing, so its hiding is
        // reported here, and only if its show had been reported.
        if (!std::exchange(l_menuViewClasses[i].showing, false)) continue;
        OnBeginHideView(view);
        OnFinishedHideView(view);
    }
    // One update after the loop covers all views that lost the component.
    if (isVisible) SyncView(true);
}

// --- queries

template <class Visit>
void GenericMenuViewController::WalkVisible(Visit visit) const {
    // Says whether the entry above hides the current one. With A on top hiding its previous view,
    // then B without flags, then C, the visible views are A and C: B is hidden, but hides nothing
    // itself.
    bool isHidden = false;
    for (const auto& entry : m_l_menuStack) {
        if (!isHidden && !visit(*entry)) continue;
        // Ends the walk even when the entry itself is hidden. A hidden entry also passes on
        // b_hidePrevious, so hiding can continue down the stack.
        if (entry->b_hideAll) return;
        isHidden = entry->b_hidePrevious;
    }
}

std::vector<std::string> GenericMenuViewController::getExistingShowViews() const {
    std::vector<std::string> views;
    WalkVisible([&views](const GenericMenuViewStack& entry) {
        views.push_back(entry.view);
        return true;
    });
    return views;
}

std::vector<std::string> GenericMenuViewController::getExistingShowingComponents() const {
    std::vector<std::string> keys;
    // A view without a definition is skipped and hides nothing. Keys can occur twice when two
    // visible views share a component.
    WalkVisible([this, &keys](const GenericMenuViewStack& entry) {
        const GenericMenuViewClass* definition = FindDefinition(entry.view);
        if (!definition) {
            DebugLog::LogError("Unknown view type: {}", entry.view);
            return false;
        }
        keys.insert(keys.end(), definition->l_components.begin(), definition->l_components.end());
        return true;
    });
    return keys;
}

std::vector<std::string> GenericMenuViewController::getExistingShowingComponentsOfCurrentView() const {
    const GenericMenuViewClass* definition = FindDefinition(currentGameView());
    return definition ? definition->l_components : std::vector<std::string>();
}

bool GenericMenuViewController::IsOnTop(const std::string& component) const {
    const GenericMenuViewClass* definition = FindDefinition(currentGameView());
    return definition && std::ranges::find(definition->l_components, component) != definition->l_components.end();
}

const std::string& GenericMenuViewController::ViewAt(size_t place) const {
    // Gives the empty result a lasting address, as callers get a reference. A reference to a real
    // entry's name ends with that entry, so copy it before changing the stack.
    static const std::string NONE;
    return place < m_l_menuStack.size() ? m_l_menuStack[place]->view : NONE;
}
const std::string& GenericMenuViewController::currentGameView() const { return ViewAt(0); }
const std::string& GenericMenuViewController::lastGameView() const { return ViewAt(1); }

// Also true after the last view was removed, until the pending update and its chains are done.
bool GenericMenuViewController::IsShowing() const { return !m_l_menuStack.empty() || IsTweening() || m_b_updatedViews; }

GenericMenuViewStack* GenericMenuViewController::FindView(std::string_view view) const {
    for (const auto& entry : m_l_menuStack) {
        if (entry->view == view) return entry.get();
    }
    return nullptr;
}

GenericMenuViewComponent* GenericMenuViewController::FindComponent(std::string_view key) const {
    const auto* found = m_d_allMenuViewComponent.Get(key);
    return found ? found->Get() : nullptr;
}

const GenericMenuViewClass* GenericMenuViewController::FindDefinition(std::string_view view) const {
    const size_t* place = m_d_allMenuViews.Get(view);
    // Points into l_menuViewClasses and becomes invalid when AddToView makes the list grow.
    return place ? &l_menuViewClasses[*place] : nullptr;
}

void GenericMenuViewController::MarkShowing(std::string_view view, bool showing) {
    // A name without an index is ignored, for instance a view whose last component has been
    // removed.
    if (const size_t* place = m_d_allMenuViews.Get(view)) l_menuViewClasses[*place].showing = showing;
}

bool GenericMenuViewController::IsMarked(std::string_view view) const {
    const GenericMenuViewClass* definition = FindDefinition(view);
    return definition && definition->showing;
}

// --- for the scene editor

void GenericMenuViewController::d_switchView() {
    RemoveViewOnTop(false);
    AddViewOnTop(d_view, d_simultaneous);
}

void GenericMenuViewController::d_d() {
    // Rebuilds only the list. The components found are not wired or entered under their keys until
    // RefreshComponents runs.
    l_allMenuViewComponents.clear();
    for (auto* component : Scenes::FindAll<GenericMenuViewComponent>(true)) {
        l_allMenuViewComponents.push_back(component);
    }
}
