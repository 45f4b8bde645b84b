#pragma once

#include "engine/draw/ParticleSystem.h"

#include <vector>

// Shows a copy of an object on every living particle of its particle system: things fly that are more
// than one picture.
class ReplicateTemplateAlongParticle : public Component {
public:
    Ref<SceneObject> m_template;

    void OnFirstFrame() override;  // makes as many copies as there can be particles
    void OnLateFrame() override;   // after the particles have moved
    void Bind(Binder& binder) override;

private:
    std::vector<Ref<SceneObject>> pool;
    Ref<ParticleSystem> m_particles;
};
