#pragma once

#include "game/records/UFOReward.h"

#include <functional>
#include <vector>

class PlayerData;

// Decides what a wheel gives before it turns, and what else it shows. Kinds come from two saved bags, first
// gems or a thing, then which thing, so that over some turns everybody gets the same:
//
//   const auto wheel = rewards.GetUFOWheelReward(player, false, isStage, canUse);
//   rewards.Advance(player, false, wheel);      // once the turn is paid
//
// A wheel for a video that was declined comes again as it was.
class UFOWheelRewards {
public:
    using CanUse = std::function<bool(UFOReward tool)>;  // on the board, now

    struct Wheel {
        std::vector<UFOReward> shown;  // its slots
        int index = 0;                 // of the one that comes
        bool isGem = false;
        UFOReward Prize() const { return shown[static_cast<size_t>(index)]; }
    };

    static const std::vector<UFOReward> l_reward_free, l_reward_free_stage, l_reward_AD, l_reward_AD_Stage;

    // Weights, by place in the lists above; those of the type are for gems and for things.
    std::vector<int> l_reward_free_chance_real{0, 0, 0, 4, 4, 3, 2, 2, 2, 1};
    std::vector<int> l_reward_free_chance_type{4, 1};
    std::vector<int> l_reward_AD_chance_real{0, 0, 0, 5, 5, 5, 4, 3, 3, 1};
    std::vector<int> l_reward_AD_chance_type{3, 2};

    void FetchWheelConfiguration();
    // A full board needs other tools than one with room.
    void OnStepMove(bool isCrowded, int highestLevel);

    // Changes the player's bags only where a tool that can't be used now is passed over.
    Wheel GetUFOWheelReward(PlayerData& player, bool isAd, bool isStage, const CanUse& canUse) const;
    void Advance(PlayerData& player, bool isAd, const Wheel& wheel) const;

private:
    void HandleSwapItem(int level);

    int cachedRenewValue = -1, cachedSwapValue = -1;  // to which weights go back; -1: none
};
