#pragma once

#include "game/records/PlayerState.h"

#include <memory>

// What a match brought the own player.
struct ResultData {
    std::vector<std::string> l_IDs;                       // by place; empty where nobody has it yet
    std::vector<std::shared_ptr<PlayerState>> l_players;  // likewise; the match's own records
    int i_selfPlace = 0;
    std::string s_cID, s_sID;  // character and skin

    // Multiplayer level: before, what was gained, after (at the end).
    int i_orgLvl = 0;
    float f_orgExp = 0;
    float f_exp_gain_org = 0;

    // The character: by place, for the player's level, for the first win of the day, all together.
    int i_orgCharLvl = 0;
    float f_orgCharExp = 0;
    float f_charExp_gain_org = 0;
    float f_charExp_gain_mul = 0;
    float f_charExp_gain_fw = 0;
    float f_charExp_gain_ad = 0;  // a watched video gives it once more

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
