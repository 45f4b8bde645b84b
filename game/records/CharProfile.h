#pragma once

#include "game/records/PriceData.h"
#include "game/records/SaleData.h"

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <vector>

// What the game server says about characters, skins and the rewards of a match.

// Prices of one character. Lists are indexed by its level; the one of its kind of price also tells, by
// its length, the highest level.
struct CharProfile {
    std::string s_ID;
    PriceType priceType = PriceType::IAP;
    std::string s_iap;
    int i_coin = 0, i_mpCoin = 0;  // to unlock it
    std::string s_skin;            // the one it comes with
    std::vector<int> l_upCoin, l_upMpCoin;
    std::vector<std::string> l_upIap;

    void DecodeJson(const std::string& id, const nlohmann::ordered_json& profile);
};

// Levels of all characters: the experience to leave each level, and prices. Entry 0 isn't used.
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
        double d_start = 0, d_end = 0;  // Unix seconds
    };
    std::string s_ID;
    PriceType unlockType = PriceType::IAP;
    std::string s_iap;
    int i_coin = 0, i_mpCoin = 0, i_AD = 0;
    double d_start = 0, d_end = 0;  // Unix seconds; an end of 0 or less: always offered
    Sale sale;

    void DecodeJson(const std::string& id, const nlohmann::ordered_json& profile);
};

// For one finishing place, 1 to 4.
struct RankRewardProfile {
    int i_rank = 0;
    int i_exp = 0, i_cExp = 0, i_mpCoin = 0;  // for player, character, purse

    void DecodeJson(int rank, const nlohmann::ordered_json& profile);
};
