#pragma once

#include "game/core/rules/Abs_.h"

#include <string_view>

namespace GC {

// The skills that characters use in a match. There are no matches yet.
class GC_Skill : public Abs_ {
public:
    bool IsSkillActive(std::string_view /*skill*/) const { return false; }   // on the own player
};

}  // namespace GC
