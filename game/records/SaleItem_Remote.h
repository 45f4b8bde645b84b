#pragma once

#include <string>

// A sale as the game server sends it.
struct SaleItem_Remote {
    std::string s_ID;               // of the character or the skin
    std::string s_saleID;           // of the sale
    std::string s_iap;              // the store's product
    double d_start = 0, d_end = 0;  // milliseconds
    float f_multiplier = 0.5f;      // of the price
};
