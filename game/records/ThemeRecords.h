#pragma once

#include "engine/data/Field.h"

#include <string>

// The highest building level reached in a country.
struct ThemeData {
    std::string s_key;  // country code
    int i_hLevel = 2;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_key);
        FIELD(i_hLevel);
    }
};

// The upgrade level of a country.
struct ThemeProperties {
    std::string id;  // country code
    int level = 0;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(id);
        FIELD(level);
    }
};

// A temporary or permanent discount on a country.
struct ThemeDiscountInfo {
    std::string ID;               // country code
    float f_priceOff_pc = 0;      // discount in percent
    double d_from = 0, d_to = 0;  // Unix time, both inclusive
    bool b_isCoin = false;        // applies to the price in gems
    bool b_forever = false;       // doesn't expire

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
