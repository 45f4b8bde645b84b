#pragma once

#include "game/themes/EnvironmentController_Base.h"

// Adds what every place has in its own way: four seasons, rain and stars.
class EnvironmentController : public EnvironmentController_Base {
public:
    struct Effect {
        Ref<ParticleSystem> ps;  // what lies below it plays with it
        bool b_active = false;
        Ref<UIEngineRenderer> rend;
        void Bind(Binder& binder);
    };
    struct WinterEffect : Effect {
        bool b_disable = false;  // a place where no snow falls
        void Bind(Binder& binder);
    };

    Effect spring, summer, summerDay, autumn;  // summer's are fireflies and such: night, then day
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
