#include "game/rules/tuning/MaxScore.h"

#include "game/rules/GameUtilsBase.h"
#include "game/rules/tuning/GameTuning.h"

#include <algorithm>
#include <limits>

// One building can merge with further ones of level i_levels until it is too high. That leaves one building of each
// level up to i_levels in the other cells.
int MaxScore() {
    const GameTuning& tuning = GameTuning::Instance();
    int64_t points = 0, rest = 0;  // for one building that consists of single tiles, and for all the smaller ones
    for (int level = 2; level <= tuning.i_levels; ++level) {
        points = 2 * points + tuning.GetScore(level);
        rest += points;
    }
    int64_t highest = points;
    Tile high, other;
    high.level = other.level = tuning.i_levels;
    for (; GameUtilsBase::IsMergeable(high, other); ++high.level) highest += points + tuning.GetScore(high.level + 1);
    return static_cast<int>(std::min<int64_t>(highest + rest, std::numeric_limits<int>::max()));
}
