#pragma once

#include <string>

// How a thing is paid. The server sends the numbers: never change them.
enum class PriceType {
    IAP,     // in the store
    Coin,    // gems
    MPCoin,  // multiplayer coins
    Free,
    AD,       // watched videos
    Complex,  // gems and multiplayer coins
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
