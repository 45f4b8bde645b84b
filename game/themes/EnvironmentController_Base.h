#pragma once

#include "engine/base/Enums.h"
#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"
#include "game/records/Range_Float.h"

#include <vector>

class ParticleSystem;
class UIEngineRenderer;
class UIGradientAnimation;

// Weather and seasons around the board during a single-player game. The time of the sky determines morning, dusk and
// night. Each change selects the weather at random, each morning starts the next season, and some seasons have particle
// effects, tinted according to the time of day.
//
// Particles require the full frame rate, so permanent effects are part of the scene instead. After leaving the game,
// effects stay off until the next time of day.
class EnvironmentController_Base : public Component {
public:
    static inline VisibleInstance<EnvironmentController_Base> Instance;  // the instance in the visible scene

    enum class Weather { Normal, Raining };
    enum class TimeOfDay { Morning, Dusk, Night, Init };  // Init: unknown
    enum class Season { Spring, Summer, Autumn, Winter };
    enum class Condition_Term { Raining, Morning, Dusk, Night, Spring, Summer, Autumn, Winter, Daytime };

    // In units of the sky's time; the first matching range applies.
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
    // Active while all its conditions are met.
    struct Components {
        std::vector<Ref<ParticleSystem>> l_ps = {};
        std::vector<Condition> l_conditions = {};
        bool b_active = false;
        std::vector<Ref<UIEngineRenderer>> l_rend = {};  // cached
        void Bind(Binder& binder);
    };

    Ref<UIGradientAnimation> sky;
    Weather currentWeather = Weather::Normal;
    TimeOfDay currentTimeOfDay = TimeOfDay::Init;
    Season currentSeason = Season::Spring;
    bool b_season_active = false;  // whether the current season is visible
    float f_seasonChance = 0.25f;
    float f_rainChance = 0.1f;  // probability at each change of the time of day
    TimeZoneRange timeZone;
    std::vector<Components> l_entries;
    Ref<SceneObject> BaseEnvBg;  // covers the land behind the title
    Ref<SceneObject> go_land;    // inactive while hidden

    void Begin();  // a game starts
    virtual void UpdateEffects();
    virtual void UpdateColors();
    virtual void StopAllEffects();
    // Whether any effect needs more than the idle frame rate.
    virtual bool HasAnyFrameNonCappingActiveParticles() const;
    void NextSeason();
    bool MeetCondition(const Condition& condition) const;

    void AttachBaseEnvBg(SceneObject& panel);
    void On();        // shows the land during a game
    void Off();       // hides it behind the title
    void ShowLand();  // at once, while another screen still covers it

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    void Tint(UIEngineRenderer* renderer) const;
    static bool IsAlive(const ParticleSystem* system);

private:
    static bool IsGameRunning();
    void BeginTimeOfDay(TimeOfDay time);
    void RollWeather();
    void FadeSky(bool covers);
    static void Switch(Components& group, bool on);

    bool b_stopped = false;
};

constexpr EnumNames<EnvironmentController_Base::Weather> NamesOf(EnvironmentController_Base::Weather) {
    return {"Normal", "Raining"};
}
constexpr EnumNames<EnvironmentController_Base::TimeOfDay> NamesOf(EnvironmentController_Base::TimeOfDay) {
    return {"Morning", "Dusk", "Night", "Init"};
}
constexpr EnumNames<EnvironmentController_Base::Season> NamesOf(EnvironmentController_Base::Season) {
    return {"Spring", "Summer", "Autumn", "Winter"};
}
constexpr EnumNames<EnvironmentController_Base::Condition_Term> NamesOf(EnvironmentController_Base::Condition_Term) {
    return {"Raining", "Morning", "Dusk", "Night", "Spring", "Summer", "Autumn", "Winter", "Daytime"};
}
