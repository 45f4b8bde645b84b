#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/GenericMenuViewComponent.h"

// Shown while the game logs in or joins a room. Blocks touches and keys.
class LoggingInComponent : public GenericMenuViewComponent {
public:
    Ref<SceneObject> go_text;  // shown when it takes longer than usual

    void OnBeginShow() override;
    void OnFrame() override;
    void OnBack() override {}
    void OnEnter() override {}
    void Bind(Binder& binder) override;

private:
    float f_time = 0;
};
