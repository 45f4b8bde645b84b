#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/ui/UITweener.h"

// Starts and stops the object's particle system with the run. Without one it does nothing.
class TweenParticles : public UITweener {
public:
    static inline Event<ParticleSystem*> OnPlay{"TweenParticles.OnPlay"};
    static inline Event<ParticleSystem*> OnStop{"TweenParticles.OnStop"};

    bool b_stopBeforeStart = true;
    bool b_playAfterDelay = true;
    bool b_stopAfterFinish = false;
    bool b_useParticleDuration_NonLoop = false;  // the run lasts as long as the particles
    float f_useParticleAddedDuration = 0;

    void CacheDuration();
    float totalDuration() const override;
    void Cache() override { Particles(); }
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    ParticleSystem* Particles();
    void PlayParticles();
    void StopParticles();

    Ref<ParticleSystem> m_particles;
    bool b_hasLooked = false;
    float f_psDuration = 0;  // the longest non-looping system, including children
    bool m_wasStarted = false;
};
