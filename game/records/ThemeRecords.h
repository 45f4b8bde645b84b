#pragma once

#include "engine/data/Field.h"

#include <string>

// The highest building level reached in a theme.
struct ThemeData {
    std::string s_key;  // the theme's code
    int i_hLevel = 2;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_key);
        FIELD(i_hLevel);
    }
};

// How far a theme was upgraded.
struct ThemeProperties {
    std::string id;  // the theme's code
    int level = 0;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(id);
        FIELD(level);
    }
};

// One theme's price for a while, or for good.
struct ThemeDiscountInfo {
    std::string ID;               // the theme's code
    float f_priceOff_pc = 0;      // percent taken off
    double d_from = 0, d_to = 0;  // Unix seconds, both included
    bool b_isCoin = false;        // takes it off the price in gems
    bool b_forever = false;       // has no end

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(ID);
        FIELD(f_priceOff_pc);
        FIELD(d_from);
        FIELD(d_to);
        FIELD(b_isCoin);
        FIELD(b_forever);
    }
};
