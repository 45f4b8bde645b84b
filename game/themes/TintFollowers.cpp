#include "game/themes/TintFollowers.h"

#include "engine/data/Binder.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/widgets/Widget.h"
#include "game/board/BoardLights.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/UIGradientAnimation.h"

REGISTER_COMPONENT(CloudAnimation);
REGISTER_COMPONENT(MiddleGroundView);
REGISTER_COMPONENT(ArenaLight);

void CloudAnimation::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sky);
    FIELD(ps_front);
}

void CloudAnimation::OnFrame() {
    if (!sky || !ps_front) return;
    currentTint_front = sky->currentCloudTint_front;
    for (Particle& cloud : ps_front->Particles()) cloud.m_colour = currentTint_front;
}

void MiddleGroundView::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sky);
    FIELD(uit_middleGround);
}

void MiddleGroundView::SetColor(Colour color) {
    if (uit_middleGround) uit_middleGround->SetColour(color.WithAlpha(uit_middleGround->Alpha()));
}

void MiddleGroundView::OnFrame() {
    if (sky) SetColor(sky->currentTint_middleGround);
}

void ArenaLight::OnEnable() {
    l_parts.clear();
    for (Drawable* part : Object().GetAllInChildren<Drawable>(true)) l_parts.emplace_back(part);
    OnFrame();  // for the picture of this frame
}

void ArenaLight::OnFrame() {
    const EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    if (!place || !place->sky) return;
    const Colour light = BoardLights::OnBuildings(place->sky->currentTint);
    for (const Ref<Drawable>& part : l_parts) {
        if (part) part->SetColour(light.WithAlpha(part->GetColour().a));
    }
}
