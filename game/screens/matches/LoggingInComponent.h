#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/GenericMenuViewComponent.h"

// While the way into a match is being found. Holds touches and keys.
class LoggingInComponent : public GenericMenuViewComponent {
public:
    Ref<SceneObject> go_text;  // when it takes longer

    void OnBeginShow() override;
    void OnFrame() override;
    void OnBack() override {}
    void OnEnter() override {}
    void Bind(Binder& binder) override;

private:
    float f_time = 0;
};
