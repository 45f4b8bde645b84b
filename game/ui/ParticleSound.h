#pragma once

#include "engine/scene/Component.h"

// Plays a sound at each burst of this object's particle system. Endless particles fall silent after a few bursts.
class ParticleSound : public Component {
public:
    void OnCreate() override;
    void OnEnable() override { i_played = 0; }
    void Bind(Binder& binder) override;

private:
    void Play();

    std::vector<std::string> l_sounds;  // played in turn
    int i_played = 0;
};
