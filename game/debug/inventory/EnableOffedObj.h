#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

// Switches on whatever is off below its roots, and off again. In a running game hidden screens begin to act: to
// look at them no other tool needs this.
class EnableOffedObj : public Component {
public:
    std::vector<Ref<SceneObject>> go_root;
    std::vector<Ref<SceneObject>> go_disabledObject;  // those that it has switched on

    void enableDisabledObj();
    void DisableBackObj();
    void clearUp() { go_disabledObject.clear(); }

    void Bind(Binder& binder) override;
};
