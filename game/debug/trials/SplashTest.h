#pragma once

#include "engine/scene/SceneObject.h"

// Begins the splash picture and keeps it up.
class SplashTest : public Component {
public:
    Ref<SceneObject> go_splash;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Routine Show();
};
