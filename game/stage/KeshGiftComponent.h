#pragma once

#include "engine/scene/SceneObject.h"

// The gifts after a stage. They can't be opened yet.
class KeshGiftComponent : public Component {
public:
    static inline Ref<KeshGiftComponent> Instance;

    Ref<SceneObject> go_Diamond_E;  // its gems, to which new ones fly
    bool b_isShowing = false;

    bool isShowing() const { return b_isShowing; }
    void OnCreate() override { Instance = this; }
    void Bind(Binder& binder) override;
};
