/*
 * Supplies the game's tuning values and works out the coins and the score that belong to a level.
 * Instance() returns the object given to SetInstance(), or a built-in one when there is none.
 * ReadStoredValues() updates an object from the stored JSON text. GetCoins() and GetScore() read a
 * table up to i_levels and go on with a straight line above it, and the coins also depend on the
 * current rules session.
 */
#include "game/data/tuning/GameSettings.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "game/core/rules/RulesSession.h"

// The size is part of the type: a seventh entry needs the 6 raised too, and a removed one would
// leave a null pointer at the end.
const std::array<const char*, 6> GameSettings::themes{"US", "RU", "UK", "HK", "FR", "CN"};

namespace {

// Not owned. Null means that Instance() falls back to its own static object.
GameSettings* m_settings = nullptr;

// Looks up a level without ever reading outside the table. A negative level gives 0, an empty
// table gives 0 after logging an error, and a level past the end logs the error and gives the last
// entry. With {5, 8, 12}, level 1 gives 8 and level 7 gives 12.
int EntryOf(const std::vector<int>& table, const char* name, int level) {
    if (level < 0) return 0;
    if (static_cast<size_t>(level) < table.size()) return table[static_cast<size_t>(level)];
    Log::Error("settings: {} has no entry for level {}, using the last", name, level);
    return table.empty() ? 0 : table.back();
}

}  // namespace

GameSettings& GameSettings::Instance() {
    static GameSettings ownValues;
    return m_settings ? *m_settings : ownValues;
}

// The caller keeps ownership and must pass null before its object goes away, as TextBoard and
// EffectsGallery do in OnDestroy(). No values are copied, and references taken from Instance()
// earlier still point to the previous object.
void GameSettings::SetInstance(GameSettings* settings) { m_settings = settings; }

// False when the resource is missing or the update fails; callers that ignore the result go on
// with the values they have.
bool GameSettings::ReadStoredValues() {
    const auto text = Resources::Load<std::string>("config/gameSettings");
    return text && Json::Update(*text, *this);
}

int GameSettings::GetCoins(int level) const {
    // Leaves early because EntryOf() would give 0 but the session's extra would still be added to
    // it.
    if (level < 0) return 0;
    // Level i_levels itself still comes from the table, so the line starts one step up: with
    // i_levels 10, a base of 100 and an increase of 20, level 11 gives 120 and level 12 gives 140.
    if (level > i_levels) return i_maxLvlCoins + i_maxLvlCoinsInc * (level - i_levels);
    const RulesSession* session = RulesSession::Current();
    // The extra counts only in a running session in Normal mode, and only for levels read from the
    // table, since higher ones have returned by now.
    const int extra = session && session->m_mode == GameMode::Normal ? session->extraGem : 0;
    return EntryOf(l_coins, "l_coins", level) + extra;
}

// The same split as in GetCoins() but without a session's extra, so EntryOf()'s 0 for a negative
// level can be returned as it is.
int GameSettings::GetScore(int level) const {
    if (level > i_levels) return i_maxLvlScore + i_maxLvlScoreInc * (level - i_levels);
    return EntryOf(l_scores, "l_scores", level);
}

void GameSettings::Bind(Binder& binder) {
    binder.Field("l_scores", l_scores);
    binder.Field("l_coins", l_coins);
    binder.Field("i_levels", i_levels);
    binder.Field("i_maxBuildIconLevel", i_maxBuildIconLevel);
    binder.Field("i_maxLvlScore", i_maxLvlScore);
    binder.Field("i_maxLvlScoreInc", i_maxLvlScoreInc);
    binder.Field("i_maxLvlCoins", i_maxLvlCoins);
    binder.Field("i_maxLvlCoinsInc", i_maxLvlCoinsInc);
    binder.Field("f_genLvl2Chance", f_genLvl2Chance);
    binder.Field("i_indicePerLogicalDepth", i_indicePerLogicalDepth);
    binder.Field("f_totalAnimationTime", f_totalAnimationTime);
    binder.Field("f_totalAnimationTime_reverse", f_totalAnimationTime_reverse);
    binder.Field("f_totalAnimationTime_shuffle", f_totalAnimationTime_shuffle);
    binder.Field("i_cost_rewind", i_cost_rewind);
    binder.Field("i_cost_remove", i_cost_remove);
    binder.Field("i_cost_remove2", i_cost_remove2);
    binder.Field("i_cost_upgrade", i_cost_upgrade);
    binder.Field("i_cost_shuffle", i_cost_shuffle);
    binder.Field("i_restock_rewind", i_restock_rewind);
    binder.Field("i_restock_remove", i_restock_remove);
    binder.Field("i_restock_remove2", i_restock_remove2);
    binder.Field("i_restock_upgrade", i_restock_upgrade);
    binder.Field("f_ufoInterval_first", f_ufoInterval_first);
    binder.Field("range_ufoInterval", range_ufoInterval);
    binder.Field("f_ufoIAPChance", f_ufoIAPChance);
    binder.Field("i_ufoADsMultiplier", i_ufoADsMultiplier);
    binder.Field("i_ufoGemReward_noAds", i_ufoGemReward_noAds);
    binder.Field("i_ufoGemReward_first", i_ufoGemReward_first);
    binder.Field("i_ufoADsReward", i_ufoADsReward);
    binder.Field("f_ufoGemChance", f_ufoGemChance);
    binder.Field("f_ufoGemADChance", f_ufoGemADChance);
    binder.Field("l_ufoIAPID", l_ufoIAPID);
    binder.Field("l_ufoIAPID_original", l_ufoIAPID_original);
    binder.Field("i_adsReward", i_adsReward);
    binder.Field("i_adsReward_Heart", i_adsReward_Heart);
    binder.Field("f_adsInterval", f_adsInterval);
    binder.Field("i_dailyReward", i_dailyReward);
    binder.Field("i_gamesAskRating", i_gamesAskRating);
    binder.Field("i_adsAskRating", i_adsAskRating);
    binder.Field("f_elim_stage_time", f_elim_stage_time);
    binder.Field("f_elim_stage_result_time", f_elim_stage_result_time);
    binder.Field("i_elim_stages", i_elim_stages);
    binder.Field("l_elim_scores", l_elim_scores);
    binder.Field("l_playerColors", l_playerColors);
    binder.Field("f_autofill_ai_max", f_autofill_ai_max);
    binder.Field("f_autofill_ai_min", f_autofill_ai_min);
    binder.Field("s_mp_min_ver_Android", s_mp_min_ver_Android);
    binder.Field("s_mp_min_ver_iOS", s_mp_min_ver_iOS);
    binder.Field("i_cost_theme", i_cost_theme);
    binder.Field("i_headstart_dc_min", i_headstart_dc_min);
    binder.Field("config", config);
    binder.Field("ufoSettingsFromRemote", ufoSettingsFromRemote);
}
