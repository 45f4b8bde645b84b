#pragma once

#include <string_view>

#include "game/rules/Abs_.h"

namespace GC {

// The results of merges: points, gems and the highest level in this game.
class GC_Score : public Abs_ {
public:
    using Abs_::Abs_;

    int score = 0;
    bool b_newHighscore = false;  // the high score was exceeded in this game
    int i_highestLvl = 0;         // highest building level reached by merging
    bool d_disable = false;       // for developers: disables scores and gems

    void Init() override;
    // Adds the points of a merge to that level. `counter` is the score of the board's owner; gems and the highest level
    // apply only to the player's own board.
    void Add(int& counter, int mergedLevel);
    int ScoreOf(std::string_view uID) const;  // the player's score for their id or an empty one; otherwise 0

private:
    void AddPoints(int& counter, int mergedLevel);
    void AddGems(int mergedLevel);
};

}  // namespace GC
