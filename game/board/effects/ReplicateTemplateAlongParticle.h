#pragma once

#include "engine/draw/ParticleSystem.h"

#include <vector>

// Shows a copy of an object at each particle of its particle system, for flying objects that consist of several
// pictures.
class ReplicateTemplateAlongParticle : public Component {
public:
    Ref<SceneObject> m_template;

    void OnFirstFrame() override;  // creates a copy for each possible particle
    void OnLateFrame() override;   // after the particles have moved
    void Bind(Binder& binder) override;

private:
    std::vector<Ref<SceneObject>> pool;
    Ref<ParticleSystem> m_particles;
};
