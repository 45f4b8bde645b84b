#pragma once

#include <nlohmann/json_fwd.hpp>

#include <array>
#include <string>
#include <string_view>

// Target and reward of an achievement.
struct AchievementProfile {
    // Of all achievements, as their wall shows them: saucers caught, videos watched, stages won, then buildings of
    // level 3 to 16 and above.
    static constexpr std::array<std::string_view, 17> KEYS{"a_s15", "a8",    "s_4",   "a_s1",  "a_s2", "a_s3",
                                                           "a_s4",  "a_s5",  "a_s6",  "a_s7",  "a_s8", "a_s9",
                                                           "a_s10", "a_s11", "a_s12", "a_s13", "a_s14"};

    std::string s_key;
    int i_req = 0;  // target value
    int i_coin = 0, i_mpCoin = 0, i_ticket = 0;
    int i_rewind = 0, i_upgrade = 0, i_remove = 0, i_rebuild = 0;

    void DecodeJson(const std::string& key, const nlohmann::ordered_json& profile);
};
