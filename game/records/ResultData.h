#pragma once

#include "game/records/PlayerState.h"

#include <memory>

// The player's result in a match.
struct ResultData {
    std::vector<std::string> l_IDs;                       // by place; empty if not decided yet
    std::vector<std::shared_ptr<PlayerState>> l_players;  // by place; shared with the match
    int i_selfPlace = 0;
    std::string s_cID, s_sID;  // character and skin

    // Match level of the player: before, gained, after (in this order).
    int i_orgLvl = 0;
    float f_orgExp = 0;
    float f_exp_gain_org = 0;

    // Experience of the character: for the place, the player's level, the first win of the day, and in total.
    int i_orgCharLvl = 0;
    float f_orgCharExp = 0;
    float f_charExp_gain_org = 0;
    float f_charExp_gain_mul = 0;
    float f_charExp_gain_fw = 0;
    float f_charExp_gain_ad = 0;  // bonus for watching a video

    int i_orgCoin = 0;
    int i_coin_gain_org = 0;
    int i_coin_gain_mul = 0;
    int i_coin_gain_fw = 0;
    int i_coin_gain_ad = 0;

    int i_curLvl = 0;
    float f_curExp = 0;
    int i_curCharLvl = 0;
    float f_curCharExp = 0;
    int i_curCoin = 0;
};
