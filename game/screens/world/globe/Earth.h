#pragma once

#include "engine/scene/Component.h"

// The globe. It turns eastwards by itself while the camera sees it from afar, and carries what sails
// and flies.
class Earth : public Component {
public:
    static inline Earth* Instance = nullptr;

    Ref<SceneObject> container_itemsGenerated;
    bool rotate = false;
    float angularSpeed = 10;  // degrees a second

    void enableRotation(bool b) { rotate = b; }
    void AllowEffects();
    void DisAllowEffects();

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;
};
