#pragma once

// What a match brought.
struct ResultData {
    float f_charExp_gain_ad = 0;  // for the character, after a watched video
    int i_coin_gain_ad = 0;       // multiplayer coins, after a watched video
};
