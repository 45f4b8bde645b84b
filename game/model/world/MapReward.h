#pragma once

#include "engine/base/Tracked.h"
#include "game/model/world/WorldMapKinds.h"

#include <string>

class MapRewardItem;

// A reward of one collection, by building or by kind.
struct MapReward {
    WorldMapReward rewardType = WorldMapReward::Diamond;
    int rewardNum = 0;
};

// The total of one kind, and the item from which its effects start.
struct Merger_RewardMap {
    Ref<MapRewardItem> rewardItem;
    std::string giftType;
    int rewardNum = 0;
};
