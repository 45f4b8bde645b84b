#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class GenericMenuViewController;

// One step of a view change. A change is a chain of steps: the old components hide, the background step announces the
// change, the new components show. The controller starts at most one step per frame.
class GenericMenuTweenHelper {
public:
    explicit GenericMenuTweenHelper(GenericMenuViewController& owner, std::string kind = "", bool isEmpty = true)
        : controller(owner), empty(isEmpty), type(std::move(kind)) {}
    virtual ~GenericMenuTweenHelper() = default;

    virtual void Start() { started = true; }

    GenericMenuViewController& controller;
    bool started = false, finished = false;
    bool empty;        // last step of its chain
    std::string type;  // "View", "BG" or nothing
    std::shared_ptr<GenericMenuTweenHelper> next;
};

// Hides and shows components and waits until all of them have finished. Lists are iterated from the end: a component
// without tweens finishes immediately, and its listeners may remove more.
class ViewTweenHelper : public GenericMenuTweenHelper {
public:
    explicit ViewTweenHelper(GenericMenuViewController& owner) : GenericMenuTweenHelper(owner, "View", false) {}

    std::vector<std::string> l_ongoingHidingComponents,
        l_ongoingShowingComponents;                                        // not finished yet
    std::vector<std::string> l_ongoingHidingViews, l_ongoingShowingViews;  // already reported

    void Start() override;
    void ComponentHiddenCheck(std::string_view key);
    void ComponentShownCheck(std::string_view key);
    // Finishes components that can't report it any more because they were destroyed or disabled.
    void EndLostComponents();
    // A newer change takes its views out of this one.
    void RemoveRepeatedComponents(const ViewTweenHelper& newer);
    static bool Holds(const std::vector<std::string>& keys, std::string_view key);
    bool IsIdle() const { return l_ongoingHidingComponents.empty() && l_ongoingShowingComponents.empty(); }

private:
    void DropOutdated();
    void Begin(const std::vector<std::string>& views, bool shown);
    void finishCheck();
    void SetComponentActive(const std::string& key, bool shown);
    void CheckFinished(const std::vector<std::string>& keys, bool shown);
};

class BGTweenHelper : public GenericMenuTweenHelper {
public:
    explicit BGTweenHelper(GenericMenuViewController& owner) : GenericMenuTweenHelper(owner, "BG", false) {}
    void Start() override;
};
