/*
 * Names the fields of two configuration records for a Binder, so that generic code can reach them
 * without knowing the types. GameConfig binds a member v1040 beside its own values, while
 * GameConfig_v1040 is a record with a list of its own. Eleven names occur in both lists, from
 * i_ufoReward to i_adsAskRating, but they are bound to separate members, so changing one record
 * leaves the other as it was.
 */
#include "game/data/tuning/GameConfig.h"

#include "engine/data/Binder.h"

// Seven of these names are missing from GameConfig below: i_ufoReward_noADs, f_ufoInterval_first,
// the three chances and the two autofill limits. The autofill names have a capital AI here, while
// GameSettings binds f_autofill_ai_max and f_autofill_ai_min, so the names don't match between the
// two.
void GameConfig_v1040::Bind(Binder& binder) {
    binder.Field("i_ufoReward_noADs", i_ufoReward_noADs);
    binder.Field("i_ufoReward", i_ufoReward);
    binder.Field("f_ufoInterval_first", f_ufoInterval_first);
    binder.Field("f_ufoInterval", f_ufoInterval);
    binder.Field("i_cost_rewind", i_cost_rewind);
    binder.Field("i_cost_remove", i_cost_remove);
    binder.Field("i_cost_remove2", i_cost_remove2);
    binder.Field("i_cost_upgrade", i_cost_upgrade);
    binder.Field("i_adsReward", i_adsReward);
    binder.Field("i_adsReward_Heart", i_adsReward_Heart);
    binder.Field("f_adsInterval", f_adsInterval);
    binder.Field("i_gamesAskRating", i_gamesAskRating);
    binder.Field("i_adsAskRating", i_adsAskRating);
    binder.Field("f_ufoIAPChance", f_ufoIAPChance);
    binder.Field("f_ufoGemADChance", f_ufoGemADChance);
    binder.Field("f_ufoGemChance", f_ufoGemChance);
    binder.Field("f_autofill_AI_max", f_autofill_AI_max);
    binder.Field("f_autofill_AI_min", f_autofill_AI_min);
}

// The v1040 entry is bound as one field among the plain ones, and its values stay under that name
// instead of mixing with the equally named ones here. A new member needs its own line in this
// list, or a Binder won't see it.
void GameConfig::Bind(Binder& binder) {
    binder.Field("i_ufoReward", i_ufoReward);
    binder.Field("i_ufoMultiplier", i_ufoMultiplier);
    binder.Field("f_ufoInterval", f_ufoInterval);
    binder.Field("i_cost_rewind", i_cost_rewind);
    binder.Field("i_cost_remove", i_cost_remove);
    binder.Field("i_cost_remove2", i_cost_remove2);
    binder.Field("i_cost_upgrade", i_cost_upgrade);
    binder.Field("i_adsReward", i_adsReward);
    binder.Field("i_adsReward_Heart", i_adsReward_Heart);
    binder.Field("f_adsInterval", f_adsInterval);
    binder.Field("i_gamesAskRating", i_gamesAskRating);
    binder.Field("i_adsAskRating", i_adsAskRating);
    binder.Field("v1040", v1040);
    binder.Field("l_sales", l_sales);
    binder.Field("s_mp_min_ver_Android", s_mp_min_ver_Android);
    binder.Field("s_mp_min_ver_iOS", s_mp_min_ver_iOS);
    binder.Field("i_cost_theme", i_cost_theme);
    binder.Field("i_headstart_dc_min", i_headstart_dc_min);
    binder.Field("i_ufo_free", i_ufo_free);
    binder.Field("i_cont_free", i_cont_free);
    binder.Field("f_ad_free_min", f_ad_free_min);
    binder.Field("i_rec_headstartBuilding", i_rec_headstartBuilding);
    binder.Field("i_rec_doubleGem", i_rec_doubleGem);
    binder.Field("i_rec_freeItemTwoTimes", i_rec_freeItemTwoTimes);
    binder.Field("i_rec_freeItemFiveTimes", i_rec_freeItemFiveTimes);
    binder.Field("i_rec_freeItemTwoTimesUpgrade", i_rec_freeItemTwoTimesUpgrade);
    binder.Field("i_rec_bundle1", i_rec_bundle1);
    binder.Field("i_rec_bundle2_day", i_rec_bundle2_day);
    binder.Field("i_rec_bundle3_day", i_rec_bundle3_day);
}
