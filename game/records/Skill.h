#pragma once

// Codes of the skills.
struct Skill {
    static constexpr const char* renkin = "rnk";
    static constexpr const char* quiller = "qlr";  // turns swipes round
    static constexpr const char* hathren = "hth";
    static constexpr const char* mirelle = "mrl";
    static constexpr const char* tolvaro = "tvo";  // the rocket
};
