#pragma once

#include "game/rules/LevelConfigData.h"

// What a person sees of a stage at the first glance: holes, fences, ice and buildings, and the kind of aim. Two
// boards that differ by a turn or a mirror look the same.
std::string LooksOf(const LevelConfigData& stage);

// Four pictures at most stand in the aims' row, no cell is walled in, and two swipes move something.
bool HasGoodLooks(const LevelConfigData& stage);
int CountItems(const LevelConfigData& stage);
bool HasWalledCell(const LevelConfigData& stage);
int CountSwipes(const LevelConfigData& stage);
