#include "game/rules/tuning/GameTuning.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "game/rules/RulesSession.h"

constinit const std::array<const char*, COUNTRIES.size()> GameTuning::themes = [] {
    std::array<const char*, COUNTRIES.size()> codes{};
    std::ranges::transform(COUNTRIES, codes.begin(), &Country::code);
    return codes;
}();

namespace {

GameTuning* m_tuning = nullptr;

int EntryOf(const std::vector<int>& table, const char* name, int level) {
    if (level < 0) return 0;
    if (static_cast<size_t>(level) < table.size()) return table[static_cast<size_t>(level)];
    Log::Error("settings: {} has no entry for level {}, using the last", name, level);
    return table.empty() ? 0 : table.back();
}

}  // namespace

GameTuning& GameTuning::Instance() {
    static GameTuning ownValues;
    return m_tuning ? *m_tuning : ownValues;
}

void GameTuning::SetInstance(GameTuning* tuning) { m_tuning = tuning; }

bool GameTuning::ReadStoredValues() {
    const auto text = Resources::Load<std::string>("config/gameSettings");
    return text && Json::Update(*text, *this);
}

int GameTuning::GetCoins(int level) const {
    if (level < 0) return 0;
    if (level > i_levels) return i_maxLvlCoins + i_maxLvlCoinsInc * (level - i_levels);
    const RulesSession* session = RulesSession::Current();
    const int extra = session && session->m_mode == GameMode::Normal ? session->extraGem : 0;
    return EntryOf(l_coins, "l_coins", level) + extra;
}

int GameTuning::GetScore(int level) const {
    if (level > i_levels) return i_maxLvlScore + i_maxLvlScoreInc * (level - i_levels);
    return EntryOf(l_scores, "l_scores", level);
}

void GameTuning::Bind(Binder& binder) {
    FIELD(l_scores);
    FIELD(l_coins);
    FIELD(i_levels);
    FIELD(i_maxBuildIconLevel);
    FIELD(i_maxLvlScore);
    FIELD(i_maxLvlScoreInc);
    FIELD(i_maxLvlCoins);
    FIELD(i_maxLvlCoinsInc);
    FIELD(f_genLvl2Chance);
    FIELD(i_indicePerLogicalDepth);
    FIELD(f_totalAnimationTime);
    FIELD(f_totalAnimationTime_reverse);
    FIELD(f_totalAnimationTime_shuffle);
    FIELD(i_cost_rewind);
    FIELD(i_cost_remove);
    FIELD(i_cost_remove2);
    FIELD(i_cost_upgrade);
    FIELD(i_cost_shuffle);
    FIELD(i_restock_rewind);
    FIELD(i_restock_remove);
    FIELD(i_restock_remove2);
    FIELD(i_restock_upgrade);
    FIELD(f_ufoInterval_first);
    FIELD(range_ufoInterval);
    FIELD(f_ufoIAPChance);
    FIELD(i_ufoADsMultiplier);
    FIELD(i_ufoGemReward_noAds);
    FIELD(i_ufoGemReward_first);
    FIELD(i_ufoADsReward);
    FIELD(f_ufoGemChance);
    FIELD(f_ufoGemADChance);
    FIELD(l_ufoIAPID);
    FIELD(l_ufoIAPID_original);
    FIELD(i_adsReward);
    FIELD(i_adsReward_Heart);
    FIELD(f_adsInterval);
    FIELD(i_dailyReward);
    FIELD(i_gamesAskRating);
    FIELD(i_adsAskRating);
    FIELD(f_elim_stage_time);
    FIELD(f_elim_stage_result_time);
    FIELD(i_elim_stages);
    FIELD(l_elim_scores);
    FIELD(l_playerColors);
    FIELD(f_autofill_ai_max);
    FIELD(f_autofill_ai_min);
    FIELD(s_mp_min_ver_Android);
    FIELD(s_mp_min_ver_iOS);
    FIELD(i_cost_theme);
    FIELD(i_headstart_dc_min);
    FIELD(config);
    FIELD(ufoSettingsFromRemote);
}
