/*
 * Plain data records without methods; numbers start at zero, flags at false and lists empty, so a
 * newly created message has defined values before anything is filled in.
 */
#pragma once

#include <string>
#include <vector>

// Unused messages of an earlier match mode.

struct NetMessage_ELM_START {
    float time = 0;
    std::vector<int> l_patterns, l_bonuses;
};

struct NetMessage_ELM_STAGE {
    float time = 0;
    int stage = 0;
    std::vector<std::string> l_rank;
    std::vector<int> l_score, l_finalScore;
    std::vector<std::vector<int>> l_buildings;
};

struct NetMessage_ELM_END {
    std::vector<std::string> l_rank, l_final_rank;
    std::vector<int> l_score, l_finalScore;
    std::vector<std::vector<int>> l_buildings;
};

struct NetMessage_PATTERN {
    int stage = 0, pattern = 0;
};

struct NetMessage_SRV_JOIN {
    int i_index = 0;
    bool b_valid = false;
};
