#pragma once

#include "game/rules/LevelConfigData.h"

#include <filesystem>

// Stages as people write them, a line each (assets/levels). README.md tells the columns.
struct StageLine {
    int i_number = 0;
    std::string s_country;
    int i_base = 1;
    float f_ratio = 0;
    std::string s_board;  // rows from the top, "/" between them
    LevelTarget m_target;
    LevelRestrict m_limits;

    std::string Write() const;  // the line
    std::string Pack() const;   // the text that the game reads
    LevelConfigData Stage() const;
};

namespace StageList {

// Says what is wrong and where, and ends the program.
std::vector<StageLine> Read(const std::filesystem::path& folder);
StageLine ReadLine(const std::string& line);  // throws std::runtime_error

}  // namespace StageList
