#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

// Renames a list of objects to c_1, c_2 and so on.
class Rename : public Component {
public:
    std::vector<Ref<SceneObject>> l_go;
    void d_debug();
    void Bind(Binder& binder) override;
};
