#pragma once

#include "engine/base/Event.h"
#include "game/core/rules/Abs_.h"
#include "game/core/rules/SessionTypes.h"

#include <string>
#include <string_view>
#include <vector>

namespace GC {

// The skills that characters use in a match. There are no matches yet.
class GC_Skill : public Abs_ {
public:
    // Who cast it, which one, at which level, and the seats that it reaches.
    static inline Event<std::string, std::string, int, std::vector<int>> OnUseSkill{"GC_Skill.OnUseSkill"};
    static inline Event<std::string, std::string, int, std::vector<int>> OnReceiveSkill{"GC_Skill.OnReceiveSkill"};
    // Whose board, the cell, and who sent it, which kind, or in which direction.
    static inline Event<std::string, int, int, std::string> OnFlaskA{"GC_Skill.OnFlaskA"};
    static inline Event<std::string, int, int, int> OnFlaskB{"GC_Skill.OnFlaskB"};
    static inline Event<std::string, int, int, MoveDirection> OnFlaskC{"GC_Skill.OnFlaskC"};

    bool IsSkillActive(std::string_view /*skill*/) const { return false; }  // on the own player
};

}  // namespace GC
