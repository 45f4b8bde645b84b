#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/model/world/WorldMapKinds.h"

// Particles at a country's landmark for one kind of reward: the more its buildings produce, the more particles.
class GeoEffect : public Component {
public:
    GeoEffectType type = GeoEffectType::NoEffect;
    Ref<ParticleSystem> particle;
    float rate_min = 0.25f, rate_max = 2;  // particles per second at power 0 and 1

    bool isAllowed() const { return b_isAllowed; }
    void SetAllowed(bool allowed) { b_isAllowed = allowed; }

    void play();  // if allowed
    void stop();
    void setPower(float power);  // 0 to 1

    void OnEnable() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    bool b_isAllowed = false;
    bool b_isPlaying = false;  // stays true while the globe is disabled
};
