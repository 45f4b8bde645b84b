#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <vector>

// The changes that tools have made to the running scene. They must be copied to the scene file by hand.
class SceneChanges {
public:
    struct Change {
        std::string s_path, s_field, s_before, s_after;
    };
    static inline std::vector<Change> l_changes;

    // One entry per field. Removed when the field has its original value again.
    static void Add(const SceneObject& object, const std::string& field, const std::string& before,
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
