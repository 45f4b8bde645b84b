#pragma once

#include "game/rules/LevelConfigData.h"

// The visual appearance of a stage: ponds, building sites, ice, buildings and the kind of aim. Rotated and mirrored
// boards count as equal.
std::string LooksOf(const LevelConfigData& stage);

// Checks that there are at most four aim icons, that no cell is walled in, and that two directions move something.
bool HasGoodLooks(const LevelConfigData& stage);
int CountItems(const LevelConfigData& stage);
bool HasWalledCell(const LevelConfigData& stage);
int CountSwipes(const LevelConfigData& stage);
