#include "game/rules/tuning/GameConfig.h"

#include "engine/data/Binder.h"

void GameConfig_v1040::Bind(Binder& binder) {
    FIELD(i_ufoReward_noADs);
    FIELD(i_ufoReward);
    FIELD(f_ufoInterval_first);
    FIELD(f_ufoInterval);
    FIELD(i_cost_rewind);
    FIELD(i_cost_remove);
    FIELD(i_cost_remove2);
    FIELD(i_cost_upgrade);
    FIELD(i_adsReward);
    FIELD(i_adsReward_Heart);
    FIELD(f_adsInterval);
    FIELD(i_gamesAskRating);
    FIELD(i_adsAskRating);
    FIELD(f_ufoIAPChance);
    FIELD(f_ufoGemADChance);
    FIELD(f_ufoGemChance);
    FIELD(f_autofill_AI_max);
    FIELD(f_autofill_AI_min);
}

void GameConfig::Bind(Binder& binder) {
    FIELD(i_ufoReward);
    FIELD(i_ufoMultiplier);
    FIELD(f_ufoInterval);
    FIELD(i_cost_rewind);
    FIELD(i_cost_remove);
    FIELD(i_cost_remove2);
    FIELD(i_cost_upgrade);
    FIELD(i_adsReward);
    FIELD(i_adsReward_Heart);
    FIELD(f_adsInterval);
    FIELD(i_gamesAskRating);
    FIELD(i_adsAskRating);
    FIELD(v1040);
    FIELD(l_sales);
    FIELD(s_mp_min_ver_Android);
    FIELD(s_mp_min_ver_iOS);
    FIELD(i_cost_theme);
    FIELD(i_headstart_dc_min);
    FIELD(i_ufo_free);
    FIELD(i_cont_free);
    FIELD(f_ad_free_min);
    FIELD(i_rec_headstartBuilding);
    FIELD(i_rec_doubleGem);
    FIELD(i_rec_freeItemTwoTimes);
    FIELD(i_rec_freeItemFiveTimes);
    FIELD(i_rec_freeItemTwoTimesUpgrade);
    FIELD(i_rec_bundle1);
    FIELD(i_rec_bundle2_day);
    FIELD(i_rec_bundle3_day);
}
