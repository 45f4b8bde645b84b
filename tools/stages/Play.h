#pragma once

#include "engine/base/Random.h"
#include "tools/stages/SmallBoard.h"

// How a stage goes in the hands of two kinds of people.

struct Player {
    const char* s_name;
    bool b_looksFurther;  // to the swipe after any new tile
    float f_errors;       // share of swipes that are any that moves
    float f_secondsPerSwipe;
};
inline constexpr Player CASUAL{"casual", false, 0.1f, 1.0f}, PRACTISED{"practised", true, 0.03f, 1.2f};

// The aims that are left, kept as the game keeps them.
class Aims {
public:
    explicit Aims(const LevelConfigData& stage);

    void Take(const SmallBoard::Merge& merge);
    bool AreMet(const SmallBoard& board) const;
    // What is still to be built of that level; 0 or less: nothing.
    int Missing(int level) const { return d_missing[static_cast<size_t>(level)]; }
    int Highest() const { return i_highest; }
    int Gems() const { return i_gems; }
    bool AsksForIce() const { return b_ice; }

private:
    std::array<int, 32> d_missing{};  // by level
    std::vector<int> l_levels;        // that are asked for
    int i_highest = 0;
    int i_score = 0, i_gems = 0, i_target = 0;
    bool b_ice = false;
};

// None when the board is stuck.
std::optional<MoveDirection> ChooseSwipe(const SmallBoard& board, const LevelConfigData& stage, const Aims& aims,
                                         const Player& player, Random& chance);

struct Game {
    bool b_won = false;
    int i_swipes = 0;
    int i_gems = 0;
};
Game PlayStage(const LevelConfigData& stage, const Player& player, Random& chance);

struct Summary {
    float f_wins = 0;        // share
    float f_swipes = 0;      // of a won game, on average
    float f_seconds = 0;     // that 85 of 100 won games need
    float f_gems = 0;        // of a won game, on average
    int i_fewestSwipes = 0;  // of a won game
    int i_mostGems = 0;
};
Summary PlayOften(const LevelConfigData& stage, const Player& player, int games, int seed);
