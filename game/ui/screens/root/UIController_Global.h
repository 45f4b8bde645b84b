#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"

// The root of the interface, in the scene "start"; it outlives every theme. So far it brings the saved
// theme in and begins the game.
class UIController_Global : public Component {
public:
    static inline Ref<UIController_Global> Instance;

    void OnCreate() override { Instance = this; }
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Routine Game_Start();

    Ref<SceneObject> go_startBG;   // shown until the game begins
};
