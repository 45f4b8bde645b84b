#include "game/ui/ParticleSound.h"

#include "engine/data/Binder.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "game/model/sound/AudioSet.h"

REGISTER_COMPONENT(ParticleSound);

void ParticleSound::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_sounds);
}

void ParticleSound::OnCreate() {
    if (auto* particles = Object().Get<ParticleSystem>()) Listen(particles->OnBurst, &ParticleSound::Play);
}

void ParticleSound::Play() {
    constexpr int MAX_BURSTS = 2;
    if (l_sounds.empty() || ++i_played > MAX_BURSTS) return;
    static size_t turn = 0;  // shared, so that consecutive bursts of different objects sound different
    AudioSet::playSFX(l_sounds[turn++ % l_sounds.size()], &Object());
}
