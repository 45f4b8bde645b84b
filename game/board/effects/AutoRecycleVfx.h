#pragma once

#include "engine/scene/Component.h"

// Switches its object off a while after it was told to.
class AutoRecycleVfx : public Component {
public:
    float duration = 1;         // seconds
    bool startRecycle = false;  // counting
    float timer = 0;

    void Recycle();
    void ForceRecycle();  // at once

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
