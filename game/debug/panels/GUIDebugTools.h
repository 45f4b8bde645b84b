#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

// A panel with the saucer's button, while DebugMode is on.
class GUIDebugTools : public Component {
public:
    bool DebugMode = false;

    void AchivementDebug(Vec2 /*size*/) const {}  // has nothing to show yet
    void UfODebug(Vec2 size) const;
    void SingleUfoRewardDebug(Vec2 size) const;  // on nobody's panel: for whoever needs it

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Draw();
};
