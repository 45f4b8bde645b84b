#include "game/screens/world/globe/GeoEffect.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/world/globe/GlobeSight.h"

REGISTER_COMPONENT(GeoEffect);

void GeoEffect::play() {
    if (!b_isAllowed) return;
    b_isPlaying = true;
    if (particle) particle->Play();
}

void GeoEffect::stop() {
    b_isPlaying = false;
    if (particle) particle->Stop();
}

// Particle systems lose this setting while they are inactive.
void GeoEffect::OnEnable() {
    if (b_isPlaying) play();
}

void GeoEffect::setPower(float power) {
    if (particle) particle->m_settings.f_rate = Maths::Lerp(rate_min, rate_max, power);
}

void GeoEffect::OnLateFrame() {
    if (particle && particle->IsAlive()) particle->SetAlpha(GlobeSight::VisibleColour(Object().Position()).a);
}

void GeoEffect::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(type);
    FIELD(particle);
    FIELD(rate_min);
    FIELD(rate_max);
    binder.Field("isAllowed", b_isAllowed, {.readOnly = true});
}
