/*
 * Ties a particle system to the progress of a tween: it starts when the delay is over and can stop
 * before the start or after the end. The system is looked up on first use, which also measures the
 * particle durations.
 */
#include "game/ui/TweenParticles.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(TweenParticles);

ParticleSystem* TweenParticles::Particles() {
    // The flag is set even if nothing is found, so a system added later is not noticed.
    if (std::exchange(b_hasLooked, true)) return m_particles.Get();
    m_particles = Object().Get<ParticleSystem>();
    if (m_particles) CacheDuration();
    return m_particles.Get();
}

// Looping systems are left out because they have no end. Systems of 2 and 3.5 seconds plus an
// added 0.5 give a duration of 4.
void TweenParticles::CacheDuration() {
    f_psDuration = 0;
    for (const ParticleSystem* system : Object().GetAllInChildren<ParticleSystem>(true)) {
        const ParticleSettings& settings = system->m_settings;
        if (!settings.b_loops) f_psDuration = std::max(f_psDuration, settings.f_duration);
    }
    duration = f_psDuration + f_useParticleAddedDuration;
}

float TweenParticles::totalDuration() const {
    // The particle system may not have been looked up yet.
    const bool hasParticles = const_cast<TweenParticles*>(this)->Particles();
    if (!b_useParticleDuration_NonLoop || !hasParticles) return UITweener::totalDuration();
    return delay + f_psDuration + f_useParticleAddedDuration;
}

void TweenParticles::PlayParticles() {
    OnPlay(Particles());
    Particles()->Play();
}

void TweenParticles::StopParticles() {
    OnStop(Particles());
    Particles()->Stop();
}

void TweenParticles::OnUpdate(float /*factor*/, bool /*isFinished*/) {
    // Remembers the state of the previous update, so that the particles start once, when the delay
    // ends, and not with each update.
    const bool wasStarted = std::exchange(m_wasStarted, mStarted);
    if (!Particles()) return;
    if (mStarted && !wasStarted && amountPerDelta() > 0 && b_playAfterDelay) PlayParticles();
    if (!mStarted && tweenFactor() == 0 && b_stopBeforeStart) StopParticles();
    if (tweenFactor() == 1 && b_stopAfterFinish) StopParticles();
}

void TweenParticles::Bind(Binder& binder) {
    UITweener::Bind(binder);
    FIELD(b_stopBeforeStart);
    FIELD(b_playAfterDelay);
    FIELD(b_stopAfterFinish);
    FIELD(b_useParticleDuration_NonLoop);
    FIELD(f_useParticleAddedDuration);
}
