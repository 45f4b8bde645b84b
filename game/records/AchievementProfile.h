#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>

// Target and reward of an achievement.
struct AchievementProfile {
    std::string s_key;
    int i_req = 0;  // target value
    int i_coin = 0, i_mpCoin = 0, i_ticket = 0;
    int i_rewind = 0, i_upgrade = 0, i_remove = 0, i_rebuild = 0;

    void DecodeJson(const std::string& key, const nlohmann::ordered_json& profile);
};
