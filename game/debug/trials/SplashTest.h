#pragma once

#include "engine/scene/SceneObject.h"

// Shows the splash screen permanently.
class SplashTest : public Component {
public:
    Ref<SceneObject> go_splash;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Routine Show();
};
