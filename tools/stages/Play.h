#pragma once

#include "engine/base/Random.h"
#include "tools/stages/SmallBoard.h"

// Simulates a stage with two kinds of players.

struct Player {
    const char* s_name;
    bool b_looksTwoSwipesAhead;  // also considers the swipe after each possible new tile
    float f_errorShare;          // share of swipes in a random valid direction
    float f_secondsPerSwipe;
};
inline constexpr Player CASUAL{"casual", false, 0.1f, 1.0f}, PRACTISED{"practised", true, 0.03f, 1.2f};

// The remaining aims, counted as in the game.
class Aims {
public:
    explicit Aims(const LevelConfigData& stage);

    void AddMerge(const SmallBoard::Merge& merge);
    bool AreMet(const SmallBoard& board) const;
    // How many buildings of this level are still missing; 0 or less if complete.
    int Missing(int level) const { return d_missing[static_cast<size_t>(level)]; }
    int Gems() const { return i_gems; }
    bool AsksForIce() const { return b_asksForIce; }

private:
    std::array<int, 32> d_missing{};  // by level
    std::vector<int> l_levels;        // required levels
    int i_score = 0, i_gems = 0, i_targetScore = 0;
    bool b_asksForIce = false;
};

// Returns nothing if no move is possible.
std::optional<MoveDirection> ChooseSwipe(const SmallBoard& board, const LevelConfigData& stage, const Aims& aims,
                                         const Player& player, Random& chance);

struct GameResult {
    bool b_won = false;
    int i_swipes = 0;
    int i_gems = 0;
};
GameResult PlayStage(const LevelConfigData& stage, const Player& player, Random& chance);

struct Summary {
    float f_winRate = 0;        // share of games won
    float f_averageSwipes = 0;  // average of won games
    float f_winSeconds = 0;     // time in which 85% of the won games finish
    float f_averageGems = 0;    // average of won games
    int i_minSwipes = 0;        // minimum of won games
    int i_maxGems = 0;
};
Summary SimulateGames(const LevelConfigData& stage, const Player& player, int games, int seed);
