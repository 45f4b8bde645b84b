#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <vector>

// What the tools have changed in the running scene, to be copied into its file by hand: no tool writes there.
class SceneChanges {
public:
    struct Change {
        std::string s_path, s_field, s_before, s_after;
    };
    static inline std::vector<Change> l_changes;

    // Once a field, however often it changes; gone when it is again what it was.
    static void Note(const SceneObject& object, const std::string& field, const std::string& before,
                     const std::string& after) {
        const std::string path = object.Path();
        for (auto known = l_changes.begin(); known != l_changes.end(); ++known) {
            if (known->s_path != path || known->s_field != field || known->s_after != before) continue;
            known->s_after = after;
            if (known->s_before == after) l_changes.erase(known);
            return;
        }
        if (before != after) l_changes.push_back({path, field, before, after});
    }
};
