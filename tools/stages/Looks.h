#pragma once

#include "game/rules/LevelConfigData.h"

// The visual appearance of a stage: ponds, building sites, ice, buildings and the kind of aim. Rotated and mirrored
// boards count as equal.
std::string LayoutKey(const LevelConfigData& stage);

// Checks that there are at most four aim icons, that no cell is walled in, and that two directions move something.
bool IsWellFormed(const LevelConfigData& stage);
int CountAimIcons(const LevelConfigData& stage);
bool HasWalledCell(const LevelConfigData& stage);
int CountPossibleSwipes(const LevelConfigData& stage);
