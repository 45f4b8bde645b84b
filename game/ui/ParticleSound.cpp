#include "game/ui/ParticleSound.h"

#include "engine/base/Random.h"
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
    constexpr int MAX_BURSTS = 3;
    if (l_sounds.empty() || ++i_played > MAX_BURSTS) return;
    // Several objects share the sounds. Consecutive bursts never sound alike.
    static int last = 0;
    const int count = static_cast<int>(l_sounds.size());
    last = (last + (count > 1 ? Random::Effects().Int(1, count) : 0)) % count;
    AudioSet::playSFX(l_sounds[static_cast<size_t>(last)]);
}
