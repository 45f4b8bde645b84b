#include "game/data/tuning/GameSettings.h"

#include "engine/base/Log.h"
#include "game/core/rules/RulesSession.h"

const std::array<const char*, 6> GameSettings::themes{"US", "RU", "UK", "HK", "FR", "CN"};

namespace {

GameSettings* m_settings = nullptr;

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

void GameSettings::SetInstance(GameSettings* settings) { m_settings = settings; }

int GameSettings::GetCoins(int level) const {
    if (level < 0) return 0;
    if (level > i_levels) return i_maxLvlCoins + i_maxLvlCoinsInc * (level - i_levels);
    const RulesSession* session = RulesSession::Current();
    const int extra = session && session->m_mode == GameMode::Normal ? session->extraGem : 0;
    return EntryOf(l_coins, "l_coins", level) + extra;
}

int GameSettings::GetScore(int level) const {
    if (level > i_levels) return i_maxLvlScore + i_maxLvlScoreInc * (level - i_levels);
    return EntryOf(l_scores, "l_scores", level);
}
