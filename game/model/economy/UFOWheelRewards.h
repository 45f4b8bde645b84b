#pragma once

#include "game/records/UFOReward.h"

#include <functional>
#include <vector>

class PlayerData;

// Chooses the prize before the wheel turns, and the other items that it shows. Prizes are drawn from two shuffle bags,
// so that all players get the same ones over several turns: the first bag decides between gems and an item, the second
// one which item. The player's record contains both.
//
//   const auto wheel = rewards.GetUFOWheelReward(player, false, isStage, canUse);
//   rewards.Advance(player, false, wheel);      // after the turn was paid
//
// If the player declines a wheel for a video, the next one shows the same prizes.
class UFOWheelRewards {
public:
    using CanUse = std::function<bool(UFOReward tool)>;  // whether the tool can be used on the current board

    struct Wheel {
        std::vector<UFOReward> shown;  // content of the slots
        int index = 0;                 // slot of the prize
        bool isGem = false;
        UFOReward Prize() const { return shown[static_cast<size_t>(index)]; }
    };

    static const std::vector<UFOReward> l_reward_free, l_reward_free_stage, l_reward_AD, l_reward_AD_Stage;

    // Weights, by index in the lists above. Those of the type are for gems and for items.
    std::vector<int> l_reward_free_chance_real{0, 0, 0, 4, 4, 3, 2, 2, 2, 1};
    std::vector<int> l_reward_free_chance_type{4, 1};
    std::vector<int> l_reward_AD_chance_real{0, 0, 0, 5, 5, 5, 4, 3, 3, 1};
    std::vector<int> l_reward_AD_chance_type{3, 2};

    void FetchWheelConfiguration();
    // A full board needs other tools than one with free cells.
    void OnStepMove(bool isCrowded, int highestLevel);

    // Changes the player's bags only to skip tools that can't be used now.
    Wheel GetUFOWheelReward(PlayerData& player, bool isAd, bool isStage, const CanUse& canUse) const;
    void Advance(PlayerData& player, bool isAd, const Wheel& wheel) const;

private:
    void HandleSwapItem(int level);

    int cachedRenewValue = -1, cachedSwapValue = -1;  // original weights, to be restored; -1: unchanged
};
