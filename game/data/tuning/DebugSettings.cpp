/*
 * Keeps one process-wide set of debug values, built on first use and written out as JSON on
 * request. Instance() fills the shared optional through LoadDebugSettings(), which takes its
 * values from Default(). Save() turns the same object into text and stores it in the preferences
 * under the key "DebugSettings". The Bind methods give the fields the names by which a Binder
 * knows them.
 */
#include "game/data/tuning/DebugSettings.h"

#include "engine/data/Binder.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"

#include <optional>

namespace {
// Empty until the first Instance() or LoadDebugSettings(); Save() tells from this whether there is
// anything to write.
std::optional<DebugSettings> m_instance;
}

DebugSettings& DebugSettings::Instance() {
    if (!m_instance) LoadDebugSettings();
    return *m_instance;
}

// Puts the defaults in place of the current values, so changes made in memory are lost. Assigning
// to a filled optional assigns into the object it already holds, so references handed out by
// Instance() stay valid and see the new values.
void DebugSettings::LoadDebugSettings() { m_instance = Default(); }

// Does nothing before the first use: without an instance no text is stored, and saving doesn't
// create one.
void DebugSettings::Save() {
    if (m_instance) Preferences::SetText("DebugSettings", Json::Write(*m_instance));
}

// Sets just the fields that need a value of their own here; the others keep what default
// construction gives them.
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

// The strings are the outside names of the fields. Renaming a member leaves its bound name alone
// as long as the string stays the same.
void DebugSettings::Bind(Binder& binder) {
    binder.Field("sensitivity_cm", sensitivity_cm);
    binder.Field("sensitivity_remove_cm", sensitivity_remove_cm);
    binder.Field("f_dayNightCycle", f_dayNightCycle);
    binder.Field("f_dayNightUI", f_dayNightUI);
    binder.Field("b_alwaysContinue", b_alwaysContinue);
    binder.Field("i_fps_active", i_fps_active);
    binder.Field("i_fps_inactive", i_fps_inactive);
    binder.Field("b_shakeWhenWrong", b_shakeWhenWrong);
    binder.Field("i_textureDownscale", i_textureDownscale);
    binder.Field("f_resDownscale", f_resDownscale);
    binder.Field("b_alwaysAskRating", b_alwaysAskRating);
    binder.Field("b_alwasyAskRating_later", b_alwasyAskRating_later);
    binder.Field("tints", tints);
    binder.Field("f_sky", f_sky);
    binder.Field("b_sky", b_sky);
    binder.Field("f_bloomThreshold", f_bloomThreshold);
    binder.Field("f_bloomIntensity", f_bloomIntensity);
    binder.Field("f_bloomSize", f_bloomSize);
    binder.Field("i_bloomIteration", i_bloomIteration);
    binder.Field("i_maxAI", i_maxAI);
    binder.Field("f_AIResponseTime", f_AIResponseTime);
    binder.Field("i_AI_1", i_AI_1);
    binder.Field("i_AI_2", i_AI_2);
    binder.Field("i_AI_0", i_AI_0);
    binder.Field("f_surv_drop_start", f_surv_drop_start);
    binder.Field("f_surv_drop_freq_per_min", f_surv_drop_freq_per_min);
    binder.Field("f_surv_drop_freq_inc_per_min", f_surv_drop_freq_inc_per_min);
    binder.Field("i_surv_stone2dia_lvl", i_surv_stone2dia_lvl);
    binder.Field("i_surv_stone_init_lvl", i_surv_stone_init_lvl);
    binder.Field("f_surv_direction_duration", f_surv_direction_duration);
    binder.Field("i_surv_building2stone_lvl", i_surv_building2stone_lvl);
    binder.Field("i_surv_building2stone_reduce_lvl", i_surv_building2stone_reduce_lvl);
    binder.Field("f_surv_bomb_interval", f_surv_bomb_interval);
    binder.Field("i_surv_bomb_pass_swipes", i_surv_bomb_pass_swipes);
    binder.Field("f_surv_pass_duration", f_surv_pass_duration);
    binder.Field("i_surv_qlr_charge_total", i_surv_qlr_charge_total);
    binder.Field("f_surv_qlr_slow_mult", f_surv_qlr_slow_mult);
    binder.Field("f_surv_qlr_slow_time", f_surv_qlr_slow_time);
    binder.Field("f_surv_qlr_rev_time", f_surv_qlr_rev_time);
    binder.Field("i_surv_mrl_charge_total", i_surv_mrl_charge_total);
    binder.Field("f_surv_idle2building", f_surv_idle2building);
    binder.Field("i_surv_idle2building_count", i_surv_idle2building_count);
    binder.Field("b_showMergedBuildings", b_showMergedBuildings);
    binder.Field("b_srv_dryRun", b_srv_dryRun);
}

// The nested type binds its own three values, so they don't appear in the list above.
void DebugSettings::Color_::Bind(Binder& binder) {
    binder.Field("r", r);
    binder.Field("g", g);
    binder.Field("b", b);
}
