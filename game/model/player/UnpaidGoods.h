#pragma once

#include "game/records/GoodsForGems.h"

// The game server gives characters and clothes; their gems are paid here, once it has answered. What is asked for is
// noted in the player's record before. Should the answer be lost, the next login tells what has come, and that is
// paid then.
namespace UnpaidGoods {

using Goods = GoodsForGems;

void Note(Goods goods);           // unless they cost no gems
void Forget(const Goods& goods);  // the caller pays, and saves
void StopAwaiting(const Goods& goods);
void PayWhatCame();

}  // namespace UnpaidGoods
