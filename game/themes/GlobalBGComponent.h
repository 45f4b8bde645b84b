#pragma once

#include "game/ui/GenericMenuViewComponent.h"

class Panel;
class ParticleSystem;

// A screen of clouds that hides a change of country. Particles ignore panels, so the clouds copy the panel's alpha
// during transitions.
class GlobalBGComponent : public GenericMenuViewComponent {
public:
    Ref<Panel> panel;
    Ref<ParticleSystem> ps_cloud;

    void OnBack() override {}  // closes when the country is loaded
    void OnLateFrame() override;
    void Bind(Binder& binder) override;
};
