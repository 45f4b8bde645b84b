#pragma once

#include "engine/base/Tracked.h"
#include "game/model/world/WorldMapKinds.h"

#include <string>

class MapRewardItem;

// What a collect brings, by building or by kind.
struct MapReward {
    WorldMapReward rewardType = WorldMapReward::Diamond;
    int rewardNum = 0;
};

// All of one kind, and the item that shows it: its effects fly from there.
struct Merger_RewardMap {
    Ref<MapRewardItem> rewardItem;
    std::string giftType;
    int rewardNum = 0;
};
