#pragma once

#include <string_view>

#include "game/rules/Abs_.h"

namespace GC {

// What merges earn: points, gems and the highest level of this game.
class GC_Score : public Abs_ {
public:
    using Abs_::Abs_;

    int score = 0;
    bool b_newHighscore = false;  // the player's best was passed in this game
    int i_highestLvl = 0;         // the highest building merged in this game
    bool d_disable = false;       // for developers: merges earn nothing

    void Init() override;
    // A merge into that level. `counter` is the score of whoever's board merged; gems and the
    // highest level are earned on the own board alone.
    void Add(int& counter, int mergedLevel);
    int ScoreOf(std::string_view uID) const;  // the own one for the own id or none; else 0

private:
    void AddPoints(int& counter, int mergedLevel);
    void AddGems(int mergedLevel);
};

}  // namespace GC
