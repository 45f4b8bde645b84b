#pragma once

#include "engine/base/Maths.h"
#include "game/records/Countries.h"
#include "game/rules/tuning/GameConfig.h"

#include <array>
#include <string_view>

// Game balance and settings: points and gems, animation times, prices, the saucer, advertising, matches. These are
// defaults; the actual values are in config/gameSettings.json.
struct GameTuning {
    static const std::array<const char*, COUNTRIES.size()> themes;  // country codes in their fixed order

    // --- Merges. Tables are indexed by level, up to i_levels; beyond that, values increase linearly.
    std::vector<int> l_scores{1, 2, 3};
    std::vector<int> l_coins{1, 2, 3};
    int i_levels = 3;  // from this level on, buildings of different levels can merge
    int i_maxBuildIconLevel = 16;
    int i_maxLvlScore = 140, i_maxLvlScoreInc = 10;
    int i_maxLvlCoins = 100, i_maxLvlCoinsInc = 10;
    float f_genLvl2Chance = 0.2f;  // probability that a new tile has level 2 instead of 1
    int i_indicePerLogicalDepth = 3;

    // --- Animation times in seconds
    float f_totalAnimationTime = 0.5f;
    float f_totalAnimationTime_reverse = 0.5f;
    float f_totalAnimationTime_shuffle = 0.7f;

    // --- Prices of tools in gems
    int i_cost_rewind = 0, i_cost_remove = 0, i_cost_remove2 = 0, i_cost_upgrade = 0;
    int i_cost_shuffle = 0;
    int i_restock_rewind = 0, i_restock_remove = 0, i_restock_remove2 = 0, i_restock_upgrade = 0;

    // --- The saucer with rewards
    float f_ufoInterval_first = 180;
    Range_Float range_ufoInterval{60, 180};
    float f_ufoIAPChance = 0.1f;
    std::vector<int> i_ufoADsMultiplier{20, 25, 30};
    int i_ufoGemReward_noAds = 30;
    int i_ufoGemReward_first = 300;
    std::vector<int> i_ufoADsReward{30, 35, 40};
    float f_ufoGemChance = 0.5f;
    float f_ufoGemADChance = 0.9f;
    std::vector<std::string> l_ufoIAPID{"specialCoinPack1", "specialCoinPack2", "specialCoinPack3"};
    std::vector<std::string> l_ufoIAPID_original{"coinPack2", "coinPack4", "coinPack5"};

    // --- Advertising, rewards, ratings
    int i_adsReward = 500;
    int i_adsReward_Heart = 1;
    float f_adsInterval = 900;
    int i_dailyReward = 1000;
    int i_gamesAskRating = 10;
    int i_adsAskRating = 5;

    // --- Matches
    float f_elim_stage_time = 30, f_elim_stage_result_time = 5;
    int i_elim_stages = 10;
    std::vector<int> l_elim_scores{10,   20,   40,    80,    160,   320,   640,    1280,
                                   2560, 5120, 10240, 20480, 40960, 81920, 163840, 327680};
    std::vector<Colour> l_playerColors{{1, 0, 0}, {0, 0, 1}, {0, 1, 0}, {1, 0.9f, 0}};  // seats 1 to 4
    float f_autofill_ai_max = 3, f_autofill_ai_min = 1;
    std::string s_mp_min_ver_Android, s_mp_min_ver_iOS;

    int i_cost_theme = 500000;
    int i_headstart_dc_min = 10;
    GameConfig config;
    std::vector<float> ufoSettingsFromRemote{120, 240, 1, 0.9f, 0.1f};

    // The active settings: those of the game, otherwise the defaults.
    static GameTuning& Instance();
    static void SetInstance(GameTuning* tuning);  // null: the defaults

    // Loads config/gameSettings.json. Returns false after logging an error.
    bool ReadStoredValues();

    int GetCoins(int level) const;  // for display
    int GetScore(int level) const;

    void Bind(Binder& binder);
};
