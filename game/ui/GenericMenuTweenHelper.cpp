#include "game/ui/GenericMenuTweenHelper.h"

#include <algorithm>

#include "game/model/shell/DebugLog.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/GenericMenuViewController.h"

namespace {

using Keys = std::vector<std::string>;

bool Drop(Keys& keys, std::string_view key) {
    const auto found = std::find(keys.begin(), keys.end(), key);
    if (found == keys.end()) return false;
    keys.erase(found);
    return true;
}

// Iterates from the end: the list may shrink meanwhile.
template <class Visit>
void ForEachReversed(Keys keys, Visit visit) {
    for (size_t i = keys.size(); i-- > 0;) visit(keys[i]);
}

}  // namespace

bool ViewTweenHelper::Holds(const Keys& keys, std::string_view key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

void BGTweenHelper::Start() {
    started = finished = true;
    controller.OnBGChange(this);
}

void ViewTweenHelper::Start() {
    started = true;
    DropOutdated();
    Begin(l_ongoingHidingViews, false);
    Begin(l_ongoingShowingViews, true);
    CheckFinished(l_ongoingHidingComponents, false);
    CheckFinished(l_ongoingShowingComponents, true);
    ForEachReversed(l_ongoingHidingComponents, [this](const std::string& key) {
        if (Holds(l_ongoingHidingComponents, key)) SetComponentActive(key, false);
    });
    ForEachReversed(l_ongoingShowingComponents, [this](const std::string& key) {
        if (Holds(l_ongoingShowingComponents, key)) SetComponentActive(key, true);
    });
    finishCheck();
}

// Marked at the start, so that a newer change knows what to undo.
void ViewTweenHelper::Begin(const Keys& views, bool shown) {
    for (const std::string& view : views) controller.MarkShowing(view, shown);
    ForEachReversed(views, [this, shown](const std::string& view) {
        (shown ? controller.OnBeginShowView : controller.OnBeginHideView)(view);
    });
}

// The stack may have changed while this step waited for older ones. Components that should now be visible are not
// hidden, and those that are no longer in the stack are not shown.
void ViewTweenHelper::DropOutdated() {
    const Keys views = controller.getExistingShowViews();
    const Keys components = controller.getExistingShowingComponents();
    const auto keepThose = [](Keys& keys, const Keys& visible, bool inSight) {
        std::erase_if(keys, [&](const std::string& key) { return Holds(visible, key) != inSight; });
    };
    keepThose(l_ongoingHidingViews, views, false);
    keepThose(l_ongoingShowingViews, views, true);
    std::erase_if(l_ongoingHidingViews, [this](const std::string& view) { return !controller.IsMarked(view); });
    std::erase_if(l_ongoingShowingViews, [this](const std::string& view) { return controller.IsMarked(view); });
    keepThose(l_ongoingHidingComponents, components, false);
    keepThose(l_ongoingShowingComponents, components, true);
}

void ViewTweenHelper::CheckFinished(const Keys& keys, bool shown) {
    ForEachReversed(keys, [this, shown](const std::string& key) {
        const GenericMenuViewComponent* component = controller.FindComponent(key);
        if (!component || component->isShowing() != shown) return;
        if (shown)
            ComponentShownCheck(key);
        else
            ComponentHiddenCheck(key);
    });
}

void ViewTweenHelper::SetComponentActive(const std::string& key, bool shown) {
    if (GenericMenuViewComponent* component = controller.FindComponent(key)) {
        component->SetActive(shown);
        return;
    }
    DebugLog::LogError("menu component not found in map: {}", key);
    if (shown)
        ComponentShownCheck(key);
    else
        ComponentHiddenCheck(key);
}

void ViewTweenHelper::EndLostComponents() {
    const auto end = [this](const Keys& waiting, bool shown) {
        for (size_t i = waiting.size(); i-- > 0;) {
            if (i >= waiting.size()) continue;  // the last callback removed others too
            const std::string& key = waiting[i];
            GenericMenuViewComponent* component = controller.FindComponent(key);
            if (component && component->IsActiveAndEnabled()) continue;
            if (component) {
                component->FinishTweens(shown);  // reports that it finished
            } else if (shown) {
                ComponentShownCheck(std::string(key));
            } else {
                ComponentHiddenCheck(std::string(key));
            }
        }
    };
    end(l_ongoingHidingComponents, false);
    end(l_ongoingShowingComponents, true);
}

void ViewTweenHelper::ComponentHiddenCheck(std::string_view key) {
    if (Drop(l_ongoingHidingComponents, key)) finishCheck();
}

void ViewTweenHelper::ComponentShownCheck(std::string_view key) {
    if (Drop(l_ongoingShowingComponents, key)) finishCheck();
}

void ViewTweenHelper::finishCheck() {
    if (!started || finished || !IsIdle()) return;
    finished = true;
    for (const std::string& view : Keys(l_ongoingHidingViews)) controller.OnFinishedHideView(view);
    for (const std::string& view : Keys(l_ongoingShowingViews)) controller.OnFinishedShowView(view);
}

void ViewTweenHelper::RemoveRepeatedComponents(const ViewTweenHelper& newer) {
    const auto takeOver = [this](const Keys& views) {
        for (const std::string& view : views) {
            Drop(l_ongoingHidingViews, view);
            Drop(l_ongoingShowingViews, view);
            const GenericMenuViewClass* definition = controller.FindDefinition(view);
            if (!definition) continue;
            for (const std::string& key : definition->l_components) {
                Drop(l_ongoingHidingComponents, key);
                Drop(l_ongoingShowingComponents, key);
            }
        }
    };
    takeOver(newer.l_ongoingHidingViews);
    takeOver(newer.l_ongoingShowingViews);
    finishCheck();
}
