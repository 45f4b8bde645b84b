#pragma once

#include "engine/scene/Scenes.h"

#include <algorithm>
#include <string>
#include <vector>

// Search functions for the inventories. They don't change any object.
namespace SceneSearch {

// In the current scene, including hidden objects.
template <class T>
std::vector<T*> FindInCurrentScene() {
    std::vector<T*> found;
    for (const SceneObject* root : Scenes::Current().Roots()) {
        const std::vector<T*> below = root->GetAllInChildren<T>(true);
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

// All objects that would be active if everything below that root were.
template <class T>
std::vector<T*> FindActive(const SceneObject* root) {
    std::vector<T*> found = Scenes::FindAll<T>(true);
    const bool isReachable = root && (!root->Parent() || root->Parent()->IsActiveInHierarchy());
    std::erase_if(found, [&](const T* one) {
        return !one->Object().IsActiveInHierarchy() && !(isReachable && one->Object().IsInTreeOf(*root));
    });
    return found;
}

// Groups in the order in which their names were found.
template <class Set>
void AddTo(std::vector<Set>& sets, std::string Set::* nameOf, const std::string& name, SceneObject& object) {
    auto set = std::ranges::find(sets, name, nameOf);
    if (set == sets.end()) {
        sets.emplace_back().*nameOf = name;
        set = std::prev(sets.end());
    }
    set->list_go.push_back(&object);
}

// Uses the name "none" if empty.
template <class Set>
void PutNamelessLast(std::vector<Set>& sets, std::string Set::* nameOf) {
    const auto nameless = std::ranges::find(sets, std::string(), nameOf);
    if (nameless == sets.end()) return;
    (*nameless).*nameOf = "none";
    std::rotate(nameless, std::next(nameless), sets.end());
}

}  // namespace SceneSearch
