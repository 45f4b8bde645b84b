/*
 * Keeps a fixed pool of template copies and, each late frame, lays copy i over particle i with its
 * place, rotation and size. Without a particle system or template the pool stays empty and nothing
 * is shown.
 */
#include "game/board/effects/ReplicateTemplateAlongParticle.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(ReplicateTemplateAlongParticle);

void ReplicateTemplateAlongParticle::OnFirstFrame() {
    m_particles = Object().Get<ParticleSystem>();
    if (!m_particles || !m_template) return;
    for (int i = 0; i < m_particles->m_settings.i_maxParticles; ++i)
        pool.push_back(&m_template->Copy(&Object(), false, false));
}

void ReplicateTemplateAlongParticle::OnLateFrame() {
    if (!m_particles) return;
    const std::vector<Particle>& particles = m_particles->Particles();
    for (size_t i = 0; i < pool.size(); ++i) {
        SceneObject* copy = pool[i];
        if (!copy) continue;
        // With 3 particles and 10 copies, copies 0 to 2 are shown and the rest hidden until more
        // particles appear.
        copy->SetActive(i < particles.size());
        if (i >= particles.size()) continue;
        const Particle& particle = particles[i];
        const bool isInWorld = m_particles->m_settings.b_isWorldSpace;
        // SetPosition gets a world position, so particles simulated in local space are converted
        // first.
        copy->SetPosition(isInWorld ? particle.v3_place : Object().PointToWorld(particle.v3_place));
        copy->SetLocalEuler({0, 0, particle.f_rotation});
        copy->SetLocalScale(particle.f_size);
    }
}

void ReplicateTemplateAlongParticle::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("template", m_template);
}
