#pragma once

#include "engine/base/Dictionary.h"
#include "game/records/AchievementProfile.h"
#include "game/records/CharProfile.h"
#include "game/records/SaleItem_Remote.h"

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <vector>

class PlayerData;

// Levels of the player. Element n of l_exps is the experience needed to complete level n; the number of elements is the
// maximum level. Element n - 1 of the other lists is the factor at level n.
struct PlayerProfile {
    std::vector<int> l_exps;
    std::vector<float> l_charExpMultiplier;
    std::vector<float> l_mpCoinMultiplier;

    void DecodeJson(const nlohmann::ordered_json& profile);
};

// The game server's settings for matches, characters and achievements, used from the first login on. Updates add to
// existing entries. The lists contain the values of the dictionaries.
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
    RankRewardProfile firstWin{.i_cExp = 100, .i_mpCoin = 100};  // bonus for the first win in eight hours
    float f_restTime = 0;                                        // seconds to restore one energy point of a character
    int i_maxEnergy = 0;
    Dictionary<std::string, SaleItem_Remote> d_charSaleItems;
    std::vector<SaleItem_Remote> l_charSaleItems;

    // Updates the members present in the message. Throws std::invalid_argument for invalid types after some members may
    // have changed, so keep a copy. Global sales are stored in the player's record.
    void DecodeJson(const nlohmann::ordered_json& profile, PlayerData& data);
    void DecodeTables(const nlohmann::ordered_json& profile);  // everything except sales
};
