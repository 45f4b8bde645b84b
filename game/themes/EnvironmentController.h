#pragma once

#include "game/themes/EnvironmentController_Base.h"

// Adds effects that depend on the country: four seasons, rain and stars.
class EnvironmentController : public EnvironmentController_Base {
public:
    struct Effect {
        Ref<ParticleSystem> ps;  // includes the systems below it
        bool b_active = false;
        Ref<UIEngineRenderer> rend;
        void Bind(Binder& binder);
    };
    struct WinterEffect : Effect {
        bool b_disable = false;  // for countries without snow
        void Bind(Binder& binder);
    };

    // Summer has one effect for the night, such as fireflies, and one for the day.
    Effect spring, summer, summerDay, autumn;
    WinterEffect winter;
    Effect rain, star;

    void UpdateEffects() override;
    void UpdateColors() override;
    void StopAllEffects() override;
    bool HasAnyFrameNonCappingActiveParticles() const override;
    void Bind(Binder& binder) override;

private:
    static void Switch(Effect& effect, bool on);
    static void Follow(Effect& effect, bool starts, bool stops);
};
