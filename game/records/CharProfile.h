#pragma once

#include "game/records/PriceData.h"
#include "game/records/SaleData.h"

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <vector>

// Characters, skins and match rewards, as defined by the game server.

// Prices of a character, indexed by its level. The length of the list for its price type is the maximum level.
struct CharProfile {
    std::string s_ID;
    PriceType priceType = PriceType::IAP;
    std::string s_iap;
    int i_coin = 0, i_mpCoin = 0;  // price to unlock it
    std::string s_skin;            // its initial skin
    std::vector<int> l_upCoin, l_upMpCoin;
    std::vector<std::string> l_upIap;

    void DecodeJson(const std::string& id, const nlohmann::ordered_json& profile);
};

// Levels of all characters: the experience needed to complete each level, and prices. Entry 0 is unused.
struct CharUpgradeProfile {
    std::vector<int> l_exp;
    std::vector<int> l_coin, l_mpCoin;
    std::vector<std::string> l_iap;

    void DecodeJson(const nlohmann::ordered_json& profile);
};

struct SkinProfile {
    struct Sale {
        SaleType saleType = SaleType::None;
        int i_coin = 0, i_mpCoin = 0, i_AD = 0;
        float f_discount = 0;
        double d_start = 0, d_end = 0;  // Unix time
    };
    std::string s_ID;
    PriceType unlockType = PriceType::IAP;
    std::string s_iap;
    int i_coin = 0, i_mpCoin = 0, i_AD = 0;
    double d_start = 0, d_end = 0;  // Unix time; always on offer if the end is 0 or less
    Sale sale;

    void DecodeJson(const std::string& id, const nlohmann::ordered_json& profile);
};

// The reward for a finishing place, 1 to 4.
struct RankRewardProfile {
    int i_rank = 0;
    int i_exp = 0, i_cExp = 0, i_mpCoin = 0;  // experience of the player and the character, match coins

    void DecodeJson(int rank, const nlohmann::ordered_json& profile);
};
