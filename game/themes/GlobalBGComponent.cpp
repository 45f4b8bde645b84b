#include "game/themes/GlobalBGComponent.h"

#include "engine/data/Binder.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/widgets/Panel.h"

REGISTER_COMPONENT(GlobalBGComponent);

void GlobalBGComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(panel);
    FIELD(ps_cloud);
}

void GlobalBGComponent::OnLateFrame() {
    const bool isMoving = isTweening() || isTweeningBackward();
    if (!isMoving || !panel || !ps_cloud) return;
    // Rounded down to steps of 1/255, so that it is opaque only if the panel is.
    const float alpha = std::floor(panel->Alpha() * 255) / 255;
    for (Particle& cloud : ps_cloud->Particles()) cloud.m_colour.a = alpha;
}
