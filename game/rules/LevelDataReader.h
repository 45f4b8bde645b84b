#pragma once

#include "game/rules/LevelConfigData.h"

#include <string_view>

// Parses the text of a stage: five fields, "#", then the sixteen cells, column by column.
//
//   id=7@map=US,4@base=2,0.3@limit=t:60|i:1,3@goal=s:500|l:5,2,6,1|i:1#0=l:2@1=@2=t:FREEZE|c:1|l:3@...
//
//   map    country, side of the board
//   base   level of new tiles, probability of this level instead of the one below
//   limit  t: seconds   i: disabled tools
//   goal   s: score     l: level, count, level, count ...   i: 1 if all ice must be broken
//   cells  l: level code   t: a TILE_TYPE   c: layers of ice, after t
//
// Unknown items are ignored. Invalid text returns nothing after logging an error.
class LevelDataReader {
public:
    static std::optional<LevelConfigData> Load(int levelId);  // the packaged text
    static std::optional<LevelConfigData> ParseLevelData(std::string_view text);
};
