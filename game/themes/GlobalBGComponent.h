#pragma once

#include "game/ui/GenericMenuViewComponent.h"

class Panel;
class ParticleSystem;

// A screen of clouds, such as the one that hides a change of place. Particles know no panel, so while the screen
// comes and goes its clouds take the panel's alpha.
class GlobalBGComponent : public GenericMenuViewComponent {
public:
    Ref<Panel> panel;
    Ref<ParticleSystem> ps_cloud;

    void OnBack() override {}  // it goes when the place is there
    void OnLateFrame() override;
    void Bind(Binder& binder) override;
};
