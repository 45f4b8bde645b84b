#pragma once

#include <string>

enum class SaleType { MPCoin = 1, Gem = 2, AD = 3, None = 4 };

// One sale and its time window.
struct SaleData {
    double d_startTime = 0, d_endTime = 0;  // Unix seconds, both included
    std::string ID;                         // what is on sale
    SaleType type = SaleType::None;
    int i_coin = 0, i_mpCoin = 0;
    int i_adCount = 0;
    std::string s_adKey;

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("d_startTime", d_startTime);
        binder.Field("d_endTime", d_endTime);
        binder.Field("ID", ID);
        binder.Field("type", type);
        binder.Field("i_coin", i_coin);
        binder.Field("i_mpCoin", i_mpCoin);
        binder.Field("i_adCount", i_adCount);
        binder.Field("s_adKey", s_adKey);
    }
};
