/*
 * Follows the sky's time during a game and switches groups of particle systems by time of day,
 * weather and season. OnFrame reads the time; when it enters another range, BeginTimeOfDay draws
 * the weather, in the morning also moves on the season, and then has UpdateEffects check each
 * group's conditions. Colours are refreshed every frame while the game runs, and all effects are
 * stopped once when it ends. Separately, a panel is faded in and out over the land for the title.
 */
#include "game/themes/EnvironmentController_Base.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "game/session/GameController.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/ui/SimpleTweeners.h"
#include "game/ui/UIEngineRenderer.h"

REGISTER_COMPONENT(EnvironmentController_Base);

// --- data

void EnvironmentController_Base::TimeZoneRange::Bind(Binder& binder) {
    FIELD(range_morning);
    FIELD(range_dusk);
    FIELD(range_night);
    FIELD(range_morning_after_night);
}

void EnvironmentController_Base::Condition::Bind(Binder& binder) {
    FIELD(term);
    FIELD(reverse);
}

void EnvironmentController_Base::Components::Bind(Binder& binder) {
    FIELD(l_ps);
    FIELD(l_conditions);
    FIELD(l_rend);
}

void EnvironmentController_Base::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sky);
    FIELD(currentWeather);
    FIELD(currentTimeOfDay);
    FIELD(currentSeason);
    FIELD(b_season_active);
    FIELD(f_seasonChance);
    FIELD(f_rainChance);
    FIELD(timeZone);
    FIELD(l_entries);
    FIELD(go_land);
    binder.Method("UpdateEffects", this, &EnvironmentController_Base::UpdateEffects);
    binder.Method("NextSeason", this, &EnvironmentController_Base::NextSeason);
}

// --- life cycle

void EnvironmentController_Base::OnCreate() { Instance = this; }

void EnvironmentController_Base::OnFirstFrame() {
    Listen(GameController::OnGameStart_New, &EnvironmentController_Base::Begin);
    Listen(GameController::OnGameStart_LoadFromProgress, &EnvironmentController_Base::Begin);
    // Without a game controller no start event is to be expected, so the effects begin at once.
    if (!GameController::Instance) Begin();
}

// A missing controller counts as a running game, which lets the scene work on its own.
bool EnvironmentController_Base::IsGameRunning() {
    const GameController* session = GameController::Instance;
    return !session || (session->IsPlaying() && (session->IsSingleMode() || session->IsLevelMode()));
}

void EnvironmentController_Base::Begin() {
    currentSeason = static_cast<Season>(Random::Effects().Int(0, 4));
    // With the time unknown, the next frame inside any range counts as a change, so weather is
    // drawn for the new game as well. If that is morning, the season drawn above moves on by one
    // before it is shown.
    currentTimeOfDay = TimeOfDay::Init;
    StopAllEffects();
    if (GameController::Instance && IsGameRunning()) UpdateEffects();
}

void EnvironmentController_Base::OnFrame() {
    if (!sky) return;
    if (IsGameRunning()) {
        // The current time is the fallback, so a gap between the ranges keeps it and triggers no
        // change.
        const TimeOfDay time = timeZone.GetTime(sky->current, currentTimeOfDay);
        if (time != currentTimeOfDay) BeginTimeOfDay(time);
        UpdateColors();
        b_stopped = false;
    } else if (!std::exchange(b_stopped, true)) {
        // Runs only in the first frame after the game has ended; b_stopped stays set until one is
        // running again.
        StopAllEffects();
    }
    // Without a controller the conditions are checked every frame, not just when the time of day
    // changes.
    if (!GameController::Instance) UpdateEffects();
}

// --- time, weather, season

EnvironmentController_Base::TimeOfDay EnvironmentController_Base::TimeZoneRange::GetTime(float value,
                                                                                         TimeOfDay fallback) const {
    // Where ranges overlap, the earlier check wins. The morning has a second range for the time
    // after the night.
    if (range_morning.IsBetween(value)) return TimeOfDay::Morning;
    if (range_dusk.IsBetween(value)) return TimeOfDay::Dusk;
    if (range_night.IsBetween(value)) return TimeOfDay::Night;
    if (range_morning_after_night.IsBetween(value)) return TimeOfDay::Morning;
    return fallback;
}

void EnvironmentController_Base::RollWeather() {
    // With the default of 0.1, about one draw in ten gives rain. The previous weather has no
    // influence.
    currentWeather = Random::Effects().Value() < f_rainChance ? Weather::Raining : Weather::Normal;
}

void EnvironmentController_Base::BeginTimeOfDay(TimeOfDay time) {
    // Time, weather and season have to be set before UpdateEffects, which reads all three.
    currentTimeOfDay = time;
    RollWeather();
    if (time == TimeOfDay::Morning) {
        // The remainder wraps the year: Winter is 3, and (3 + 1) % 4 = 0 is Spring.
        currentSeason = static_cast<Season>((static_cast<int>(currentSeason) + 1) % 4);
        // Without a running game, shows all effects.
        b_season_active = Random::Effects().Value() < f_seasonChance || !GameController::Instance;
    }
    UpdateEffects();
}

// Moves on the season at any time of day and draws again whether it is visible. Colours are
// updated as well, so newly started effects are tinted without waiting for the next frame.
void EnvironmentController_Base::NextSeason() {
    if (!sky) return;
    currentTimeOfDay = timeZone.GetTime(sky->current, currentTimeOfDay);
    RollWeather();
    currentSeason = static_cast<Season>((static_cast<int>(currentSeason) + 1) % 4);
    b_season_active = Random::Effects().Value() < f_seasonChance;
    UpdateEffects();
    UpdateColors();
}

// Compares the sky's time with the ranges directly instead of using currentTimeOfDay, so where
// ranges overlap, several terms can hold at once. Without a sky the time is 0. Season terms look
// only at currentSeason and ignore b_season_active.
bool EnvironmentController_Base::MeetCondition(const Condition& condition) const {
    const float now = sky ? sky->current : 0;
    const bool isMorning = timeZone.range_morning.IsBetween(now) || timeZone.range_morning_after_night.IsBetween(now);
    const bool isDusk = timeZone.range_dusk.IsBetween(now);
    const auto holds = [&] {
        switch (condition.term) {
            case Condition_Term::Raining: return currentWeather == Weather::Raining;
            case Condition_Term::Morning: return isMorning;
            case Condition_Term::Dusk: return isDusk;
            case Condition_Term::Night: return timeZone.range_night.IsBetween(now);
            case Condition_Term::Spring: return currentSeason == Season::Spring;
            case Condition_Term::Summer: return currentSeason == Season::Summer;
            case Condition_Term::Autumn: return currentSeason == Season::Autumn;
            case Condition_Term::Winter: return currentSeason == Season::Winter;
            case Condition_Term::Daytime: return isMorning || isDusk;
        }
        return false;
    };
    // Comparing with reverse inverts the result when it is set: a term that holds gives true !=
    // true, so false.
    return holds() != condition.reverse;
}

// --- groups of effects

void EnvironmentController_Base::Switch(Components& group, bool on) {
    // Systems are played or stopped only on a change, so repeated updates do not restart them.
    if (group.b_active == on) return;
    group.b_active = on;
    for (const Ref<ParticleSystem>& system : group.l_ps) {
        if (!system) continue;
        if (on)
            system->Play();
        else
            system->Stop();
    }
}

void EnvironmentController_Base::UpdateEffects() {
    // A group without conditions is switched on, because all_of is true for an empty list.
    for (Components& group : l_entries) {
        Switch(group,
               std::ranges::all_of(group.l_conditions, [this](const Condition& one) { return MeetCondition(one); }));
    }
}

void EnvironmentController_Base::StopAllEffects() {
    for (Components& group : l_entries) Switch(group, false);
}

void EnvironmentController_Base::UpdateColors() {
    for (Components& group : l_entries) {
        if (!group.b_active) continue;
        // The renderers are collected once, at the first tint while the group is active; systems
        // added to l_ps later are not picked up after that. If none was found, the search is
        // repeated at each call.
        if (group.l_rend.empty()) {
            for (const Ref<ParticleSystem>& system : group.l_ps) {
                auto* renderer = system ? system->Object().Get<UIEngineRenderer>() : nullptr;
                if (renderer) group.l_rend.push_back(renderer);
            }
        }
        for (const Ref<UIEngineRenderer>& renderer : group.l_rend) Tint(renderer);
    }
}

// Needs a sky as soon as the renderer has a material. OnFrame and NextSeason return early without
// one; any other caller of UpdateColors has to make sure of it too.
void EnvironmentController_Base::Tint(UIEngineRenderer* renderer) const {
    const MaterialPtr material = renderer ? renderer->material() : nullptr;
    if (material) material->SetColour(UIEngineRenderer::id_Panel, sky->currentBlend);
}

bool EnvironmentController_Base::IsAlive(const ParticleSystem* system) { return system && system->IsAlive(); }

bool EnvironmentController_Base::HasAnyFrameNonCappingActiveParticles() const {
    return std::ranges::any_of(l_entries, [](const Components& group) {
        return std::ranges::any_of(group.l_ps, [](const Ref<ParticleSystem>& one) { return IsAlive(one); });
    });
}

// --- the panel behind the title

void EnvironmentController_Base::AttachBaseEnvBg(SceneObject& panel) {
    // The panel becomes a child of the sky's object; without a sky it keeps its parent.
    if (sky) panel.SetParent(&sky->Object());
    BaseEnvBg = &panel;
}

// Needs BaseEnvBg, which On and Off check first. Covering fades the panel to alpha 1 and then
// deactivates the land; uncovering fades it to 0 and then deactivates the panel itself.
void EnvironmentController_Base::FadeSky(bool covers) {
    constexpr float FADE_SECONDS = 0.4f;
    TweenAlpha* tween = TweenAlpha::Begin(*BaseEnvBg, FADE_SECONDS, covers ? 1.0f : 0.0f);
    // Hide the land when the panel covers it completely.
    if (tween)
        tween->SetOnFinished([hidden = covers ? go_land : BaseEnvBg] {
            if (hidden) hidden->SetActive(false);
        });
}

void EnvironmentController_Base::On() {
    // The land has to be active before the fade starts, since it shows through the panel as that
    // becomes transparent.
    if (go_land) go_land->SetActive(true);
    if (BaseEnvBg && BaseEnvBg->IsActiveSelf()) FadeSky(false);
}

void EnvironmentController_Base::ShowLand() {
    if (BaseEnvBg) {
        TweenAlpha::Begin(*BaseEnvBg, 0, 0);  // it may still be covering the land, which then would be hidden
        BaseEnvBg->SetActive(false);
    }
    if (go_land) go_land->SetActive(true);
}

void EnvironmentController_Base::Off() {
    if (!BaseEnvBg) return;
    // An inactive panel is set to alpha 0 first, so that the fade starts from transparent. One
    // that is still active keeps its alpha and fades on from there.
    if (!BaseEnvBg->IsActiveSelf()) TweenAlpha::Begin(*BaseEnvBg, 0, 0);  // it may have been hidden immediately
    BaseEnvBg->SetActive(true);
    FadeSky(true);
}
