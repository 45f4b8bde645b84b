#pragma once

#include "game/rules/LevelConfigData.h"

#include <filesystem>

// Stages in the editable format, one per line (assets/levels). README.md explains the columns.
struct StageLine {
    int i_stageNumber = 0;
    std::string s_country;
    int i_baseLevel = 1;
    float f_baseLevelRatio = 0;
    std::string s_board;  // rows from the top, separated by "/"
    LevelTarget m_target;
    LevelRestrict m_limits;

    std::string Write() const;  // the line in the list
    std::string Pack() const;   // the format that the game reads
    LevelConfigData Stage() const;
};

namespace StageList {

// Prints an error with its location and exits.
std::vector<StageLine> Read(const std::filesystem::path& folder);
StageLine ReadLine(const std::string& line);  // throws std::runtime_error

}  // namespace StageList
