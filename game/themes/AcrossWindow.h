#pragma once

#include "engine/scene/Component.h"

// Beside a ParticleSystem: what it sends out is born over the whole width of the window, and in a wide one there
// is more of it. The scene's own numbers are those of a window 720 wide.
class AcrossWindow : public Component {
public:
    float f_margin = 100;  // beyond both edges together

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Spread();
    float f_rate = 0;
};
