#pragma once

#include "engine/scene/Component.h"

// The globe. It rotates eastwards while the camera shows the whole of it, and is the parent of its ships and planes.
class Earth : public Component {
public:
    static inline Earth* Instance = nullptr;

    Ref<SceneObject> container_itemsGenerated;
    bool rotate = false;
    float angularSpeed = 10;  // degrees per second

    void enableRotation(bool b) { rotate = b; }
    void AllowEffects();
    void DisAllowEffects();

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;
};
