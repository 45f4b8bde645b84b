/*
 * Names a score's range by its exclusive upper end: 999 gives 1000, 6000 gives 9000.
 */
#include "game/model/player/GameUtils.h"

std::string GameUtils::FormatScoreForReport(int score) {
    constexpr int FINE_END = 6000, END = 90000;
    if (score >= END) return "sg_game_score_90000plus";
    const int step = score < FINE_END ? 1000 : 3000;
    return fmt::format("sg_game_score_{}", (std::max(score, 0) / step + 1) * step);
}
