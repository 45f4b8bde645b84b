#pragma once

#include "game/core/rules/Tile.h"

#include <array>
#include <memory>

// What a stage's text says. There are no stages yet, so this is what the board reads of it.
struct LevelConfigData {
    // Of cell x, y at 4x + y; none: a plain one. The board's cells share them.
    std::array<std::shared_ptr<TileProperty>, 16> tileProperties;
};
