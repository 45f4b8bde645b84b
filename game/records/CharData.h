#pragma once

#include <string>
#include <vector>

// The player's state of one character.
struct CharData {
    std::string ID;  // see Chars
    bool b_locked = false;
    int i_lvl = 0;
    float f_exp = 0;
    int i_energyLeft = 0;
    double d_energyRefresh = 0;        // Unix seconds of the next point; -1 when none is due
    std::vector<std::string> l_csIDs;  // owned skins
    bool b_readyEnergyFullNotified = true;

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("ID", ID);
        binder.Field("b_locked", b_locked);
        binder.Field("i_lvl", i_lvl);
        binder.Field("f_exp", f_exp);
        binder.Field("i_energyLeft", i_energyLeft);
        binder.Field("d_energyRefresh", d_energyRefresh);
        binder.Field("l_csIDs", l_csIDs);
        binder.Field("b_readyEnergyFullNotified", b_readyEnergyFullNotified);
    }
};
