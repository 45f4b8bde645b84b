#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Shown.h"
#include "game/records/Range_Float.h"

#include <array>
#include <string_view>
#include <vector>

class ParticleSystem;
class UIEngineRenderer;
class UIGradientAnimation;

// What happens around the board while a single game runs: the sky's time decides morning, dusk and night. With
// each of them the weather is rolled, with each new morning the next season comes, and some seasons show: then
// particles fly. They take the colour of the hour.
//
// Particles keep the game at its full frame rate. What always moves belongs to the scene's objects, not here.
// Once the game was left, effects stay off until the next time of day.
class EnvironmentController_Base : public Component {
public:
    static inline Shown<EnvironmentController_Base> Instance;  // that of the place which shows

    enum class Weather { Normal, Raining };
    enum class TimeOfDay { Morning, Dusk, Night, Init };  // Init: not known yet
    enum class Season { Spring, Summer, Autumn, Winter };
    enum class Condition_Term { Raining, Morning, Dusk, Night, Spring, Summer, Autumn, Winter, Daytime };

    // In the sky's own time; the first range that fits counts.
    struct TimeZoneRange {
        Range_Float range_morning, range_dusk, range_night, range_morning_after_night;
        TimeOfDay GetTime(float value, TimeOfDay fallback) const;
        void Bind(Binder& binder);
    };
    struct Condition {
        Condition_Term term = Condition_Term::Raining;
        bool reverse = false;
        void Bind(Binder& binder);
    };
    // Plays while all its conditions hold.
    struct Components {
        std::vector<Ref<ParticleSystem>> l_ps = {};
        std::vector<Condition> l_conditions = {};
        bool b_active = false;
        std::vector<Ref<UIEngineRenderer>> l_rend = {};  // found when first needed
        void Bind(Binder& binder);
    };

    Ref<UIGradientAnimation> sky;
    Weather currentWeather = Weather::Normal;
    TimeOfDay currentTimeOfDay = TimeOfDay::Init;
    Season currentSeason = Season::Spring;
    bool b_season_active = false;  // this one shows
    float f_seasonChance = 0.25f;
    float f_rainChance = 0.1f;  // at each change of the time of day
    TimeZoneRange timeZone;
    std::vector<Components> l_entries;
    Ref<SceneObject> BaseEnvBg;  // covers the land behind the title
    Ref<SceneObject> go_land;    // off while nobody sees it

    void Begin();  // a game begins
    virtual void UpdateEffects();
    virtual void UpdateColors();
    virtual void StopAllEffects();
    // Some that would stutter at the idle frame rate are alive.
    virtual bool HasAnyFrameNonCappingActiveParticles() const;
    void NextSeason();
    bool MeetCondition(const Condition& condition) const;

    void AttachBaseEnvBg(SceneObject& panel);
    void On();   // a game is played: the land shows
    void Off();  // the title

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    void Tint(UIEngineRenderer* renderer) const;
    static bool IsAlive(const ParticleSystem* system);

private:
    static bool IsRunning();
    void BeginTimeOfDay(TimeOfDay time);
    void RollWeather();
    void Fade(bool covers);
    static void Switch(Components& group, bool on);

    bool b_stopped = false;
};

constexpr std::array<std::string_view, 2> NamesOf(EnvironmentController_Base::Weather) { return {"Normal", "Raining"}; }
constexpr std::array<std::string_view, 4> NamesOf(EnvironmentController_Base::TimeOfDay) {
    return {"Morning", "Dusk", "Night", "Init"};
}
constexpr std::array<std::string_view, 4> NamesOf(EnvironmentController_Base::Season) {
    return {"Spring", "Summer", "Autumn", "Winter"};
}
constexpr std::array<std::string_view, 9> NamesOf(EnvironmentController_Base::Condition_Term) {
    return {"Raining", "Morning", "Dusk", "Night", "Spring", "Summer", "Autumn", "Winter", "Daytime"};
}
