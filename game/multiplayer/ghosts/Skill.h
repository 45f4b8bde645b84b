#pragma once

// Codes of the skills.
struct Skill {
    static constexpr const char* quiller = "qlr";   // turns swipes round
};
