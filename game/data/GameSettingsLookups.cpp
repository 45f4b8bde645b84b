#include "game/data/PlayerData.h"
#include "game/data/tuning/GameSettings.h"

// What matches and characters cost and bring. There are no tables of levels yet: each answer is the one
// for a level that the tables don't hold.

bool GameSettings::FreeUFO(bool afterClick) const {
    const PlayerData& data = PlayerData::Instance();
    if (!data.b_new_player_free) return false;
    return afterClick ? data.i_ufo_clicked <= config.i_ufo_free : data.i_ufo_clicked < config.i_ufo_free;
}

bool GameSettings::FreeContinue() const {
    const PlayerData& data = PlayerData::Instance();
    return data.b_new_player_free && data.i_cont_used < config.i_cont_free;
}

bool GameSettings::NoInterAds() const { return PlayerData::Instance().f_game_time < config.f_ad_free_min * 60; }

float GameSettings::GetMPExpForLvlUp(int /*lvl*/) const { return 100; }
int GameSettings::GetMaxMPLvl() const { return 0; }
float GameSettings::GetMPCoinMultiplier(int lvl) const { return static_cast<float>(lvl) * 0.15f; }
float GameSettings::GetMPCharExpMultiplier(int lvl) const { return static_cast<float>(lvl) * 0.1f; }

float GameSettings::GetAccumulatedMPExp(int lvl, float exp) const {
    float sum = exp;
    for (int i = 1; i < lvl; ++i) sum += GetMPExpForLvlUp(i);
    return sum;
}

float GameSettings::GetCharEnergyRefreshTime() const { return 300; }
int GameSettings::GetMaxCharEnergy() const { return 3; }
int GameSettings::GetCharMaxLvl() const { return 0; }
int GameSettings::GetCharMaxLvl(std::string_view /*id*/) const { return GetCharMaxLvl(); }
float GameSettings::GetCharExpForLvlUp(std::string_view /*id*/, int /*lvl*/) const { return 100; }
