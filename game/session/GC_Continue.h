#pragma once

#include <vector>

#include "game/rules/Abs_.h"

enum class UFOReward;

namespace GC {

// The offer to continue when the board is stuck.
class GC_Continue : public Abs_ {
public:
    using Abs_::Abs_;

    bool b_used = false;  // in this game

    void Init() override { b_used = false; }
    // Appends the rewards that can be used now, with equal shares of the wheel, and chooses one at random. Returns its
    // index in `types`.
    int Continue(std::vector<UFOReward>& types, std::vector<float>& chances);
};

}  // namespace GC
