#include "game/rules/tuning/DebugSettings.h"

#include "engine/data/Binder.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {
std::optional<DebugSettings> m_instance;
}

DebugSettings& DebugSettings::Instance() {
    if (!m_instance) LoadDebugSettings();
    return *m_instance;
}

void DebugSettings::LoadDebugSettings() { m_instance = Default(); }

// Stones per minute; one more every ten seconds.
float DebugSettings::StoneInterval(float time) const {
    const float minutes = std::max(time - f_surv_drop_start, 0.0f) / 60;
    return 60 / (f_surv_drop_freq_per_min + std::trunc(f_surv_drop_freq_inc_per_min * minutes));
}

void DebugSettings::Save() {
    if (m_instance) Preferences::SetText("DebugSettings", Json::Write(*m_instance));
}

DebugSettings DebugSettings::Default() {
    DebugSettings settings;
    settings.sensitivity_cm = 0.4f;
    settings.sensitivity_remove_cm = 0.35f;
    settings.f_bloomThreshold = 0.28f;
    settings.f_bloomIntensity = 0.5f;
    settings.f_bloomSize = 7;
    settings.i_bloomIteration = 1;
    settings.b_sky = false;
    return settings;
}

void DebugSettings::Bind(Binder& binder) {
    FIELD(sensitivity_cm);
    FIELD(sensitivity_remove_cm);
    FIELD(f_dayNightCycle);
    FIELD(f_dayNightUI);
    FIELD(b_alwaysContinue);
    FIELD(i_fps_active);
    FIELD(i_fps_inactive);
    FIELD(b_shakeWhenWrong);
    FIELD(i_textureDownscale);
    FIELD(f_resDownscale);
    FIELD(b_alwaysAskRating);
    FIELD(b_alwasyAskRating_later);
    FIELD(tints);
    FIELD(f_sky);
    FIELD(b_sky);
    FIELD(f_bloomThreshold);
    FIELD(f_bloomIntensity);
    FIELD(f_bloomSize);
    FIELD(i_bloomIteration);
    FIELD(i_maxAI);
    FIELD(f_AIResponseTime);
    FIELD(i_AI_1);
    FIELD(i_AI_2);
    FIELD(i_AI_0);
    FIELD(f_surv_drop_start);
    FIELD(f_surv_drop_freq_per_min);
    FIELD(f_surv_drop_freq_inc_per_min);
    FIELD(i_surv_stone2dia_lvl);
    FIELD(i_surv_stone_init_lvl);
    FIELD(f_surv_direction_duration);
    FIELD(i_surv_building2stone_lvl);
    FIELD(i_surv_building2stone_reduce_lvl);
    FIELD(f_surv_bomb_interval);
    FIELD(i_surv_bomb_pass_swipes);
    FIELD(f_surv_pass_duration);
    FIELD(i_surv_qlr_charge_total);
    FIELD(f_surv_qlr_slow_mult);
    FIELD(f_surv_qlr_slow_time);
    FIELD(f_surv_qlr_rev_time);
    FIELD(i_surv_mrl_charge_total);
    FIELD(f_surv_idle2building);
    FIELD(i_surv_idle2building_count);
    FIELD(b_showMergedBuildings);
    FIELD(b_srv_dryRun);
}

void DebugSettings::Color_::Bind(Binder& binder) {
    FIELD(r);
    FIELD(g);
    FIELD(b);
}
