#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

// Activates all inactive objects below its roots, and deactivates them again. Caution: in a running game, hidden
// screens start to act. Other tools can inspect them without this.
class EnableOffedObj : public Component {
public:
    std::vector<Ref<SceneObject>> go_root;
    std::vector<Ref<SceneObject>> go_disabledObject;  // the objects activated by this tool

    void enableDisabledObj();
    void DisableBackObj();
    void clearUp() { go_disabledObject.clear(); }

    void Bind(Binder& binder) override;
};
