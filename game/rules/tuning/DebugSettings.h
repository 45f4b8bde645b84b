#pragma once

#include "engine/base/Maths.h"

#include <vector>

class Binder;

// Settings that developers change while the game runs. Every run starts with the defaults below: values saved by the
// debug pages are never loaded.
struct DebugSettings {
    struct Color_ {
        float r = 0, g = 0, b = 0;

        Color_() = default;
        Color_(const Colour& colour) : r(colour.r), g(colour.g), b(colour.b) {}
        Colour ToColor() const { return {r, g, b, 1}; }
        void Bind(Binder& binder);
    };

    float sensitivity_cm = 0.3f;
    float sensitivity_remove_cm = 0.2f;
    float f_dayNightCycle = 120;
    float f_dayNightUI = 0;
    bool b_alwaysContinue = false;  // always offers to continue
    int i_fps_active = 60;          // frame rate while a board is animated
    int i_fps_inactive = 30;
    bool b_shakeWhenWrong = true;  // the board shakes after a swipe that moves nothing
    float i_textureDownscale = 1;
    float f_resDownscale = 1;
    bool b_alwaysAskRating = false;
    bool b_alwasyAskRating_later = false;
    std::vector<Color_> tints;  // sky colours while b_sky is set
    float f_sky = 0;
    bool b_sky = false;  // the sky no longer follows the time of day
    float f_bloomThreshold = 0.5f;
    float f_bloomIntensity = 1;
    float f_bloomSize = 4.5f;
    int i_bloomIteration = 2;

    // Computer players. -1: not forced.
    int i_maxAI = 3;
    float f_AIResponseTime = 0.4f;
    int i_AI_1 = -1;
    int i_AI_2 = -1;
    int i_AI_0 = -1;

    // Survival matches.
    float f_surv_drop_start = 60;  // seconds until stones start to fall
    float f_surv_drop_freq_per_min = 6;
    float f_surv_drop_freq_inc_per_min = 6;
    int i_surv_stone2dia_lvl = 20;  // strength at which a stone becomes a diamond
    int i_surv_stone_init_lvl = 5;
    float f_surv_direction_duration = 30;
    int i_surv_building2stone_lvl = 7;  // merging to this level sends a stone to an opponent
    int i_surv_building2stone_reduce_lvl = 3;
    float f_surv_bomb_interval = 30;
    int i_surv_bomb_pass_swipes = 10;
    float f_surv_pass_duration = 2;  // flight time of stones and bombs in seconds
    int i_surv_qlr_charge_total = 30;
    float f_surv_qlr_slow_mult = 5;
    float f_surv_qlr_slow_time = 10;
    float f_surv_qlr_rev_time = 3;
    int i_surv_mrl_charge_total = 10;
    float f_surv_idle2building = 3;  // seconds without a move before new buildings appear
    int i_surv_idle2building_count = 1;
    bool b_showMergedBuildings = true;
    bool b_srv_dryRun = false;

    float StoneInterval(float time) const;  // seconds between two falling stones at this time of a match

    static DebugSettings& Instance();  // created on first use
    static void LoadDebugSettings();   // resets to the defaults
    static DebugSettings Default();
    static void Save();  // stores them as the preference "DebugSettings"

    void Bind(Binder& binder);
};
