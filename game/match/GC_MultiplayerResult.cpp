// The result of a match: places, experience and coins.
#include "engine/base/Log.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/economy/DailyRewardController.h"
#include "game/model/economy/DailyUfoController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/shell/Utils.h"

#include <algorithm>

namespace {

// The bonus is paid once in eight hours. Without a server the client stores the time of the next one.
bool ClaimFirstWin() {
    DailyRewardController* daily = DailyRewardController::Instance;
    if (!daily || !daily->b_cachedFirstWin) return false;
    if (!ClientServerController::Instance || !ClientServerController::Instance->b_dryRun) return true;
    PlayerData::Instance().d_firstWin = DailyTimer::GetNextFirstWinTime();
    daily->RefreshFirstWin();
    if (DailyUfoController::Instance) DailyUfoController::Instance->RefreshFirstWin();
    return true;
}

void BeginRewards(ResultData& result) {
    PlayerData& data = PlayerData::Instance();
    result.i_orgLvl = data.i_mpLv;
    result.f_orgExp = data.f_mpExp;
    result.i_orgCoin = data.i_mpCoins;
    result.f_exp_gain_org = result.f_charExp_gain_ad = 0;
    result.i_coin_gain_ad = 0;
    const CharData* character = data.GetCharData(result.s_cID);
    if (!character) return;
    result.i_orgCharLvl = character->i_lvl;
    result.f_orgCharExp = character->f_exp;
}

// These pay the rewards of the player's place, less what the match has already brought.
void RewardPlayer(ResultData& result) {
    PlayerData& data = PlayerData::Instance();
    const float paid = result.f_exp_gain_org;
    result.f_exp_gain_org = GameSettings::Instance().GetRewardExp(result.i_selfPlace);
    data.AddExp(result.f_exp_gain_org - paid);
    if (data.CanLvlUp()) data.LvlUp();
    result.i_curLvl = data.i_mpLv;
    result.f_curExp = data.f_mpExp;
}

// Characters that the player doesn't own gain no experience.
void RewardCharacter(ResultData& result, bool isFirstWin) {
    PlayerData& data = PlayerData::Instance();
    const CharData* character = data.GetCharData(result.s_cID);
    if (!character) return;
    const GameSettings& settings = GameSettings::Instance();
    const float paid = result.f_charExp_gain_ad;
    result.f_charExp_gain_org = settings.GetRewardCharExp(result.i_selfPlace);
    result.f_charExp_gain_mul = result.f_charExp_gain_org * settings.GetMPCharExpMultiplier(data.i_mpLv);
    result.f_charExp_gain_fw = isFirstWin ? settings.GetMPCharExp_FW(data.i_mpLv) : 0;
    result.f_charExp_gain_ad = result.f_charExp_gain_org + result.f_charExp_gain_mul + result.f_charExp_gain_fw;
    data.AddCharExp(result.s_cID, result.f_charExp_gain_ad - paid);
    result.i_curCharLvl = character->i_lvl;
    result.f_curCharExp = character->f_exp;
}

void RewardCoins(ResultData& result, bool isFirstWin) {
    PlayerData& data = PlayerData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    const int paid = result.i_coin_gain_ad;
    result.i_coin_gain_org = settings.GetRewardMPCoins(result.i_selfPlace);
    result.i_coin_gain_mul = Tarvik::Utils::RoundToInt(static_cast<float>(result.i_coin_gain_org) *
                                                       settings.GetMPCoinMultiplier(data.i_mpLv));
    result.i_coin_gain_fw = isFirstWin ? static_cast<int>(settings.GetMPCoin_FW(data.i_mpLv)) : 0;
    result.i_coin_gain_ad = result.i_coin_gain_org + result.i_coin_gain_mul + result.i_coin_gain_fw;
    data.AddMPCoins(result.i_coin_gain_ad - paid);
    result.i_curCoin = data.i_mpCoins;
}

}  // namespace

namespace GC {

void GC_Multiplayer::UpdateResultDataPlaces(ResultData& result) const {
    if (l_players.empty()) return;  // while a lost connection is restored
    const PlayerState* self = selfPlayer();
    result.i_selfPlace = self ? self->i_place : 0;
    result.l_IDs.clear();
    result.l_players.clear();
    for (int place = 1; place <= static_cast<int>(l_players.size()); ++place) {
        const auto found = std::ranges::find_if(
            l_players, [place](const Player& player) { return player->b_finished && player->i_place == place; });
        const bool isTaken = found != l_players.end();
        result.l_IDs.push_back(isTaken ? (*found)->s_uID : std::string());
        result.l_players.push_back(isTaken ? *found : nullptr);
    }
}

void GC_Multiplayer::UpdateResultDataRanking() {
    std::vector<Player> ranking = l_players;
    std::ranges::stable_sort(ranking, [](const Player& a, const Player& b) {
        if (a->b_win != b->b_win) return a->b_win;
        if (a->b_finished != b->b_finished) return !a->b_finished;
        if (a->f_finish != b->f_finish) return a->f_finish > b->f_finish;
        return a->i_place < b->i_place;
    });

    resultData.l_IDs.clear();
    resultData.l_players.clear();
    for (size_t i = 0; i < ranking.size(); ++i) {
        PlayerState& player = *ranking[i];
        Log::Info("{} {} {}", player.s_uID, player.b_win ? "True" : "False", player.i_place);
        if (player.b_finished) player.i_place = static_cast<int>(i) + 1;
        resultData.l_IDs.push_back(player.b_finished ? player.s_uID : std::string());
        resultData.l_players.push_back(player.b_finished ? ranking[i] : nullptr);
    }
    const PlayerState* self = selfPlayer();
    resultData.i_selfPlace = self ? self->i_place : 0;
}

bool GC_Multiplayer::HasPlaceImproved() const {
    const PlayerState* self = selfPlayer();
    return self && self->b_finished && self->i_place < i_rewardedPlace;
}

void GC_Multiplayer::CalculateResult() {
    UpdateResultDataRanking();
    f_lastSeenMatchStart = room.f_startTime;
    const PlayerState* self = selfPlayer();
    const bool isFirst = i_rewardedPlace == 0;
    if (!self || (!isFirst && self->i_place >= i_rewardedPlace)) return;
    i_rewardedPlace = self->i_place;
    resultData.s_cID = self->s_cID;
    resultData.s_sID = self->s_sID;
    if (!b_private) {
        if (isFirst) BeginRewards(resultData);
        const bool isFirstWin = self->i_place == 1 && ClaimFirstWin();
        RewardPlayer(resultData);
        RewardCharacter(resultData, isFirstWin);
        RewardCoins(resultData, isFirstWin);
    }
    PlayerData::SaveAndWrite();
}

}  // namespace GC
