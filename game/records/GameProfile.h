#pragma once

#include "engine/base/Dictionary.h"
#include "game/records/AchievementProfile.h"
#include "game/records/CharProfile.h"
#include "game/records/SaleItem_Remote.h"

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <vector>

class PlayerData;

// The levels of players: element n of l_exps is the experience to leave level n, and their number is the
// highest level. Element n - 1 of the others is the factor at level n.
struct PlayerProfile {
    std::vector<int> l_exps;
    std::vector<float> l_charExpMultiplier;
    std::vector<float> l_mpCoinMultiplier;

    void DecodeJson(const nlohmann::ordered_json& profile);
};

// The game server's tuning of matches, characters and achievements. In force from the first login on; nothing that the
// server once sent is forgotten. Lists hold the values of the dictionaries.
struct GameProfile {
    Dictionary<std::string, AchievementProfile> d_achProfile;
    std::vector<AchievementProfile> l_achProfile;
    Dictionary<std::string, CharProfile> d_charProfile;
    std::vector<CharProfile> l_charProfile;
    CharUpgradeProfile charUpgradeProfile;
    PlayerProfile playerProfile;
    Dictionary<std::string, SkinProfile> d_skinProfile;
    std::vector<SkinProfile> l_skinProfile;
    std::vector<RankRewardProfile> l_rankRewardProfile;
    RankRewardProfile firstWin{.i_cExp = 100, .i_mpCoin = 100};  // added for the first win in eight hours
    float f_restTime = 0;                                        // seconds until a character has one more energy
    int i_maxEnergy = 0;
    Dictionary<std::string, SaleItem_Remote> d_charSaleItems;
    std::vector<SaleItem_Remote> l_charSaleItems;

    // Takes over the members that are there. Throws std::invalid_argument in the middle when one is of a wrong kind:
    // keep a copy. Sales for everybody go into the player's record.
    void DecodeJson(const nlohmann::ordered_json& profile, PlayerData& data);
    void DecodeTables(const nlohmann::ordered_json& profile);  // all but the sales
};
