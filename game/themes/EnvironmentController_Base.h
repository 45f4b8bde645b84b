#pragma once

#include "engine/scene/Component.h"

// A theme's backdrop; each theme may bring its own kind. There is none yet.
class EnvironmentController_Base : public Component {
public:
    static inline Ref<EnvironmentController_Base> Instance;

    virtual void On() {}   // a game begins
    virtual void Off() {}  // the title: the plain backdrop
    // Particles that would stutter at the idle frame rate.
    virtual bool HasAnyFrameNonCappingActiveParticles() const { return false; }
};
