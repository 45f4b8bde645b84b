#pragma once

#include <string>

// One participant of a match.
struct PlayerState {
    std::string s_uID, s_cID, s_theme;  // who, with which character, on whose ground
    int i_index = 0;                    // the seat, 1 to 4
    int i_cLvl = 1;                     // the character's level
};

// A bomb that ticks on some board.
struct BombState {
    int i_bID = -1;
    float f_timer = 0;  // seconds since it was lit
    int i_charge = 0;   // 0 to 10
};
