#pragma once

#include "game/rules/LevelConfigData.h"

#include <string_view>

// Parses the text of a stage: five fields, "#", then the sixteen cells, column by column.
//
//   id=7@map=US,4@base=2,0.3@limit=t:60|i:1,3@goal=s:500|l:5,2,6,1|i:1#0=l:2@1=@2=t:FREEZE|c:1|l:3@...
//
//   map    country, side of the board           limit  t: seconds   i: barred tools
//   base   level of new tiles, how often        goal   s: score     l: level, count, level, count ...
//          they have it and not one less               i: all ice is to be broken
//   cells  l: what stands there   t: TILE, UNFILLED, UNMOVABLE or FREEZE   c: layers of ice, after t
//
// Unknown items are ignored. Invalid text returns nothing after logging an error.
class LevelDataReader {
public:
    static std::optional<LevelConfigData> Load(int levelId);  // the packaged text
    static std::optional<LevelConfigData> ParseLevelData(std::string_view text);
};
