#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class GenericMenuViewController;

// One step of a change of view. A change is a chain of them: what must go hides, the background
// step announces the change, what must come shows. The controller takes at most one step a frame.
class GenericMenuTweenHelper {
public:
    explicit GenericMenuTweenHelper(GenericMenuViewController& owner, std::string kind = "", bool isEmpty = true)
        : controller(owner), empty(isEmpty), type(std::move(kind)) {}
    virtual ~GenericMenuTweenHelper() = default;

    virtual void Start() { started = true; }

    GenericMenuViewController& controller;
    bool started = false, finished = false;
    bool empty;        // ends its chain
    std::string type;  // "View", "BG" or nothing
    std::shared_ptr<GenericMenuTweenHelper> next;
};

// Hides and shows components and waits until the last of them has ended. Lists are walked from
// their ends: a component without tweens ends within its order, and whoever hears of it may remove
// more.
class ViewTweenHelper : public GenericMenuTweenHelper {
public:
    explicit ViewTweenHelper(GenericMenuViewController& owner) : GenericMenuTweenHelper(owner, "View", false) {}

    std::vector<std::string> l_ongoingHidingComponents,
        l_ongoingShowingComponents;                                        // still waited for
    std::vector<std::string> l_ongoingHidingViews, l_ongoingShowingViews;  // reported

    void Start() override;
    void ComponentHiddenCheck(std::string_view key);
    void ComponentShownCheck(std::string_view key);
    // Ends of components that nobody will report any more: destroyed or switched off meanwhile.
    void EndLostComponents();
    // A newer change takes over what concerns its views.
    void RemoveRepeatedComponents(const ViewTweenHelper& newer);
    static bool Holds(const std::vector<std::string>& keys, std::string_view key);
    bool IsIdle() const { return l_ongoingHidingComponents.empty() && l_ongoingShowingComponents.empty(); }

private:
    void DropOutdated();
    void Begin(const std::vector<std::string>& views, bool shown);
    void finishCheck();
    void Order(const std::string& key, bool shown);
    void CheckThoseDone(const std::vector<std::string>& keys, bool shown);
};

class BGTweenHelper : public GenericMenuTweenHelper {
public:
    explicit BGTweenHelper(GenericMenuViewController& owner) : GenericMenuTweenHelper(owner, "BG", false) {}
    void Start() override;
};
