#pragma once

#include <vector>

#include "game/rules/Abs_.h"
#include "game/rules/SessionTypes.h"

namespace GC {

// Stores swipes until the board is at rest. Only the newest one is executed.
class GC_Input : public Abs_ {
public:
    using Abs_::Abs_;

    std::vector<LogicalInput> l_buffer;  // newest first

    void Add(const LogicalInput& input) { l_buffer.insert(l_buffer.begin(), input); }
    void Clear() { l_buffer.clear(); }

    void Init() override { Clear(); }
    void Update() override;  // discards swipes older than the animation of a move
};

}  // namespace GC
