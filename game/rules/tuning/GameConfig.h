#pragma once

#include "game/records/Range_Float.h"
#include "game/records/SaleData.h"

#include <optional>
#include <string>
#include <vector>

class Binder;

// The downloaded game configuration. Missing values keep these defaults.

struct GameConfig_v1040 {
    int i_ufoReward_noADs = 0;
    std::vector<int> i_ufoReward;
    float f_ufoInterval_first = 0;
    Range_Float f_ufoInterval;
    int i_cost_rewind = 0, i_cost_remove = 0, i_cost_remove2 = 0, i_cost_upgrade = 0;
    int i_adsReward = 0, i_adsReward_Heart = 0;
    float f_adsInterval = 0;
    int i_gamesAskRating = 10, i_adsAskRating = 5;
    float f_ufoIAPChance = 0.1f, f_ufoGemADChance = 0.4f, f_ufoGemChance = 0.5f;
    float f_autofill_AI_max = 3, f_autofill_AI_min = 1;

    void Bind(Binder& binder);
};

struct GameConfig {
    // Only for older games: this one takes these values from `v1040`.
    std::vector<int> i_ufoReward, i_ufoMultiplier;
    Range_Float f_ufoInterval;
    int i_cost_rewind = 0, i_cost_remove = 0, i_cost_remove2 = 0, i_cost_upgrade = 0;
    int i_adsReward = 0, i_adsReward_Heart = 0;
    float f_adsInterval = 0;
    int i_gamesAskRating = 10, i_adsAskRating = 5;
    std::optional<GameConfig_v1040> v1040;
    std::vector<SaleData> l_sales;
    std::string s_mp_min_ver_Android = "2.1.0";
    std::string s_mp_min_ver_iOS = "2.1.0";
    int i_cost_theme = 500000;
    int i_headstart_dc_min = 10;
    int i_ufo_free = 1;        // free saucer rewards of a new player
    int i_cont_free = 3;       // free continues of a new player
    float f_ad_free_min = 10;  // minutes of play without interstitials
    // Counts from which an offer is recommended.
    int i_rec_headstartBuilding = 10;
    int i_rec_doubleGem = 10;
    int i_rec_freeItemTwoTimes = 20;
    int i_rec_freeItemFiveTimes = 30;
    int i_rec_freeItemTwoTimesUpgrade = 50;
    int i_rec_bundle1 = 10;
    int i_rec_bundle2_day = 3;
    int i_rec_bundle3_day = 5;

    void Bind(Binder& binder);
};
