#pragma once

#include <string>

// Price types. The server uses these numbers: never change them.
enum class PriceType {
    IAP,     // real money, in the store
    Coin,    // gems
    MPCoin,  // match coins
    Free,
    AD,       // watched videos
    Complex,  // gems and match coins
};

struct PriceData {
    PriceType type = PriceType::IAP;
    int i_coin = 0;
    int i_mpCoin = 0;
    int i_adCount = 0;
    std::string s_iapID{};  // the pack that the store sells (IAP)
    std::string s_adKey{};  // under which the watched videos are counted

    bool operator==(const PriceData&) const = default;
};
