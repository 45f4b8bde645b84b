#pragma once

#include "engine/scene/Component.h"

// Added to a ParticleSystem: emits particles over the whole width of the window, and more of them in a wide one. The
// values in the scene are for a width of 720.
class FullWidthParticles : public Component {
public:
    float f_margin = 100;  // total distance beyond both edges

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void FitWindow();
    float f_portraitRate = 0;
};
