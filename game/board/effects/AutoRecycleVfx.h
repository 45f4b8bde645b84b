#pragma once

#include "engine/scene/Component.h"

// Deactivates its object after a delay.
class AutoRecycleVfx : public Component {
public:
    float duration = 1;         // seconds
    bool startRecycle = false;  // counting
    float timer = 0;

    void Recycle();
    void ForceRecycle();  // immediately

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
