/*
 * Adds season, rain and star effects to the condition groups of the base class. Each override
 * calls the base version first and then handles its own effects. UpdateEffects derives start and
 * stop conditions from the season, time and weather kept by the base, and passes them to Follow or
 * Switch, which start or stop the particle systems only on a change.
 */
#include "game/themes/EnvironmentController.h"

#include "engine/data/Binder.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/UIEngineRenderer.h"

REGISTER_COMPONENT(EnvironmentController);

void EnvironmentController::Effect::Bind(Binder& binder) { FIELD(ps); }

void EnvironmentController::WinterEffect::Bind(Binder& binder) {
    Effect::Bind(binder);
    FIELD(b_disable);
}

void EnvironmentController::Bind(Binder& binder) {
    EnvironmentController_Base::Bind(binder);
    FIELD(spring);
    FIELD(summer);
    FIELD(summerDay);
    FIELD(autumn);
    FIELD(winter);
    FIELD(rain);
    FIELD(star);
}

void EnvironmentController::Switch(Effect& effect, bool on) {
    // Returning early keeps a running system from being started again. The flag changes even
    // without a particle system, so rain counts as active for the summer effects in that case too.
    if (effect.b_active == on) return;
    effect.b_active = on;
    if (!effect.ps) return;
    if (on)
        effect.ps->Play();
    else
        effect.ps->Stop();
}

// Looks only at the condition that could change the state: stops while active, starts while
// inactive. If neither holds, the effect stays as it is.
void EnvironmentController::Follow(Effect& effect, bool starts, bool stops) {
    if (effect.b_active ? stops : starts) Switch(effect, !effect.b_active);
}

// The order matters: stars react to rain that has just started, summer effects to the previous weather. An unknown time
// of day changes nothing.
void EnvironmentController::UpdateEffects() {
    EnvironmentController_Base::UpdateEffects();
    const auto isOn = [this](Season season) { return currentSeason == season && b_season_active; };
    const bool isMorning = currentTimeOfDay == TimeOfDay::Morning, isDusk = currentTimeOfDay == TimeOfDay::Dusk;
    const bool isNight = currentTimeOfDay == TimeOfDay::Night;

    const bool isSpring = isOn(Season::Spring), isSummer = isOn(Season::Summer), isAutumn = isOn(Season::Autumn);
    const bool isWinter = isOn(Season::Winter), isDrySummer = isSummer && !rain.b_active;
    // Begins in the morning or at dusk and lasts until night or the end of the season. With an
    // unknown time neither side holds, so the effect goes on.
    Follow(spring, isSpring && (isMorning || isDusk), !isSpring || isNight);
    if (summerDay.ps) Follow(summerDay, isDrySummer && isMorning, !isDrySummer || isDusk || isNight);
    if (summer.ps) Follow(summer, isDrySummer && isNight, !isDrySummer || isMorning || isDusk);
    Follow(autumn, isAutumn && (isMorning || isDusk), !isAutumn || isNight);
    if (!winter.b_disable) Follow(winter, isWinter, !isWinter);

    // Winter has no rain, even when the weather drawn is Raining.
    const bool isRaining = currentWeather == Weather::Raining && currentSeason != Season::Winter;
    Switch(rain, isRaining);
    Switch(star, isNight && !isWinter && !isRaining);
}

void EnvironmentController::StopAllEffects() {
    EnvironmentController_Base::StopAllEffects();
    // The cast gives all entries of the list the same pointer type. Winter is stopped here even if
    // b_disable is set.
    for (Effect* effect : {&spring, &summer, &summerDay, &autumn, static_cast<Effect*>(&winter), &rain, &star}) {
        Switch(*effect, false);
    }
}

void EnvironmentController::UpdateColors() {
    EnvironmentController_Base::UpdateColors();
    // Summer's night effect and the stars are not tinted.
    for (Effect* effect : {&spring, &summerDay, &autumn, static_cast<Effect*>(&winter), &rain}) {
        if (!effect->b_active || !effect->ps) continue;
        // Looked up at the first tint and then kept.
        if (!effect->rend) effect->rend = effect->ps->Object().Get<UIEngineRenderer>();
        Tint(effect->rend);
    }
}

// Rain and stars are left out, so on their own they do not make this true.
bool EnvironmentController::HasAnyFrameNonCappingActiveParticles() const {
    return EnvironmentController_Base::HasAnyFrameNonCappingActiveParticles() || IsAlive(spring.ps) ||
           IsAlive(summer.ps) || IsAlive(summerDay.ps) || IsAlive(autumn.ps) || IsAlive(winter.ps);
}
