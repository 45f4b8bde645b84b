#pragma once

#include <string>
#include <vector>

#include "tools/art/theme/Country.h"

// Pictures for the one who works on them: made to be looked at and improved.

// Single buildings, large, by day and by night. Drawn anew, without the atlas.
void WriteLook(const Country& country, const std::string& file, const std::vector<int>& levels);

// The whole country, out of the finished atlases in `folder`: its sixteen buildings, a full board
// by day and by night as the game shows it, and the interface on top.
void WriteSheet(const Country& country, const std::string& file, const std::string& folder);
