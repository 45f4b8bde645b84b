#pragma once

#include <string>
#include <vector>

#include "tools/art/theme/Country.h"

// Preview sheets for working on the art.

// Single buildings, large, by day and by night. Rendered directly, without the atlas.
void WriteBuildingPreview(const Country& country, const std::string& file, const std::vector<int>& levels);

// A whole country from the finished atlases in `folder`: its sixteen buildings, and a full board by day and by night as
// in the game, with the user interface on top.
void WriteSheet(const Country& country, const std::string& file, const std::string& folder);
