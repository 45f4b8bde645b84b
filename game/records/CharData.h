#pragma once

#include "engine/data/Field.h"

#include <string>
#include <vector>

// The player's progress with a character.
struct CharData {
    std::string ID;  // see Chars
    bool b_locked = false;
    int i_lvl = 0;
    float f_exp = 0;
    int i_energyLeft = 0;
    double d_energyRefresh = 0;        // Unix time of the next energy point; -1 if energy is full
    std::vector<std::string> l_csIDs;  // owned skins
    bool b_readyEnergyFullNotified = true;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(ID);
        FIELD(b_locked);
        FIELD(i_lvl);
        FIELD(f_exp);
        FIELD(i_energyLeft);
        FIELD(d_energyRefresh);
        FIELD(l_csIDs);
        FIELD(b_readyEnergyFullNotified);
    }
};
