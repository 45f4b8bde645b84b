#pragma once

#include "engine/data/Field.h"

#include <string>

enum class SaleType { MPCoin = 1, Gem = 2, AD = 3, None = 4 };

// A sale and its period.
struct SaleData {
    double d_startTime = 0, d_endTime = 0;  // Unix time, both inclusive
    std::string ID{};                       // what is on sale
    SaleType type = SaleType::None;
    int i_coin = 0, i_mpCoin = 0;
    int i_adCount = 0;
    std::string s_adKey{};

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(d_startTime);
        FIELD(d_endTime);
        FIELD(ID);
        FIELD(type);
        FIELD(i_coin);
        FIELD(i_mpCoin);
        FIELD(i_adCount);
        FIELD(s_adKey);
    }
};
