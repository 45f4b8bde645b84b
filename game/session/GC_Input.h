#pragma once

#include <vector>

#include "game/rules/Abs_.h"
#include "game/rules/SessionTypes.h"

namespace GC {

// Swipes that wait until the board has come to rest. Only the newest is ever made.
class GC_Input : public Abs_ {
public:
    using Abs_::Abs_;

    std::vector<LogicalInput> l_buffer;  // newest first

    void Add(const LogicalInput& input) { l_buffer.insert(l_buffer.begin(), input); }
    void Clear() { l_buffer.clear(); }

    void Init() override { Clear(); }
    void Update() override;  // forgets swipes older than a move's animation
};

}  // namespace GC
