#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

// A panel with the saucer's button, visible in DebugMode.
class GUIDebugTools : public Component {
public:
    bool DebugMode = false;

    void AchivementDebug(Vec2 /*size*/) const {}  // nothing to show yet
    void UfODebug(Vec2 size) const;
    void SingleUfoRewardDebug(Vec2 size) const;  // not on any panel; call it where needed

    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    void Draw();
};
