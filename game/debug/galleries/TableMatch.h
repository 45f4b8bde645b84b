#pragma once

#include <string>
#include <vector>

// A match against three computer players in the visible session, without a room, to test the match screen. Started by
// the driver's command "table".
class TableMatch {
public:
    static void Begin(const std::vector<std::string>& characters, int level);  // the local player first, then by seat
};
