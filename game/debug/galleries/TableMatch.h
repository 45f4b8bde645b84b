#pragma once

#include <string>
#include <vector>

// A match against three computers in the session that is shown, without a room: to look at its table. The driver's
// command "table" begins one.
class TableMatch {
public:
    static void Begin(const std::vector<std::string>& characters, int level);  // the own one first, then by seat
};
