/*
 * Resolves slash-separated paths by recursion, one step for each level of the tree. A dead end
 * deeper down doesn't stop the search: the next matching sibling is tried.
 */
#include "engine/scene/ObjectPath.h"

#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

#include <charconv>

NumberedName SplitNumber(std::string_view text) {
    const size_t mark = text.rfind('#');
    if (mark == std::string_view::npos) return {text};
    int number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data() + mark + 1, end, number);
    // The suffix counts only if it is entirely a number from 1 up. "b#2" gives "b" and 2, while
    // "b#0" and "b#2x" stay whole as names.
    if (error != std::errc{} || stop != end || number < 1) return {text};
    return {text.substr(0, mark), number};
}

SceneObject* FindByPath(const ObjectList& objects, std::string_view path, bool activeOnly) {
    const size_t slash = path.find('/');
    const std::string_view step = path.substr(0, slash);
    const auto [name, number] = SplitNumber(step);
    int passed = 0;
    for (SceneObject* object : objects) {
        if (activeOnly && !object->IsActiveInHierarchy()) continue;
        const bool isNumbered = object->Name() == name && ++passed == number;
        // Equal sizes mean that the step had no number, so each object of that name is tried.
        // "b#1" instead accepts only the first b, not counting inactive ones if activeOnly is set.
        const bool isSame = step.size() == name.size() ? object->Name() == name : isNumbered;
        if (!isSame) continue;
        if (slash == std::string_view::npos) return object;
        if (SceneObject* found = FindByPath(object->Children(), path.substr(slash + 1), activeOnly)) {
            return found;
        }
    }
    return nullptr;
}

SceneObject* FindInScenes(std::string_view path, bool activeOnly) {
    if (path.starts_with('/')) path.remove_prefix(1);
    for (const auto& scene : Scene::All()) {
        if (SceneObject* found = FindByPath(scene->Roots(), path, activeOnly)) return found;
    }
    return nullptr;
}
